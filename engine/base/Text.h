#pragma once

#include "engine/base/RefPtr.h"

#include <string>

namespace engine {

// A text that travels as an object: the argument of bus messages, screens and callbacks. It also carries
// numbers, as decimal text. A null object reads as the empty text and as 0.
class Text : public Object {
public:
    explicit Text(std::string text);
    explicit Text(long long number);

    const std::string& str() const { return text_; }
    const char* c_str() const { return text_.c_str(); }
    int toInt() const;

    static RefPtr<Text> of(std::string text) { return make<Text>(std::move(text)); }
    static RefPtr<Text> of(long long number) { return make<Text>(number); }

private:
    const std::string text_;
};

// The text or the number inside any object; what is no text reads like null.
const std::string& textOf(const Object* object);
int intOf(const Object* object);

} // namespace engine
