/*
 * Looks things up in the table of their kind and builds them from server answers and table texts.
 * traitsOf is the one place that picks a table; isKnown, nameOf and qualityOf each take their part
 * of its result. The numbering functions turn outside numbers into kinds, and the readers use them
 * to fill Things.
 */
#include "game/DBManager/common/Thing.h"

#include "engine/base/Log.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/TextLists.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/ChestDataBase.h"
#include "names/tables/EquipDataBase.h"
#include "names/tables/SpecialItemDataBase.h"

namespace DB {

// From the table

struct Traits {
    bool isKnown = false;
    unsigned nameId = 0, quality = 0;
};

static Traits traitsOf(const Thing& thing)
{
    // The row says by its truth value whether the id was found; quality comes in apart because the
    // tables name it differently.
    const auto of = [](auto row, unsigned quality) { return Traits{ bool(row), row.nameId(), quality }; };
    switch (thing.kind) {
    case ThingKind::Card:
        return of(CardBaseDataBase::find(thing.id), CardBaseDataBase::find(thing.id).quality());
    case ThingKind::Equip:
        return of(EquipDataBase::find(thing.id), EquipDataBase::find(thing.id).level());
    case ThingKind::SpecialItem:
        return of(SpecialItemDataBase::find(thing.id), SpecialItemDataBase::find(thing.id).level());
    case ThingKind::Chest:
        return of(ChestDataBase::find(thing.id), 0);
    case ThingKind::None:
    case ThingKind::LotteryMark:
        break;
    }
    return {};
}

bool isKnown(const Thing& thing)
{
    return traitsOf(thing).isKnown;
}

std::string nameOf(const Thing& thing)
{
    const Traits traits = traitsOf(thing);
    return traits.isKnown ? text(traits.nameId) : std::string();
}

unsigned qualityOf(const Thing& thing)
{
    return traitsOf(thing).quality;
}

// Numberings

template <std::size_t Size> static ThingKind at(const ThingKind (&kinds)[Size], unsigned number)
{
    // Numbers past the end of a numbering become None instead of reading beyond the array.
    return number < Size ? kinds[number] : ThingKind::None;
}

using enum ThingKind;

ThingKind kindOf(unsigned number)
{
    // The position is the number: 1 and 5 both give a card, 9 a lottery mark, 6 to 8 None.
    static constexpr ThingKind kinds[] = { None, Card, Equip, SpecialItem, Chest, Card, None, None, None,
        LotteryMark };
    return at(kinds, number);
}

ThingKind kindOfAttachment(unsigned number)
{
    static constexpr ThingKind kinds[] = { None, SpecialItem, Card, Card, Equip, SpecialItem };
    return at(kinds, number);
}

ThingKind kindOfExercisePrize(unsigned number)
{
    static constexpr ThingKind kinds[] = { None, None, None, Card, Equip, SpecialItem };
    return at(kinds, number);
}

// Formulas are equipment.
ThingKind kindOfArenaGood(unsigned number)
{
    static constexpr ThingKind kinds[] = { None, Equip, Equip, SpecialItem };
    return at(kinds, number);
}

// Readers

Thing thingOf(const Base::Fields& fields, const char* idKey, const char* countKey)
{
    return { kindOf(fields.get<unsigned>("type")), fields.get<std::uint32_t>(idKey),
        fields.get<std::uint32_t>(countKey) };
}

// Separators that follow each other count as one.
static std::vector<std::string> filledPiecesOf(const std::string& text, const char* separators)
{
    auto pieces = piecesOf(text, separators);
    // Thus "3--5-10" has the same three parts as "3-5-10", and a closing ";" adds no group.
    std::erase(pieces, "");
    return pieces;
}

std::vector<Thing> thingsOf(const std::string& prizes, ThingKind (*kind)(unsigned number))
{
    std::vector<Thing> things;
    for (const std::string& group : filledPiecesOf(prizes, ";")) {
        const auto parts = filledPiecesOf(group, "-");
        // With kindOf, "1-1001-2;3-5" gives two of card 1001, then an error in the log for "3-5",
        // and reading goes on with the next group. The count is cut to 16 bits, so 65537 becomes
        // 1.
        if (parts.size() == 3)
            things.push_back({ kind(static_cast<std::uint8_t>(numberOf(parts[0]))), numberOf(parts[1]),
                static_cast<std::uint16_t>(numberOf(parts[2])) });
        else
            engine::log(engine::LogLevel::Error, "the prize \"%s\" of \"%s\" is no kind-id-count",
                group.c_str(), prizes.c_str());
    }
    return things;
}

} // namespace DB
