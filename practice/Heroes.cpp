#include "practice/Heroes.h"

#include <algorithm>
#include <cmath>

namespace practice {

namespace {

struct Attribute {
    const char* field; // of the card
    const char* column; // of CardBaseData
};
constexpr Attribute attributes[] = { { "power", "power" }, { "agility", "agility" }, { "iq", "intellect" },
    { "hp", "maxHp" }, { "phy_attack", "attack" }, { "phy_defense", "phyDefense" },
    { "magic_defense", "magicDefense" }, { "hit_value", "hitValue" }, { "tenacity", "tenacity" },
    { "jouk", "jink" }, { "hard_hit", "hardHit" }, { "hard_dmg_value", "hardDmgValue" } };

// What a level, a star and a reincarnation add to every value.
constexpr double byLevel = 0.08, byStar = 0.15, byReincarnation = 0.25;
constexpr unsigned levelsOfRebirth = 10, mostRebirths = 12;

} // namespace

void computeCard(const Tables& tables, Json::Value& card)
{
    const Json::Value& row = tables.find("CardBaseData", card["id"].asInt64());
    const double growth = 1 + byLevel * (card["level"].asInt() - 1) + byStar * card["star_lev"].asInt()
        + byReincarnation * card["changes"].asInt();
    double sum = 0;
    for (const Attribute& attribute : attributes) {
        const double value = std::floor(row[attribute.column].asDouble() * growth);
        card[attribute.field] = static_cast<Json::UInt>(value);
        sum += value;
    }
    card["cardBattleSum"] = static_cast<Json::UInt>(sum);
}

Json::Value& addCard(const Tables& tables, Player& player, unsigned baseId, unsigned level, unsigned stars)
{
    player.add("lastCard", 1);
    const auto autoId = static_cast<unsigned>(player.number("lastCard"));
    Json::Value& card = player.state["cards"][std::to_string(autoId)];
    card["autoId"] = autoId;
    card["id"] = baseId;
    card["level"] = level;
    card["star_lev"] = stars;
    card["exp"] = 0; // within its level
    card["skill1"] = tables.find("CardBaseData", baseId)["skillId"].asUInt();
    for (const char* field :
        { "changes", "advance", "isLock", "hidden", "rebirthN", "rebirthIndex", "place" })
        card[field] = 0;
    card["changes"] = std::min(mostRebirths, (level - 1) / levelsOfRebirth); // each opens ten more levels
    for (const char* list : { "rebirthCards", "rebornSkills", "tempRebornSkills" })
        card[list] = Json::arrayValue;
    computeCard(tables, card);
    return card;
}

unsigned addExp(const Tables& tables, Json::Value& card, std::int64_t exp, unsigned highestLevel)
{
    const auto startOf = [&](unsigned level) {
        return tables.find("CardLevelData", level)["totalExp"].asInt64();
    };
    const unsigned before = card["level"].asUInt();
    const std::int64_t total = startOf(before) + card["exp"].asInt64() + exp;
    unsigned level = before;
    while (level < highestLevel && startOf(level + 1) > 0 && total >= startOf(level + 1))
        ++level;
    card["level"] = level;
    card["exp"] = static_cast<Json::UInt>(total - startOf(level));
    computeCard(tables, card);
    return level - before;
}

void computeHeroes(const Tables& tables, Player& player)
{
    for (Json::Value& card : player.state["cards"])
        computeCard(tables, card);
    computePower(player);
}

void computePower(Player& player)
{
    std::int64_t power = 0;
    for (const Json::Value& card : player.state["cards"])
        if (card["place"].asUInt() != 0)
            power += card["cardBattleSum"].asInt64();
    player["info.totalPower"] = power;
}

} // namespace practice
