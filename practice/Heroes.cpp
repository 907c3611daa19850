/*
 * Works out what the player's cards are worth and writes it into them; it also makes cards, gives
 * them experience and tells which may be used up. computeHeroes first sums up every card alone
 * through valuesAlone, then adds the gains of the line-up and what merged cards lend, and writes
 * the result. Values carries the running sums, and the order of its calls counts, since skills of
 * rebirth and shares are reckoned from what was added before. effectOf reads the written figures,
 * so it needs them to be up to date.
 */
#include "practice/Heroes.h"

#include "practice/Bonds.h"

#include <algorithm>
#include <array>
#include <sstream>

namespace practice {

namespace {

// Serves as index into both attributes and values_, so a new entry needs its pair of names at the
// same position.
enum Attribute {
    Power,
    Agility,
    Intellect,
    Hp,
    Attack,
    PhyDefense,
    MagicDefense,
    HitValue,
    Tenacity,
    Jink,
    HardHit,
    HardDamage,
    attributeCount
};
struct AttributeNames {
    const char* field; // of the card
    const char* column; // of the tables
};
constexpr AttributeNames attributes[attributeCount] = { { "power", "power" }, { "agility", "agility" },
    { "iq", "intellect" }, { "hp", "maxHp" }, { "phy_attack", "attack" }, { "phy_defense", "phyDefense" },
    { "magic_defense", "magicDefense" }, { "hit_value", "hitValue" }, { "tenacity", "tenacity" },
    { "jouk", "jink" }, { "hard_hit", "hardHit" }, { "hard_dmg_value", "hardDmgValue" } };

// As the gains of the tables number them, from 1 on; one more stands for all.
constexpr Attribute gained[] = { Power, Agility, Intellect, Attack, MagicDefense, PhyDefense, Hp, HardHit,
    HardDamage, Tenacity, Jink, HitValue };
// Lies beyond the positions of gained, so it cannot be mistaken for a single attribute.
constexpr std::int64_t allAttributes = 20;

constexpr unsigned levelsOfRebirth = 10, mostRebirths = 12;

// What a skill draws on, by the kind of its effect.
Attribute basisOf(const Json::Value& skill)
{
    // Unnumbered entries count on, so Guards is 3 and Burns 4. Other kinds, and a skill without
    // any, draw on Attack.
    enum Effect { Heals = 2, Guards, Burns, Exposes = 6, Shields = 10 };
    switch (skill["effectType"].asInt()) {
    case Heals:
        return Hp;
    case Burns:
        return Intellect;
    case Guards:
    case Exposes:
    case Shields:
        return PhyDefense;
    }
    return Attack;
}

// The share is cut to whole points: amount 100, rate 0.5 and basis 301 give 100 + 150 = 250. An
// empty row gives 0.
std::int64_t effectAt(const Json::Value& skill, std::int64_t basis)
{
    return skill["amount"].asInt64()
        + static_cast<std::int64_t>(skill["rate"].asDouble() * static_cast<double>(basis));
}

// Adds up what a card is worth. A gain counts in whole points, as the pages promise it.
class Values {
public:
    // Begins with the row's own figures, those of level 1. The row is held by reference for its
    // weights and attrType, so it has to outlive this object and its copies. The reference also
    // means that Values can be copied but not assigned.
    explicit Values(const Json::Value& card)
        : card_(card)
    {
        add(card);
    }

    // A missing column counts as 0, so rows that name just a few attributes will do, such as an
    // enchantment.
    void add(const Json::Value& row)
    {
        for (unsigned i = 0; i < attributeCount; ++i)
            values_[i] += row[attributes[i].column].asInt64();
    }
    // Strength brings armour, intellect resistance, and the hero's own attribute attack.
    void addMain(float power, float agility, float intellect, float hp)
    {
        constexpr float attackByPoint = 2, hpByPoint = 10;
        const float main[] = { power, agility, intellect };
        // attrType counts from 1. A missing one or 0 wraps round to a huge number, fails the test
        // below and brings no attack.
        const unsigned own = card_["attrType"].asUInt() - 1;
        add(Power, power);
        add(PhyDefense, power);
        add(Agility, agility);
        add(Intellect, intellect);
        add(MagicDefense, intellect);
        add(Hp, hp * hpByPoint);
        // Doubled before it is cut to whole points: a gain of 5.5 power adds 5 to Power and
        // PhyDefense, but 11 to Attack if power is the hero's own attribute.
        if (own < std::size(main))
            add(Attack, main[own] * attackByPoint);
    }
    // Points that the hero's weights spread.
    void spread(const Json::Value& points)
    {
        // Each weight gets its part of the sum of its group: 100 points over weights 4, 3, 2 and 1
        // give the first one 40. Where all weights are 0 nothing is spread, which also avoids
        // dividing by zero.
        const auto share = [&](std::initializer_list<const char*> all, const char* weight) {
            float sum = 0;
            for (const char* each : all)
                sum += card_[each].asFloat();
            return sum > 0 ? points.asFloat() * card_[weight].asFloat() / sum : 0;
        };
        const auto main = { "powerWeight", "agilityWeight", "intellectWeight", "hpWeight" };
        addMain(share(main, "powerWeight"), share(main, "agilityWeight"), share(main, "intellectWeight"),
            share(main, "hpWeight"));
        // The same points are spread a second time in full, not what the first group left over.
        const auto second = { "jinkWeight", "hitWeight", "hardHitWeight", "tenacityWeight" };
        add(Jink, share(second, "jinkWeight"));
        add(HitValue, share(second, "hitWeight"));
        add(HardHit, share(second, "hardHitWeight"));
        add(Tenacity, share(second, "tenacityWeight"));
    }
    // A skill of rebirth is never cast. It lends a part of what it does, for good.
    void learn(const Json::Value& skill, std::int64_t times)
    {
        constexpr std::int64_t part = 20;
        // A reference, so each skill raises the basis that the next one with the same basis draws
        // on, and their order can matter. An effect of 400 counted twice adds 2 * 400 / 20 = 40;
        // less than 20 in all adds nothing.
        std::int64_t& basis = values_[basisOf(skill)];
        basis += times * effectAt(skill, basis) / part;
    }
    // Some pieces were made for certain heroes, who get more of them.
    void wear(const Json::Value& piece, const Json::Value& forHeroes)
    {
        // The figure for the hero takes the place of the common one and is not added to it: 80
        // against 50 gives 80. Where it is 0 or missing the common one stands, so a null forHeroes
        // leaves the piece as it is.
        for (unsigned i = 0; i < attributeCount; ++i) {
            const std::int64_t more = forHeroes[attributes[i].column].asInt64();
            values_[i] += more != 0 ? more : piece[attributes[i].column].asInt64();
        }
    }
    // A merged card lends what the page of its main card shows.
    void borrow(const Values& lender)
    {
        // Attack and the five secondary attributes are not lent.
        for (const Attribute each : { Power, Agility, Intellect, Hp, PhyDefense, MagicDefense })
            values_[each] += lender.values_[each];
    }
    // Shares are of what the card is worth alone.
    void raise(const std::vector<Gain>& gains)
    {
        constexpr std::int64_t whole = 10000;
        // A copy from before the first gain, so that gains do not build on each other: two of
        // 1000, a tenth each, lift 2000 to 2400 and not to 2420. Gains count from 1 in gained, so
        // number 4 is gained[3], Attack.
        const auto alone = values_;
        for (const Gain& gain : gains)
            for (std::size_t i = 0; i < std::size(gained); ++i)
                if (gain.attribute == static_cast<std::int64_t>(i) + 1 || gain.attribute == allAttributes)
                    values_[gained[i]] +=
                        gain.kind == Gain::Hundredths ? alone[gained[i]] * gain.value / whole : gain.value;
    }
    // The levels of a skill count by what they add to its effect.
    void writeTo(Json::Value& card, const Json::Value& skill, const Json::Value& firstLevel) const
    {
        const std::int64_t basis = values_[basisOf(skill)];
        // A skill still at its first level adds 0 here, because both effects are the same. All
        // attributes are then added with equal weight.
        std::int64_t sum = effectAt(skill, basis) - effectAt(firstLevel, basis);
        for (unsigned i = 0; i < attributeCount; ++i) {
            card[attributes[i].field] = Json::Int64(values_[i]);
            sum += values_[i];
        }
        card["cardBattleSum"] = Json::Int64(sum);
    }

private:
    // Cuts off the fraction at every single addition, so two gains of 0.6 add nothing. Joining
    // several additions into one would change the results.
    void add(Attribute attribute, float gain) { values_[attribute] += static_cast<std::int64_t>(gain); }

    const Json::Value& card_; // its row
    std::array<std::int64_t, attributeCount> values_ = {};
};

// Null, unless the piece was made for the card's hero.
const Json::Value& madeFor(const Tables& tables, const Json::Value& equipId, const Json::Value& card)
{
    const Json::Value& exclusive = tables.find("ExclusiveEquipData", equipId.asInt64());
    // Card numbers parted by semicolons. Every entry must begin with a number, as std::stoi throws
    // otherwise. Heroes are compared and not cards, so another card of the same hero matches as
    // well.
    std::istringstream heroes(exclusive["cards"].asString());
    for (std::string hero; std::getline(heroes, hero, ';');)
        if (cardRow(tables, std::stoi(hero))["heroId"] == cardRow(tables, card["id"])["heroId"])
            return exclusive;
    return Json::Value::nullSingleton();
}

// The same skill as the captain's counts twice.
std::int64_t timesOf(const Json::Value& rebornSkill, const Player& player)
{
    // Place 1 is the captain's. He matches himself too, so his own skills count twice for him.
    const bool isOfCaptain = std::ranges::any_of(player.state["cards"], [&](const Json::Value& card) {
        return card["place"].asUInt() == 1 && std::ranges::count(card["rebornSkills"], rebornSkill) > 0;
    });
    return isOfCaptain ? 2 : 1;
}

Values valuesAlone(const Tables& tables, const Player& player, const Json::Value& card)
{
    const Json::Value& row = cardRow(tables, card["id"]);
    // The row already holds level 1, so level 11 with a powerRate of 1.5 adds 10 * 1.5 = 15 power.
    const float levels = card["level"].asFloat() - 1;
    Values values(row);
    values.addMain(levels * row["powerRate"].asFloat(), levels * row["agilityRate"].asFloat(),
        levels * row["intellectRate"].asFloat(), levels * row["hpRate"].asFloat());
    const auto pointsOf = [&](std::int64_t star) {
        return tables.find("CardStarParamData", star)["attrValue"].asInt64();
    };
    // The table gives totals by star, so what is spread is the step between two: totals of 100 and
    // 250 make 150 for the second star. The rebirths below have amounts of their own, which are
    // spread whole.
    for (unsigned star = 1; star <= card["star_lev"].asUInt(); ++star)
        values.spread(pointsOf(star) - pointsOf(star - 1));
    for (unsigned rebirth = 1; rebirth <= card["changes"].asUInt(); ++rebirth)
        values.spread(tables.find("ReincarnationAttrData", rebirth)["attrAmount"]);
    // A copy, because add looks for the column maxHp while the enchantment calls it hp.
    Json::Value enchantment = player.state["enchantments"][card["autoId"].asString()];
    enchantment["maxHp"] = enchantment["hp"];
    values.add(enchantment);
    // Pieces belong to a place of the line-up and serve whichever card stands there. Place 0 is
    // outside it and wears nothing.
    for (const Json::Value& piece : player.state["worn"])
        if (card["place"].asUInt() != 0 && piece["place"].asUInt() == card["place"].asUInt())
            values.wear(tables.find("EquipData", piece["equipId"].asInt64()),
                madeFor(tables, piece["equipId"], card));
    // Comes last, since a skill lends a part of what the card has gathered up to here.
    for (const Json::Value& skill : card["rebornSkills"])
        values.learn(tables.find("SkillData", skill.asInt64()), timesOf(skill, player));
    return values;
}

} // namespace

// Takes the basis from the card's field as writeTo left it, with gains and merged cards counted
// in.
std::int64_t effectOf(const Json::Value& skill, const Json::Value& card)
{
    return effectAt(skill, card[attributes[basisOf(skill)].field].asInt64());
}

// The first table that has the number wins. If none has it the result is null, whose fields read
// as 0 or empty.
const Json::Value& cardRow(const Tables& tables, const Json::Value& baseId)
{
    for (const char* table : { "CardBaseData", "MonsterCardBaseData1", "MonsterCardBaseData2" })
        if (const Json::Value& row = tables.find(table, baseId.asInt64()); !row.isNull())
            return row;
    return Json::Value::nullSingleton();
}

Json::Value& addCard(const Tables& tables, Player& player, unsigned baseId, unsigned level, unsigned stars)
{
    // The counter goes up before it is used and is not turned back here, so a new card does not
    // take the number of one that is gone.
    player.add("lastCard", 1);
    const auto autoId = static_cast<unsigned>(player.number("lastCard"));
    Json::Value& card = player.state["cards"][std::to_string(autoId)];
    card["autoId"] = autoId;
    card["id"] = baseId;
    card["level"] = level;
    card["star_lev"] = stars;
    card["exp"] = 0; // within its level
    card["skill1"] = cardRow(tables, baseId)["skillId"].asUInt();
    for (const char* field :
        { "changes", "advance", "isLock", "hidden", "rebirthN", "rebirthIndex", "place" })
        card[field] = 0;
    // Levels 1 to 10 need none, 11 needs one, 35 three, and from 121 on it stays at 12. The level
    // must be at least 1, as 0 would wrap round. This has to follow the loop above, which sets the
    // same field to 0.
    card["changes"] = std::min(mostRebirths, (level - 1) / levelsOfRebirth); // each opens ten more levels
    for (const char* list : { "rebirthCards", "rebornSkills", "tempRebornSkills" })
        card[list] = Json::arrayValue;
    return card;
}

unsigned addExp(const Tables& tables, Json::Value& card, std::int64_t exp)
{
    const auto startOf = [&](unsigned level) {
        return tables.find("CardLevelData", level)["totalExp"].asInt64();
    };
    const unsigned before = card["level"].asUInt();
    // Reckoned in experience since the first level, so one gift can lift several. With levels
    // starting at 0, 100 and 300, a card of level 1 with 50 that gets 270 has 320: level 3, 20
    // within it, and 2 is returned.
    const std::int64_t total = startOf(before) + card["exp"].asInt64() + exp;
    unsigned level = before;
    // A start of 0 means that the tables have no such level, which ends the climb. On the last
    // level surplus experience is lost.
    while (startOf(level + 1) > 0 && total >= startOf(level + 1))
        ++level;
    card["level"] = level;
    const bool isLast = startOf(level + 1) == 0; // nothing lies behind it
    card["exp"] = isLast ? 0 : static_cast<Json::UInt>(total - startOf(level));
    return level - before;
}

void computeHeroes(const Tables& tables, Player& player)
{
    // All cards are reckoned alone before any is finished, so a lender gives the same whether its
    // turn comes before or after. The key is the card's number as text, which is also how merged
    // cards are looked up.
    std::map<std::string, Values> alone;
    for (const Json::Value& card : player.state["cards"])
        alone.emplace(card["autoId"].asString(), valuesAlone(tables, player, card));
    std::int64_t power = 0;
    for (Json::Value& card : player.state["cards"]) {
        Values values = alone.at(card["autoId"].asString());
        const bool fights = card["place"].asUInt() != 0;
        // Comes before borrow, as shares are not to count what merged cards lend.
        if (fights)
            values.raise(gainsBesideOthers(tables, player, card));
        // A merged card that the player no longer has is passed over.
        for (const Json::Value& merged : card["rebirthCards"])
            if (const auto lender = alone.find(merged.asString()); lender != alone.end())
                values.borrow(lender->second);
        values.writeTo(card, tables.find("SkillData", card["skill1"].asInt64()),
            tables.find("SkillData", cardRow(tables, card["id"])["skillId"].asInt64()));
        if (fights)
            power += card["cardBattleSum"].asInt64();
    }
    player["info.totalPower"] = power;
    player["more.combinationStar"] = sharedStars(player);
}

bool isSpare(const Json::Value& card)
{
    return card["place"].asUInt() == 0 && card["isLock"].asUInt() == 0 && card["hidden"].asUInt() == 0
        && card["rebirthCards"].empty();
}

unsigned openPlaces(std::int64_t playerLevel)
{
    constexpr unsigned levels[] = { 1, 1, 1, 15, 25 };
    // Counts the thresholds reached: levels 1 to 14 open three places, 15 the fourth and 25 the
    // fifth.
    return static_cast<unsigned>(
        std::ranges::count_if(levels, [&](unsigned level) { return playerLevel >= level; }));
}

} // namespace practice
