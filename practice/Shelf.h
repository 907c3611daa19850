#pragma once

#include <json/value.h>

#include <string>

namespace practice {

// Keeps documents in a folder, so that players find their game again. Without a folder it keeps nothing.
class Shelf {
public:
    explicit Shelf(std::string folder);
    bool keeps() const { return !folder_.empty(); }

    // Null for a document that was never put here.
    Json::Value take(const std::string& name) const;
    void put(const std::string& name, const Json::Value& document) const;

private:
    std::string folder_;
};

} // namespace practice
