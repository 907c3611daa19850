#pragma once

#include <json/value.h>

#include <functional>
#include <string>

namespace practice {

// Keeps documents in a folder, so that players find their game again. Without a folder it keeps nothing.
class Shelf {
public:
    explicit Shelf(std::string folder);
    bool keeps() const { return !folder_.empty(); }

    // Null for a document that was never put here, and for one that is damaged: no JSON, or something that `check`
    // throws at. That one is set aside.
    Json::Value take(const std::string& name, const std::function<void(const Json::Value&)>& check) const;
    void put(const std::string& name, const Json::Value& document) const;

private:
    std::string folder_;
};

} // namespace practice
