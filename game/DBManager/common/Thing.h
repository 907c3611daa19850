#pragma once

#include "game/base/Fields.h"

#include <cstdint>
#include <string>
#include <vector>

namespace DB {

enum class ThingKind : std::uint8_t { None, Card, Equip, SpecialItem, Chest, LotteryMark };

// Something that the player gets, pays or sees in a list: a prize, a price, an attachment, a good of a shop.
// What a feature knows of it besides stands in a record that derives from this one.
//
//     const std::vector<Thing> gifts = thingsOf(UpgradeGiftDataBase::find(level).gifts()); // from a table
//     const Thing award = thingOf(Fields(answer), "itemId", "count"); // from the server
//     label->setString(Base::format("%s x%d", nameOf(award), award.count));
//     handler<ICommonGainHandler>()->addCommonGainData(gifts); // for the pop-up "Gain"
struct Thing {
    ThingKind kind = ThingKind::None;
    std::uint32_t id = 0; // key in the table of its kind
    std::uint32_t count = 1;
    std::uint32_t guid = 0; // of the player's own card or piece of equipment, if it is one
    std::uint16_t level = 0; // of a card, as the stars
    std::uint8_t starLevel = 0;

    static constexpr std::uint32_t goldId = 1;
    static Thing gold(std::uint32_t amount) { return { ThingKind::SpecialItem, goldId, amount }; }
    bool isGold() const { return kind == ThingKind::SpecialItem && id == goldId; }
    bool operator==(const Thing&) const = default;
};

// From its table. A thing that the table doesn't know has no name and the quality 0.
bool isKnown(const Thing& thing);
std::string nameOf(const Thing& thing);
unsigned qualityOf(const Thing& thing); // 1 to 5

// How the kinds are numbered by the server and in the tables. What has no kind here is None.
ThingKind kindOf(unsigned number); // nearly everywhere
ThingKind kindOfAttachment(unsigned number); // in mails
ThingKind kindOfExercisePrize(unsigned number); // in HeroExerciseData
ThingKind kindOfArenaGood(unsigned number); // in ArenaMallData

// The answer has the kind under "type".
Thing thingOf(const Base::Fields& fields, const char* idKey, const char* countKey);
// "kind-id-count;..." of a table; whatever is no such group is left out.
std::vector<Thing> thingsOf(const std::string& prizes, ThingKind (*kind)(unsigned number) = kindOf);

} // namespace DB
