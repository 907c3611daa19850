/*
 * Holds an item's id with the table row found for it, so the two must change together through
 * setId. Derived classes may override setId and updateByJsonValue to add their own fields.
 */
#pragma once

#include "game/TableManager/TableRow.h"
#include "names/Tables.h"

#include <json/value.h>

namespace DB {

// Anything that is neither a card nor equipment.
class SpecialItem {
public:
    static constexpr int starStone = 9; // categories
    static constexpr int cardScrap = 30;

    SpecialItem() = default;
    // The qualified name is deliberate: overrides of a derived class cannot run before that class
    // is constructed.
    explicit SpecialItem(const Json::Value& json) { SpecialItem::updateByJsonValue(json); }
    virtual ~SpecialItem() = default;

    virtual void setId(unsigned short id);
    unsigned short getId() const { return id_; }
    SpecialItemDataBase getResData() const;
    static SpecialItemDataBase getSpecialItemDataById(unsigned id);
    std::string getName() const;
    int getCategory() const;
    virtual void updateByJsonValue(const Json::Value& json);

private:
    unsigned short id_ = 0;
    TableRow row_;
};

} // namespace DB
