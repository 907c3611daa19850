#pragma once

#include "game/DBManager/common/SpecialItem/SpecialItem.h"

#include <map>
#include <vector>

namespace DB {

// Adds a value (kind 1) or hundredths of a percent (kind 2) to an attribute.
struct AttrAddition {
    unsigned attrType = 0; // Card_Attr_Type
    unsigned kind = 0;
    unsigned value = 0;
};

// A line-up pattern: what heroes it needs, by their attribute type, and what it gives them.
class Formation : public SpecialItem {
public:
    Formation() = default;
    explicit Formation(unsigned short id) { Formation::setId(id); }
    explicit Formation(const Json::Value& json) { Formation::updateByJsonValue(json); }

    void setId(unsigned short id) override;
    unsigned char getNeedLocationCount(unsigned attrType) const;
    const std::vector<AttrAddition>* getAttrAddition(unsigned attrType) const;

private:
    void praseActivateConfig(const char* text);
    void praseAttrAdditionConfig(FormationAttrDataBase row);

    std::map<unsigned char, unsigned char> needLocations_;
    std::map<unsigned, std::vector<AttrAddition>> additions_;
};

} // namespace DB
