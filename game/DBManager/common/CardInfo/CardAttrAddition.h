#pragma once

#include <string>
#include <vector>

namespace DB {

// Something that a combination or a hero's location adds to an attribute.
class CardAttrAddition {
public:
    static constexpr unsigned absolute = 1;
    static constexpr unsigned percent = 2; // in hundredths

    // "attribute:kind"
    bool readAttr(const char* text);
    // One value for each quality, joined by ","; the value of the card's own quality counts.
    bool readAttrValue(const char* text, unsigned quality);

    std::string getValueString() const;
    // One text for each quality.
    std::vector<std::string> getAllValueString() const;

    unsigned value = 0;
    unsigned kind = absolute;
    unsigned attrType = 0; // Card_Attr_Type

private:
    std::vector<unsigned> values_;
};

} // namespace DB
