/*
 * Answers the requests that move, strengthen, dissolve and compose pieces of equipment. Two parts
 * of the player's state hold the pieces: "bag" counts the unworn ones by row, and "worn" has an
 * entry for an occupied place and slot. A piece leaves through take and arrives through putOn or
 * putInBag, so a handler has to pair the two, or a piece is lost or doubled. Where something costs
 * gold, the tests come first, then the payment, and the pieces change last.
 */
#include "practice/Request.h"

#include <sodium.h>

#include <algorithm>
#include <cstdio>
#include <sstream>

namespace practice {

namespace {

constexpr unsigned composePrice = 6, slotPrice = 12;
constexpr unsigned essencePrice = 20; // in gold, where essence is short
// highestLevel caps the level used to look up strengthening rows, while highestRank is where
// strengthening ends.
constexpr unsigned highestLevel = 5, highestRank = 7, mostSlots = 6;
constexpr unsigned randomFormula = 2300001;

// A piece as the game names it: "row_place_slot", with zeros in the bag.
struct Piece {
    unsigned row = 0, place = 0, slot = 0;

    explicit Piece(const Json::Value& name)
    {
        // Numbers that are not found keep their zeros, so "12" alone reads as row 12 in the bag,
        // and "12_3_1" as row 12 worn at place 3, slot 1.
        std::sscanf(name.asCString(), "%u_%u_%u", &row, &place, &slot);
    }
    std::string name() const
    {
        return std::to_string(row) + '_' + std::to_string(place) + '_' + std::to_string(slot);
    }
    bool isWorn() const { return place != 0; }
    std::string bagPath() const { return "bag." + std::to_string(row); }
};

std::string wornPath(unsigned place, unsigned slot)
{
    return "worn." + std::to_string(place) + '_' + std::to_string(slot);
}

bool has(const Player& player, const Piece& piece)
{
    // A worn piece must match by row too, since the game may name a place where another piece sits
    // by now.
    return piece.isWorn() ? player.number(wornPath(piece.place, piece.slot) + ".equipId") == piece.row
                          : player.number(piece.bagPath()) > 0;
}

// A negative count takes pieces out. Nothing here stops the count from going below zero, so
// callers check ownership first.
void putInBag(Player& player, unsigned row, std::int64_t count = 1)
{
    player.add("bag." + std::to_string(row), count);
    // A row that has run out leaves the bag altogether instead of staying with a count of zero.
    if (player.number("bag." + std::to_string(row)) <= 0)
        player["bag"].removeMember(std::to_string(row));
}

void takeOff(Player& player, unsigned place, unsigned slot)
{
    player["worn"].removeMember(std::to_string(place) + '_' + std::to_string(slot));
}

// Overwrites whatever the place and slot held. The caller has to have dealt with that piece
// already.
void putOn(Player& player, unsigned row, unsigned place, unsigned slot)
{
    Json::Value& worn = player[wornPath(place, slot)];
    worn["place"] = place;
    worn["below"] = slot;
    worn["equipId"] = row;
}

// Takes a piece from where it is.
void take(Player& player, const Piece& piece)
{
    if (piece.isWorn())
        takeOff(player, piece.place, piece.slot);
    else
        putInBag(player, piece.row, -1);
}

bool canWear(const Request& request, const Piece& piece)
{
    // The level that counts is the player's own, not that of the card at the place.
    return request.world.tables.find("EquipData", piece.row)["needLevel"].asInt64()
        <= request.player.number("info.level");
}

Code wear(Request& request, const Json::Value& ask)
{
    Player& player = request.player;
    const Piece piece(ask["equipId"]);
    const unsigned place = ask["place"].asUInt(), slot = ask["below"].asUInt();
    if (!has(player, piece))
        return NoSuchThing;
    if (place < 1 || place > 5 || slot < 1 || slot > player.number("equipSlots") || !canWear(request, piece))
        return NotPossible;
    // Zero means that the slot is empty. If 9 sits at place 2, slot 1 and 7 comes from the bag,
    // the bag loses a 7 and gains a 9, and the entry "2_1" then holds 7.
    const auto before = static_cast<unsigned>(player.number(wornPath(place, slot) + ".equipId"));
    take(player, piece);
    if (before != 0)
        putInBag(player, before);
    putOn(player, piece.row, place, slot);
    return Done;
}

Code wearSeveral(Request& request)
{
    // Each piece sees the places as the one before it left them. The first refusal ends the loop,
    // and the moves made before it are not undone here.
    for (const Json::Value& ask : request.ask)
        if (const Code code = wear(request, ask); code != Done)
            return code;
    return Done;
}

Code undress(Request& request)
{
    const Piece piece(request.ask["equipId"]);
    // A piece in the bag has nothing to be taken off from, so it is refused like one that the
    // player does not have.
    if (!piece.isWorn() || !has(request.player, piece))
        return NoSuchThing;
    take(request.player, piece);
    putInBag(request.player, piece.row);
    return Done;
}

// A worn piece against one from the bag or from another card.
Code exchange(Request& request)
{
    const Piece worn(request.ask["firstEquipId"]), other(request.ask["secondEquipId"]);
    if (!worn.isWorn() || !has(request.player, worn) || !has(request.player, other))
        return NoSuchThing;
    if (!canWear(request, other))
        return NotPossible;
    // The second piece has to leave first, because putOn only writes the new place. With 7 at
    // place 1, slot 2 and 9 at place 3, slot 1, the entry "3_1" goes, "1_2" becomes 9, and "3_1"
    // returns with 7.
    take(request.player, other);
    putOn(request.player, other.row, worn.place, worn.slot);
    if (other.isWorn())
        putOn(request.player, worn.row, other.place, other.slot);
    else
        putInBag(request.player, worn.row);
    request.isAnsweredFirst = true; // the game exchanges them itself and must not find them exchanged
    return Done;
}

Code strengthen(Request& request)
{
    enum { WithEssence = 0, WithGold = 1 };
    Piece piece(request.ask["equipId"]);
    const Json::Value& row = request.world.tables.find("EquipData", piece.row);
    if (!has(request.player, piece))
        return NoSuchThing;
    // A nextId of zero marks a piece that has no stronger form.
    if (row["nextId"].asUInt() == 0 || row["rank"].asUInt() >= highestRank)
        return NotPossible;
    // The cost belongs to the rank to be reached. A piece of level 7 and rank 2 looks up level 5,
    // rank 3.
    const Json::Value& cost = request.world.tables.find("EquipStrenthenData",
        { { "level", std::min(row["level"].asUInt(), highestLevel) },
            { "rank", row["rank"].asInt64() + 1 } });
    // With a cost of 100 essence and 70 at hand, 30 are short, which adds 600 gold to the price if
    // the player agreed to pay that way.
    const std::int64_t shortage =
        std::max<std::int64_t>(cost["essence"].asInt64() - request.player.number("more.essence"), 0);
    if (shortage > 0 && request.ask["type"].asInt() != WithGold)
        return NotPossible;
    if (!request.player.pay(cost["gold"].asInt64() + shortage * essencePrice))
        return TooLittleGold;
    // Takes only what was at hand: 30 - 100 = -70 in that case, so essence ends at zero and not
    // below.
    request.player.add("more.essence", shortage - cost["essence"].asInt64());
    take(request.player, piece);
    // The row changes only after take, which needs the old one to find the piece.
    piece.row = row["nextId"].asUInt();
    if (piece.isWorn())
        putOn(request.player, piece.row, piece.place, piece.slot);
    else
        putInBag(request.player, piece.row);
    request.got["equipId"] = piece.name();
    return Done;
}

// What a piece gives back for its rank.
std::int64_t rankEssence(const Tables& tables, const Json::Value& row)
{
    const std::int64_t rank = row["rank"].asInt64();
    const unsigned level = std::min(row["level"].asUInt(), highestLevel);
    // Rank zero has had no strengthening, so there is no row to look up and nothing to return.
    return rank == 0
        ? 0
        : tables.find("EquipStrenthenData", { { "level", level }, { "rank", rank } })["resolveEssence"]
              .asInt64();
}

Code dissolve(Request& request)
{
    const unsigned id = request.ask["equipId"].asUInt();
    const std::int64_t count = request.ask["count"].asInt64();
    // A count below one would turn the removal into a gain. Only the bag is searched, so worn
    // pieces cannot be dissolved.
    if (count < 1 || request.player.number("bag." + std::to_string(id)) < count)
        return NoSuchThing;
    const Tables& tables = request.world.tables;
    const Json::Value& row = tables.find("EquipData", id);
    // Per piece: the base amount goes by the level uncapped, the part for the rank by the capped
    // one. With 12 and 30, three pieces bring 126.
    const std::int64_t essence =
        tables.find("EquipDecomposeData", row["level"].asInt64())["essence"].asInt64()
        + rankEssence(tables, row);
    putInBag(request.player, id, -count);
    request.player.add("more.essence", essence * count);
    return Done;
}

// How many of a class the formula needs, from "class-count;...".
std::map<unsigned, unsigned> needsOf(const Json::Value& formula)
{
    std::map<unsigned, unsigned> needs;
    std::istringstream stream(formula["materials"].asString());
    char dash = 0;
    // "3-2;5-1" gives two of class 3 and one of class 5. ignore skips the separator, and a class
    // listed twice adds up.
    for (unsigned equipClass = 0, count = 0; stream >> equipClass >> dash >> count; stream.ignore())
        needs[equipClass] += count;
    return needs;
}

// Any piece of the formula's own level.
unsigned randomPiece(const Tables& tables)
{
    const Json::Value& level = tables.find("EquipData", randomFormula)["level"];
    std::vector<unsigned> pieces;
    for (const Json::Value& row : tables.rows("EquipData"))
        if (row["kind"].asUInt() == 1 && row["rank"].asUInt() == 0 && row["level"] == level)
            pieces.push_back(row["id"].asUInt());
    // Zero tells compose that there is nothing to make, and it refuses before taking anything.
    return pieces.empty() ? 0 : pieces[randombytes_uniform(static_cast<std::uint32_t>(pieces.size()))];
}

Code compose(Request& request)
{
    Player& player = request.player;
    const Tables& tables = request.world.tables;
    const unsigned id = request.ask["equipId"].asUInt();
    const Json::Value& formula = tables.find("EquipData", id);
    const unsigned made = id == randomFormula ? randomPiece(tables) : formula["madeId"].asUInt();
    constexpr unsigned anyPieces = 3;
    if (player.number("bag." + std::to_string(id)) < 1 || made == 0)
        return NoSuchThing;
    if (id == randomFormula && request.ask["equips"].size() != anyPieces)
        return NotPossible;

    // What is still missing. The random formula takes any pieces.
    std::map<unsigned, unsigned> needs =
        id == randomFormula ? std::map<unsigned, unsigned>() : needsOf(formula);
    std::map<unsigned, unsigned> used; // by row
    for (const Json::Value& material : request.ask["equips"]) {
        const unsigned row = material.asUInt();
        // A class that the formula does not name enters the map with a need of zero, so its pieces
        // are accepted but not used up.
        unsigned& need = needs[tables.find("EquipData", row)["equipClass"].asUInt()];
        const auto owned = static_cast<unsigned>(player.number("bag." + std::to_string(row)));
        // One mention of a row can cover several pieces: if two are needed and five owned, it
        // counts two. The inner min keeps the unsigned subtraction from wrapping below zero.
        const unsigned count = id == randomFormula ? 1 : std::min(need, owned - std::min(owned, used[row]));
        need -= std::min(need, count);
        used[row] += count;
        // Only the random formula can get here, as it counts one per mention: a row named three
        // times but owned twice is refused.
        if (used[row] > owned)
            return NoSuchThing;
    }
    if (std::ranges::any_of(needs, [](const auto& need) { return need.second > 0; }))
        return NotPossible;
    if (!player.pay(request.world.price(composePrice, formula["level"].asInt64())))
        return TooLittleGold;
    for (const auto& [row, count] : used) {
        putInBag(player, row, -static_cast<std::int64_t>(count));
        // Materials return the essence of their rank, but not the base amount that dissolving
        // would bring.
        player.add("more.essence", rankEssence(tables, tables.find("EquipData", row)) * count);
    }
    putInBag(player, id, -1);
    putInBag(player, made);
    request.got["made"] = made;
    return Done;
}

Code buySlot(Request& request)
{
    const std::int64_t slots = request.player.number("equipSlots");
    if (slots >= mostSlots)
        return NotPossible;
    // The price goes by the number of the new slot, so a player with three pays for the fourth.
    if (!request.player.pay(request.world.price(slotPrice, slots + 1)))
        return TooLittleGold;
    request.player.add("equipSlots", 1);
    request.session.mirror.know("equipSlots", request.player); // the game counts along
    return Done;
}

} // namespace

void addEquipment(Actions& actions)
{
    // wear gets its piece as a separate argument so that wearSeveral can share it, hence the
    // lambda.
    actions["equip.takeonEquip"] = [](Request& request) { return wear(request, request.ask); };
    actions["equip.takeonEquip_multi"] = wearSeveral;
    actions["equip.undoEquip"] = undress;
    actions["equip.changeEquip"] = exchange;
    actions["equip.strengthen"] = strengthen;
    actions["equip.decompose"] = dissolve;
    actions["equip.composeEquip"] = compose;
    actions["equip.buyEquipSlot"] = buySlot;
}

} // namespace practice
