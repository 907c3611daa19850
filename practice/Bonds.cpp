/*
 * Collects the gains of one card as a flat list, from text cells of the tables and from who and
 * what is in the line-up. The formation, the shared stars and the combinations of the card's hero
 * are appended in turn and nothing is merged, so one attribute can appear several times.
 * Throughout, a card is in the line-up when its place is not 0. Nothing is stored: each call reads
 * the player as he is then.
 */
#include "practice/Bonds.h"

#include "practice/Heroes.h"

#include <algorithm>
#include <sstream>

namespace practice {

namespace {

using Numbers = std::vector<std::int64_t>;

std::vector<std::string> parts(const std::string& text, char between)
{
    std::vector<std::string> parts;
    std::istringstream stream(text);
    // An empty text gives no parts, and a separator at the very end adds no empty one.
    for (std::string part; std::getline(stream, part, between);)
        parts.push_back(part);
    return parts;
}

// "1:2;2:1" as two lists.
std::vector<Numbers> lists(const Json::Value& text, char between = ':')
{
    // A null cell reads as empty text and gives no lists, so a row without the column brings
    // nothing. An empty list between two semicolons is kept, which leaves the later ones at their
    // positions.
    std::vector<Numbers> lists;
    for (const std::string& list : parts(text.asString(), ';')) {
        Numbers& numbers = lists.emplace_back();
        for (const std::string& number : parts(list, between))
            numbers.push_back(std::stoll(number));
    }
    return lists;
}

void addGains(const Json::Value& text, std::vector<Gain>& gains)
{
    // The order is attribute, value, kind: "3:50:1" adds 50 points to attribute 3. A shorter entry
    // throws.
    for (const Numbers& gain : lists(text))
        gains.push_back({ gain.at(0), gain.at(1), gain.at(2) });
}

template <class Test> std::int64_t countInLineUp(const Player& player, const Test& test)
{
    return std::ranges::count_if(player.state["cards"],
        [&](const Json::Value& card) { return card["place"].asUInt() != 0 && test(card); });
}

// A formation works when there are heroes enough for its places.
bool isFilled(const Tables& tables, const Player& player, const Json::Value& formation)
{
    // Each need is a type and a number of heroes: "1:2;2:1" asks for two of type 1 and one of type
    // 2.
    return std::ranges::all_of(lists(formation["needLocations"]), [&](const Numbers& need) {
        return countInLineUp(player, [&](const Json::Value& card) {
            return cardRow(tables, card["id"])["attrType"].asInt64() == need.at(0);
        }) >= need.at(1);
    });
}

bool hasHero(const Tables& tables, const Player& player, std::int64_t hero)
{
    return countInLineUp(player, [&](const Json::Value& card) {
        return cardRow(tables, card["id"])["heroId"].asInt64() == hero;
    }) > 0;
}

bool wears(const Tables& tables, const Player& player, const Json::Value& card, std::int64_t equipClass)
{
    // A piece belongs to whoever stands at its place, not to a certain card.
    return std::ranges::any_of(player.state["worn"], [&](const Json::Value& piece) {
        return piece["place"].asUInt() == card["place"].asUInt()
            && tables.find("EquipData", piece["equipId"].asInt64())["equipClass"].asInt64() == equipClass;
    });
}

// Each needs other heroes, pieces or a formation; the better the card, the more it brings.
template <class Test>
void addCombinations(const Json::Value& row, const std::string& kind, unsigned quality, const Test& isMet,
    std::vector<Gain>& gains)
{
    // The three columns belong together by position, and entries beyond the shortest are ignored.
    // With needs met, "4:2" as attribute and "100,200,300" as values, a card of quality 2 gains
    // 200 of kind 2 on attribute 4.
    const auto needs = lists(row[kind + "Items"]), attributes = lists(row[kind + "Attrs"]),
               values = lists(row[kind + "Values"], ',');
    for (std::size_t i = 0; i < std::min({ needs.size(), attributes.size(), values.size() }); ++i)
        if (isMet(needs[i]))
            gains.push_back({ attributes[i].at(0), values[i].at(quality - 1), attributes[i].at(1) });
}

} // namespace

std::vector<Gain> gainsBesideOthers(const Tables& tables, const Player& player, const Json::Value& card)
{
    const Json::Value& row = cardRow(tables, card["id"]);
    const Json::Value& formation = tables.find("FormationAttrData", player.state["formationId"].asInt64());
    const bool isInFormation = !formation.isNull() && isFilled(tables, player, formation);
    std::vector<Gain> gains;
    if (isInFormation) {
        // Indexed by the hero's type, from 1 for power; the remainder keeps the index inside the
        // array.
        const char* const columns[] = { "", "powerAttrs", "agilityAttrs", "intellectAttrs" };
        addGains(formation[columns[row["attrType"].asUInt() % std::size(columns)]], gains);
    }
    addGains(tables.find("starCombinationData", sharedStars(player))["attrs"], gains);

    const Json::Value& combinations = tables.find("CombinationData", row["heroId"].asInt64());
    // At least 1, since the quality less one is the index of the value and 0 would wrap around to
    // a huge number.
    const unsigned quality = std::max(1u, row["quality"].asUInt());
    // Turns a test for one number into a test that a whole list of needs passes.
    const auto all = [](const auto& has) {
        return [has](const Numbers& needs) { return std::ranges::all_of(needs, has); };
    };
    addCombinations(combinations, "hero", quality,
        all([&](std::int64_t hero) { return hasHero(tables, player, hero); }), gains);
    addCombinations(combinations, "equip", quality,
        all([&](std::int64_t equipClass) { return wears(tables, player, card, equipClass); }), gains);
    // Any grade of the formation will do.
    const auto isInOne = [&](const Numbers& grades) {
        // The id is looked for among the grades, and an unfilled formation does not count even if
        // it is listed.
        return isInFormation && std::ranges::count(grades, formation["id"].asInt64()) > 0;
    };
    addCombinations(combinations, "formation", quality, isInOne, gains);
    return gains;
}

std::int64_t sharedStars(const Player& player)
{
    constexpr std::int64_t most = 7;
    // Starting from the most also caps the result: 5, 3 and 6 stars give 3, and with nobody in the
    // line-up it stays 7.
    std::int64_t stars = most;
    for (const Json::Value& card : player.state["cards"])
        if (card["place"].asUInt() != 0)
            stars = std::min(stars, card["star_lev"].asInt64());
    return stars;
}

} // namespace practice
