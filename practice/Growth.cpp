/*
 * Carries out the requests that make a card stronger: levels, grades, rebirths, stars, skills and
 * enchantments. The usual path is to find the player's card, check what the tables ask for, pay,
 * and only then change the card and use up the materials. What the client is to see goes into
 * request.got, where the routes' patterns find it. A refusal returns a code other than Done, and
 * Game::answer() then puts the player's state back. Game::act() reaches these functions through
 * the map that addGrowth() fills.
 */
#include "practice/Heroes.h"
#include "practice/Request.h"

#include <sodium.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <set>

namespace practice {

// What makes cards stronger.
namespace {

// These are keys for world.price(), so their numbers must stay as they are. The second argument
// there is what the price depends on, such as the card's level, its quality or its stars.
enum Price {
    EvolutionPrice = 1,
    UpgradePrice = 2,
    ReincarnationPrice = 3,
    RebornSkillPrice = 8,
    EnchantPrice = 10,
    SynthesisPrice = 11,
    AdvancePrice = 23,
    StoneRemovalPrice = 26,
    SkillPrice = 28,
};

// Also the highest level of a star stone, as star n takes the stone of level n.
constexpr unsigned mostStars = 7;
constexpr unsigned nextGrade = 1000; // from a card's row to that of the same hero one grade higher

const Json::Value& rowOf(const Request& request, const Json::Value& card)
{
    return cardRow(request.world.tables, card["id"]);
}

// The cards behind autoId2, autoId3, ... are used up; 0 stands for none.
Json::Value materialsOf(const Request& request)
{
    // Everything in the ask but autoId1 counts as a material, so a route that comes here has no
    // room for other fields.
    Json::Value materials = request.ask;
    materials.removeMember("autoId1");
    return materials;
}

// Other cards than the one at work, and each of them once.
bool areUsable(Request& request, const Json::Value& materials)
{
    // The card at work is in the set from the start, so insert() fails for it just as for a card
    // named twice: with autoId1 = 7, neither a 7 nor a second 9 passes. A 0 is let through before
    // the set is asked, however many there are.
    std::set<unsigned> used{ request.ask["autoId1"].asUInt() };
    return std::ranges::all_of(materials, [&](const Json::Value& autoId) {
        const Json::Value* const card = request.player.card(autoId);
        return autoId.asUInt() == 0 || (card && isSpare(*card) && used.insert(autoId.asUInt()).second);
    });
}

// Comes after all checks and sums, since expOf() and fillsSlot() need the materials to be still
// among the player's cards.
void useUp(Request& request, const Json::Value& materials)
{
    for (const Json::Value& autoId : materials)
        request.player.removeCard(autoId);
    request.got["materials"] = materials;
}

// What a card gives to the one that it is used up for.
std::int64_t expOf(const Request& request, const Json::Value& card)
{
    // Only a hero's level adds to his worth. With 100 in the card's row and 50 in the row of its
    // level, a hero gives 150 and any other card 100.
    const Json::Value& row = rowOf(request, card);
    const Json::Value& level = request.world.tables.find("CardLevelData", card["level"].asInt64());
    return row["materialExp"].asInt64()
        + (row["type"].asUInt() == HeroCard ? level["materialExp"].asInt64() : 0);
}

// The limit is tested before the exp is added: with a player of level 30, a card of level 59 can
// still be fed, one of level 60 cannot. The price, too, goes by the level before.
Code upgrade(Request& request)
{
    Json::Value* const card = request.player.card(request.ask["autoId1"]);
    const Json::Value materials = materialsOf(request);
    if (!card || materials.empty() || !areUsable(request, materials))
        return NotPossible;
    // A card may grow past this, but not go on from there.
    if ((*card)["level"].asInt64() >= 2 * request.player.number("info.level"))
        return NotPossible;
    if (!request.player.pay(request.world.price(UpgradePrice, (*card)["level"].asInt64())))
        return TooLittleGold;
    std::int64_t exp = 0;
    for (const Json::Value& autoId : materials)
        if (const Json::Value* const material = request.player.card(autoId))
            exp += expOf(request, *material);
    // Now and then it works better.
    constexpr int luckyOne = 10;
    // Counted before the test, so the 10th, 20th and 30th upgrade are the lucky ones; refused ones
    // have returned earlier and do not count. Half of the exp is rounded down: 101 becomes 151.
    request.player.add("today.strengthened", 1);
    const bool isLucky = request.player.number("today.strengthened") % luckyOne == 0;
    if (isLucky)
        exp += exp / 2;
    request.got["luck"] = isLucky ? 1.5 : 0;
    request.got["exp"] = exp;
    request.got["levels"] = addExp(request.world.tables, *card, exp);
    useUp(request, materials);
    return Done;
}

// Whether the card for a slot is of the kind and the level that it asks for.
bool fillsSlot(Request& request, unsigned slot, unsigned baseId, unsigned level = 0)
{
    // Slot 1 is autoId2, since autoId1 is the card at work. A baseId of 0 asks for nothing, but a
    // card laid there all the same is used up with the others.
    const Json::Value* const material = request.player.card(request.ask["autoId" + std::to_string(slot + 1)]);
    return baseId == 0
        || (material && (*material)["id"].asUInt() == baseId && (*material)["level"].asUInt() >= level);
}

// Five cards of a hero lift another one of his to the next grade; the higher ones ask for a level.
Code advance(Request& request)
{
    constexpr unsigned slots = 5, levelsOfGrade = 20;
    Json::Value* const card = request.player.card(request.ask["autoId1"]);
    const Json::Value materials = materialsOf(request);
    // This counts fields, not cards: areUsable() lets a 0 through, and it is fillsSlot() that
    // insists on the right card.
    if (!card || materials.size() != slots || !areUsable(request, materials))
        return NotPossible;
    const Json::Value& row = rowOf(request, *card);
    const unsigned quality = row["quality"].asUInt();
    // Without a row for its quality a card cannot go higher. The level matters from quality 2 on,
    // which asks for 2 * 20 = 40; quality 3 asks for 60.
    const Json::Value& needs = request.world.tables.find("CardAdvanceData", quality);
    if (needs.isNull() || (quality > 1 && (*card)["level"].asUInt() < quality * levelsOfGrade))
        return NotPossible;
    for (unsigned slot = 1; slot <= slots; ++slot) {
        // Grades count from 1, and grade 1 is the heroId itself. For heroId 12, grade 3 is the
        // card 12 + 2 * 1000 = 2012.
        const unsigned grade = needs["materialGrade." + std::to_string(slot)].asUInt();
        if (!fillsSlot(request, slot, row["heroId"].asUInt() + (grade - 1) * nextGrade))
            return NotPossible;
    }
    if (!request.player.pay(request.world.price(AdvancePrice, quality)))
        return TooLittleGold;
    (*card)["id"] = (*card)["id"].asUInt() + nextGrade;
    useUp(request, materials);
    return Done;
}

// Each rebirth asks for cards of its own, and from the second one on for a level.
bool canBeReborn(Request& request, const Json::Value& card)
{
    // The first rebirth asks for no level here, the second for (1 + 1) * 10 = 20, the third for
    // 30. The slots below may ask for levels of their own, but those are the materials'.
    const unsigned rebirths = card["changes"].asUInt(), levelsOfRebirth = 10;
    const Json::Value& needs = request.world.tables.find(
        "ReincarnationData", { { "cardId", card["id"].asInt64() }, { "stage", rebirths + 1 } });
    // A quality without a row reads maxStage as 0, which allows no rebirth at all.
    const Json::Value& quality =
        request.world.tables.find("AdvanceConditionData", rowOf(request, card)["quality"].asInt64());
    if (needs.isNull() || rebirths >= quality["maxStage"].asUInt()
        || (rebirths > 0 && card["level"].asUInt() < (rebirths + 1) * levelsOfRebirth))
        return false;
    for (unsigned slot = 1; slot <= 6; ++slot) {
        const std::string number = std::to_string(slot);
        if (!fillsSlot(request, slot, needs["getBaseIDByIndex." + number].asUInt(),
                needs["getLevelLimitByIndex." + number].asUInt()))
            return false;
    }
    return true;
}

Code reincarnate(Request& request)
{
    Json::Value* const card = request.player.card(request.ask["autoId1"]);
    // The number of materials is not checked here as in advance(); canBeReborn() goes by what each
    // slot asks for.
    const Json::Value materials = materialsOf(request);
    if (!card || !areUsable(request, materials) || !canBeReborn(request, *card))
        return NotPossible;
    if (!request.player.pay(request.world.price(ReincarnationPrice, (*card)["changes"].asInt64())))
        return TooLittleGold;
    (*card)["changes"] = (*card)["changes"].asUInt() + 1;
    useUp(request, materials);
    return Done;
}

// The star stones by their level, as the tables name them.
constexpr unsigned starStone = 9; // their category
std::string stonePath(const Request& request, unsigned level)
{
    const Json::Value& item =
        request.world.tables.find("SpecialItemData", { { "category", starStone }, { "level", level } });
    return "things." + item["id"].asString();
}

// Also the last step of addStar() and makeStone(), so that their answers show what is left. Every
// level is listed, even with a count of 0.
Code listStones(Request& request)
{
    Json::Value stones(Json::arrayValue);
    for (unsigned level = 1; level <= mostStars; ++level) {
        const std::string path = stonePath(request, level);
        Json::Value stone;
        // Cuts the id back out of the path: "things.812" gives 812.
        stone["itemId"] = std::atoi(path.substr(path.find('.') + 1).c_str());
        stone["count"] = request.player.number(path);
        stones.append(stone);
    }
    request.got["starStones"] = stones;
    return Done;
}

// A star needs the stone of its level.
Code addStar(Request& request)
{
    Json::Value* const card = request.player.card(request.ask["autoId"]);
    if (!card || (*card)["star_lev"].asUInt() >= mostStars)
        return NotPossible;
    // Stars count from 0 and stones from 1: a card with 2 stars needs the stone of level 3 and
    // pays the price for 2.
    const unsigned stars = (*card)["star_lev"].asUInt();
    const std::string stone = stonePath(request, stars + 1);
    if (request.player.number(stone) < 1)
        return NoSuchThing;
    if (!request.player.pay(request.world.price(EvolutionPrice, stars)))
        return TooLittleGold;
    request.player.add(stone, -1);
    (*card)["star_lev"] = stars + 1;
    return listStones(request);
}

Code removeStars(Request& request)
{
    Json::Value* const card = request.player.card(request.ask["autoId"]);
    if (!card || (*card)["star_lev"].asUInt() == 0)
        return NotPossible;
    const unsigned stars = (*card)["star_lev"].asUInt();
    if (!request.player.pay(request.world.price(StoneRemovalPrice, stars)))
        return TooLittleGold;
    // Gives back what addStar() took: a card with 3 stars returns one stone each of the levels 1,
    // 2 and 3.
    for (unsigned level = 1; level <= stars; ++level)
        request.player.add(stonePath(request, level), 1);
    (*card)["star_lev"] = 0;
    return Done;
}

// Small stones become a large one, the more surely the more they weigh.
Code makeStone(Request& request)
{
    const unsigned target = request.ask["starStoneLevel"].asUInt();
    const auto weightOf = [&](std::int64_t level) {
        return request.world.tables.find("CardStarParamData", level)["weight"].asDouble();
    };
    if (target < 1 || target > mostStars)
        return NotPossible;
    double weight = 0;
    std::map<std::int64_t, std::int64_t> used; // by stone
    for (const Json::Value& material : request.ask["material"]) {
        const Json::Value& item = request.world.tables.find("SpecialItemData", material["itemId"].asInt64());
        // The sum runs over all entries, so that a stone listed twice is not counted as owned
        // twice. Of 5 stones, entries of 3 and 3 pass at 3 and fail at 6.
        const std::int64_t count = used[material["itemId"].asInt64()] += material["count"].asInt64();
        if (item["category"].asUInt() != starStone
            || request.player.number("things." + material["itemId"].asString()) < count)
            return NoSuchThing;
        weight += material["count"].asDouble() * weightOf(item["level"].asInt64());
    }
    if (!request.player.pay(request.world.price(SynthesisPrice, target)))
        return TooLittleGold;
    // The materials are gone whether or not the stone succeeds. A failure still ends in Done,
    // because any other code would bring stones and price back.
    for (const Json::Value& material : request.ask["material"])
        request.player.add("things." + material["itemId"].asString(), -material["count"].asInt64());
    constexpr unsigned certain = 10000;
    // The draw is from 0 to 9999. Materials that weigh 300 for a target of 400 succeed below 7500;
    // from the target's full weight on, every draw succeeds.
    const bool succeeded = randombytes_uniform(certain) < certain * weight / weightOf(target);
    if (succeeded)
        request.player.add(stonePath(request, target), 1);
    request.got["succeeded"] = succeeded;
    request.session.mirror.know("things", request.player); // the list follows the answer
    return listStones(request);
}

// Each rebirth opens four of sixteen skills; then they come again, three levels higher.
constexpr unsigned skillsOfRebirth = 4;
unsigned rebornSkill(unsigned number)
{
    // Number 5 is 1000101 + 5 * 100 = 1000601. Number 17 is the second skill again, one round
    // later: 1000101 + 100 + 3 = 1000204.
    constexpr unsigned first = 1000101, nextSkill = 100, skills = 16, levels = 3;
    return first + number % skills * nextSkill + number / skills * levels;
}

Code refreshSkills(Request& request)
{
    Json::Value* const card = request.player.card(request.ask["cardId"]);
    if (!card || (*card)["changes"].asUInt() == 0)
        return NotPossible;
    if (request.player.number("info.freeRefreshCount") > 0) {
        request.player.add("info.freeRefreshCount", -1);
        request.session.mirror.know("info.freeRefreshCount", request.player); // the game counts along
    } else if (!request.player.pay(request.world.price(RebornSkillPrice, 0)))
        return TooLittleGold;
    (*card)["tempRebornSkills"] = Json::arrayValue;
    // The set keeps the three skills different. One rebirth gives four numbers to draw from, so
    // the loop can end; with none it would draw 0 for ever, which is why such a card is refused
    // above.
    std::set<unsigned> rolled;
    while (rolled.size() < 3)
        rolled.insert(rebornSkill(randombytes_uniform((*card)["changes"].asUInt() * skillsOfRebirth)));
    for (const unsigned skill : rolled)
        (*card)["tempRebornSkills"].append(skill);
    return Done;
}

Code saveSkills(Request& request)
{
    // The offer replaces the card's skills as a whole and is then emptied, so saving twice is
    // refused until the next refresh.
    Json::Value* const card = request.player.card(request.ask["cardId"]);
    if (!card || (*card)["tempRebornSkills"].empty())
        return NotPossible;
    (*card)["rebornSkills"] = (*card)["tempRebornSkills"];
    (*card)["tempRebornSkills"] = Json::arrayValue;
    return Done;
}

// A skill's levels are rows of one group. The card's level opens them, up to a cap that rises with its rebirths.
Code upgradeSkill(Request& request)
{
    Json::Value* const card = request.player.card(request.ask["autoId"]);
    if (!card)
        return NoSuchThing;
    const Json::Value& skill = request.world.tables.find("SkillData", (*card)["skill1"].asInt64());
    // No row one level higher in the group means that the skill is at its top.
    const Json::Value& next = request.world.tables.find(
        "SkillData", { { "group", skill["group"].asInt64() }, { "level", skill["level"].asInt64() + 1 } });
    const Json::Value& opened = request.world.tables.find("SkillUpgradeData", next["level"].asInt64());
    const Json::Value& rebirth =
        request.world.tables.find("ReincarnationAttrData", (*card)["changes"].asInt64());
    // The card must be above the level in the row, not just at it: a cardLevel of 30 opens the
    // skill at 31. The cap itself can still be reached.
    if (next.isNull() || opened.isNull() || opened["cardLevel"].asInt64() >= (*card)["level"].asInt64()
        || next["level"].asInt64() > rebirth["skillLevelCap"].asInt64())
        return NotPossible;
    if (!request.player.pay(request.world.price(SkillPrice, skill["level"].asInt64())))
        return TooLittleGold;
    (*card)["skill1"] = next["id"];
    return Done;
}

// Goes back to the skill in the card's own row. It costs nothing, and nothing paid in
// upgradeSkill() is returned.
Code resetSkill(Request& request)
{
    Json::Value* const card = request.player.card(request.ask["autoId"]);
    if (!card)
        return NoSuchThing;
    (*card)["skill1"] = rowOf(request, *card)["skillId"];
    return Done;
}

// Names the fields of one value within a player's stored enchantment, so that the loops below
// treat all four alike.
struct Enchantment {
    const char* value;
    const char* offer; // what the next enchanting adds
    const char* grade; // of that offer, 0 to 4
    // How much of the value makes one point, both for offers and in enchantLevel().
    unsigned step;
};
constexpr Enchantment enchantments[] = { { "attack", "tempAttack", "tempAttackIndex", 1 },
    { "phyDefense", "tempPhyDefense", "tempPhyDefenseIndex", 1 },
    { "magicDefense", "tempMagicDefense", "tempMagicDefenseIndex", 1 },
    { "hp", "tempHp", "tempHpIndex", 5 } };

void offer(Json::Value& enchantment)
{
    for (const Enchantment& each : enchantments) {
        // Draws 0 to 4, and the offer is one more than that in steps: grade 2 offers 3 attack, but
        // 15 hp.
        const unsigned grade = randombytes_uniform(5);
        enchantment[each.grade] = grade;
        enchantment[each.offer] = (grade + 1) * each.step;
    }
}

// The first look at a card's enchantment creates it, with values of 0 and a first offer, so even
// showing it changes the player's state. The offer is stored because enchant() must add just what
// the client was shown.
Json::Value& enchantmentOf(Request& request, const Json::Value& autoId)
{
    Json::Value& enchantment = request.player["enchantments." + autoId.asString()];
    if (enchantment.isNull()) {
        enchantment["autoId"] = autoId;
        for (const Enchantment& each : enchantments)
            enchantment[each.value] = 0;
        offer(enchantment);
    }
    return enchantment;
}

unsigned enchantLevel(const Request& request, const Json::Value& enchantment)
{
    std::int64_t points = 0;
    // Dividing by the step makes the values comparable: 10 attack, 5 of each defense and 50 hp are
    // 10 + 5 + 5 + 10 = 30 points.
    for (const Enchantment& each : enchantments)
        points += enchantment[each.value].asInt64() / each.step;
    unsigned level = 0;
    // The last row that the points reach wins, so the rows must come in rising order of totalExp.
    // Below the first one the level is 0.
    for (const Json::Value& row : request.world.tables.rows("EnchantLevelData"))
        if (row["totalExp"].asInt64() <= points)
            level = row["level"].asUInt();
    return level;
}

Code showEnchantment(Request& request)
{
    if (!request.player.card(request.ask["autoId"]))
        return NoSuchThing;
    request.got["enchantment"] = enchantmentOf(request, request.ask["autoId"]);
    return Done;
}

Code showEnchantments(Request& request)
{
    request.got["enchantments"] = Json::arrayValue;
    for (const Json::Value& autoId : request.ask["enchantIds"])
        request.got["enchantments"].append(enchantmentOf(request, autoId));
    return Done;
}

Code enchant(Request& request)
{
    if (!request.player.card(request.ask["autoId"]))
        return NoSuchThing;
    Json::Value& enchantment = enchantmentOf(request, request.ask["autoId"]);
    // Taken before the offer is added, so elements and gold are both priced by the level that the
    // card has now.
    const unsigned level = enchantLevel(request, enchantment);
    const std::int64_t elements =
        request.world.tables.find("EnchantConsumeData", level)["elements"].asInt64();
    if (request.player.number("more.element") < elements)
        return NotPossible;
    if (!request.player.pay(request.world.price(EnchantPrice, level)))
        return TooLittleGold;
    request.player.add("more.element", -elements);
    for (const Enchantment& each : enchantments)
        enchantment[each.value] = enchantment[each.value].asUInt() + enchantment[each.offer].asUInt();
    // Must follow the loop above, which still needs the old offer.
    offer(enchantment);
    return showEnchantment(request);
}

Code offerAgain(Request& request)
{
    if (!request.player.card(request.ask["autoId"]))
        return NoSuchThing;
    // Always the price for level 0, however far the card is enchanted; no elements are taken and
    // the values stay as they are.
    if (!request.player.pay(request.world.price(EnchantPrice, 0)))
        return TooLittleGold;
    offer(enchantmentOf(request, request.ask["autoId"]));
    return showEnchantment(request);
}

} // namespace

// The keys must match the names of the routes letter for letter. Game::act() takes a name that it
// does not find here for a route without an action and goes on with Done, so a slip in a key goes
// unreported.
void addGrowth(Actions& actions)
{
    actions["card.upgrade"] = upgrade;
    actions["card.advance"] = advance;
    actions["card.changes"] = reincarnate;
    actions["card.evolution"] = addStar;
    actions["card.uninstallStarStone"] = removeStars;
    actions["card.starStoneList"] = listStones;
    actions["card.syntheticStarStone"] = makeStone;
    actions["card.refreshCardRebornSkill"] = refreshSkills;
    actions["card.saveCardRebornSkill"] = saveSkills;
    actions["card.upgradeSkill"] = upgradeSkill;
    actions["card.resetSkill"] = resetSkill;
    actions["card.enchant"] = enchant;
    actions["card.enchantInfo"] = showEnchantment;
    actions["card.refrenshEnchantPro"] = offerAgain;
    actions["card.queryEnchantList"] = showEnchantments;
}

} // namespace practice
