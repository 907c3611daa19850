#pragma once

#include "names/Tables.h"

#include <json/value.h>

namespace DB {

// Anything that is neither a card nor equipment.
class SpecialItem {
public:
    static constexpr int starStone = 9; // categories
    static constexpr int cardScrap = 30;

    SpecialItem() = default;
    explicit SpecialItem(const Json::Value& json) { SpecialItem::updateByJsonValue(json); }
    virtual ~SpecialItem() = default;

    virtual void setId(unsigned short id);
    unsigned short getId() const { return id_; }
    SpecialItemDataBase getResData() const { return row_; }
    static SpecialItemDataBase getSpecialItemDataById(unsigned id) { return SpecialItemDataBase::find(id); }
    std::string getName() const;
    virtual void updateByJsonValue(const Json::Value& json);

private:
    unsigned short id_ = 0;
    SpecialItemDataBase row_;
};

} // namespace DB
