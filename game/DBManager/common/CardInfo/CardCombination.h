#pragma once

#include "game/DBManager/common/CardInfo/CardAttrAddition.h"

#include <algorithm>
#include <compare>

namespace DB {

// What a hero gains beside other heroes, with certain equipment or in certain formations.
class CardCombination {
public:
    enum CombinationType : unsigned { Heroes = 1, Equipment, Formations };

    std::string getName() const;
    const CardAttrAddition& getAttrAddition() const { return addition_; }
    std::vector<std::string> getCombinationAddValue() const { return addition_.getAllValueString(); }

    unsigned getNeedItemCount() const { return static_cast<unsigned>(needItems_.size()); }
    unsigned getNeedItemIdByIndex(unsigned index) const;
    bool needsItem(unsigned item) const { return std::ranges::binary_search(needItems_, item); }
    void clearNeedItemList() { needItems_.clear(); }
    void addNeedItemId(unsigned id);

    void readNeedItemIdList(const std::string& text);
    void readAttrAddition(const std::string& text) { addition_.readAttr(text.c_str()); }
    void readAttrAddValue(const std::string& text, unsigned quality)
    {
        addition_.readAttrValue(text.c_str(), quality);
    }

    bool isActivated(unsigned cardGuid) const;
    // For a hero of the player who is being looked at.
    bool isOtherPlayerActivated(unsigned heroType) const;

    std::string getNeedItemsString() const;
    std::string getDesc() const;

    friend auto operator<=>(const CardCombination& a, const CardCombination& b) { return a.id <=> b.id; }
    friend bool operator==(const CardCombination& a, const CardCombination& b) { return a.id == b.id; }

    CombinationType type = Heroes;
    unsigned short nameId = 0;
    unsigned short id = 0;

private:
    bool checkActivePrecondition(unsigned cardGuid) const;
    bool isActiveHeroCom() const;
    bool isActiveEquipCom(unsigned cardGuid) const;
    bool isActiveFormationCom() const;
    bool isWorn(std::vector<unsigned> equipClasses) const;
    std::string itemName(unsigned id) const;

    std::vector<unsigned> needItems_; // ascending: hero types, equipment classes or formation ids
    CardAttrAddition addition_;
};

class CardCombinationParser {
public:
    // Appends the combinations of a card; false when the card or its hero has none.
    static bool parseCardCombinations(unsigned baseId, std::vector<CardCombination>& out);
};

} // namespace DB
