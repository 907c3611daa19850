/*
 * Carries a title, a content text and two spare pairs of parameters, one of texts and one of
 * numbers, in an object held by RefPtr. The setters copy each text, so the caller's buffer may go
 * away afterwards. The getters return pointers into those copies, which stay valid only until the
 * same text is set again, init() runs or the object dies.
 */
#pragma once

#include "engine/base/RefPtr.h"

#include <string>

namespace DB {

// What the introduction pop-up shows, with what its opener wants to find again. Null texts read as empty.
class CommonIntroduceData : public engine::Object {
public:
    static engine::RefPtr<CommonIntroduceData> create() { return engine::make<CommonIntroduceData>(); }
    static engine::RefPtr<CommonIntroduceData> create(const char* title, const char* content)
    {
        auto data = create();
        data->setTitle(title);
        data->setContent(content);
        return data;
    }
    // Assigning a fresh Values empties the four texts and sets both numbers to 0, so the object
    // can be filled again without leftovers.
    void init() { values_ = {}; }

    void setTitle(const char* text) { values_.title = orEmpty(text); }
    void setContent(const char* text) { values_.content = orEmpty(text); }
    void setStrParam1(const char* text) { values_.text1 = orEmpty(text); }
    void setStrParam2(const char* text) { values_.text2 = orEmpty(text); }
    void setStrParams(const char* first, const char* second) { setStrParam1(first), setStrParam2(second); }
    void setIntParam1(unsigned number) { values_.number1 = number; }
    void setIntParam2(unsigned number) { values_.number2 = number; }
    void setIntParams(unsigned first, unsigned second) { setIntParam1(first), setIntParam2(second); }

    const char* getTitle() const { return values_.title.c_str(); }
    const char* getContent() const { return values_.content.c_str(); }
    const char* getStrParam1() const { return values_.text1.c_str(); }
    const char* getStrParam2() const { return values_.text2.c_str(); }
    unsigned getIntParam1() const { return values_.number1; }
    unsigned getIntParam2() const { return values_.number2; }

private:
    // A std::string must not be assigned from a null pointer, so the text setters pass their
    // argument through here first.
    static const char* orEmpty(const char* text) { return text ? text : ""; }

    struct Values {
        std::string title;
        std::string content;
        unsigned number1 = 0;
        unsigned number2 = 0;
        std::string text1;
        std::string text2;
    };
    Values values_;
};

} // namespace DB
