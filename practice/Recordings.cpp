/*
 * Turns recorded fights, read from JSON files at construction, into fights of the cards at hand.
 * choose picks a recording by the setting, castOf and charms fill in who and what stands in it,
 * and rounds lets a Playback translate it step by step. Playback carries who still stands, what
 * weighs on him and the state of its luck from step to step, so one object has to play all rounds
 * in order. enemies plays the whole fight beforehand and gives each enemy the life that its wounds
 * add up to.
 */
#include "practice/Recordings.h"

#include "practice/Heroes.h"
#include "practice/JsonText.h"

#include <algorithm>
#include <filesystem>
#include <random>
#include <set>

namespace practice {

namespace {

// The file names, without extension, of recordings that choose keeps for cases of their own; the
// ordinary draw skips them.
constexpr const char *defeat = "defeat", *comeback = "comeback", *sacrifice = "sacrifice", *hunt = "dragon";
constexpr unsigned columns = 3;
constexpr int move = 1; // the style of a step that strikes nobody
constexpr int thousandths = 1000;
constexpr unsigned plainStrike = 1000001;
constexpr std::int64_t mostSucked = 32767; // on the wire

// Where charms lie between the two sides, by the column of the card that steps on them.
unsigned cellBefore(unsigned place)
{
    // Places that differ by a multiple of 3 share a column: place 4 gives 4 % 3 = 1 and so cell
    // 21, as place 1 does.
    constexpr unsigned cells[columns] = { 19, 21, 23 };
    return cells[place % columns];
}

// Brings the steps of one recording onto the battlefield.
class Playback {
public:
    // Whether it is the player's, and its place.
    using Fighter = std::pair<bool, unsigned>;
    // What a fighter carries through the fight. His hp stays what it was at the start; blows are
    // not taken off it here.
    struct Standing {
        Json::Value skill, values;
        std::int64_t exposed = 0; // each blow does so much more to him
        bool isStunned = false;
    };
    using Fighters = std::map<Fighter, Standing>;

    Playback(const Recordings::Setting& setting, Fighters fighters, const Json::Value& charms,
        const Json::Value& aids)
        : cards_(setting.cards)
        , danger_(setting.danger)
        , charms_(charms)
        , aids_(aids)
        , loot_(setting.loot)
        , living_(std::move(fighters))
        , luck_(setting.number + 1)
    {
    }

    // Fallen cards neither act nor fall again.
    Json::Value steps(const Json::Value& list)
    {
        Json::Value steps(Json::arrayValue);
        for (const Json::Value& each : list) {
            const Json::Value recorded = placed(each);
            if (!isStanding(recorded) || isIdle(recorded))
                continue;
            // The insertion stands last, so a hero is only noted as having helped when he has an
            // aid and a blow to go with it.
            if (!recorded["attack"].empty() && aidOf(recorded) && aided_.insert(fighter(recorded)).second)
                help(recorded, steps);
            // The step gets the recorded form, not the placed one, because it places the card
            // itself; doing so twice would take a place for an index.
            steps.append(step(each));
            if (each["sing"] == 1)
                beyondReach_.clear();
            // Each pass takes at least one waiting target or drops the fallen, so the queue runs
            // dry. Three standing targets and a reach of 1 become three steps.
            while (!beyondReach_.empty())
                steps.append(step(nextBlow(each)));
        }
        return steps;
    }

private:
    // The values that effectType has in a skill's row. Exposes and Drains count on from Rouses as
    // 6 and 7, so nothing may be put between them without a number.
    enum Effect { Heals = 2, Rouses = 5, Exposes, Drains, IsCritical = 9, Stuns = 11 };
    struct Blow {
        Json::Value skill; // null when he strikes without one
        std::int64_t plain = 0, critical = 0;
        unsigned reach = 1; // how many others it strikes at once

        // False for every effect when the skill is null, so a plain strike needs no check of its
        // own.
        bool does(Effect effect) const { return skill["effectType"] == effect; }
    };

    static Fighter fighter(const Json::Value& card)
    {
        return { card["myCard"].asInt() > 0, card["cardIndex"].asUInt() };
    }
    static Json::Value cardOf(const Fighter& fighter)
    {
        Json::Value card;
        card["myCard"] = fighter.first ? 1 : 0;
        card["cardIndex"] = fighter.second;
        return card;
    }

    // Wraps around when the recording knows more cards than there are: with two cards, index 3
    // means the second. There has to be at least one card.
    unsigned place(unsigned index) const { return cards_[index % cards_.size()].place; }
    bool isStanding(const Json::Value& card) const { return living_.contains(fighter(card)); }

    // Who is stunned does nothing more, unless the recording lives on it.
    bool isIdle(const Json::Value& recorded) const
    {
        // The lookup throws for the fallen, so isStanding has to be asked first.
        return living_.at(fighter(recorded)).isStunned
            && std::ranges::none_of(
                recorded["attack"], [](const Json::Value& hit) { return hit["dead"].asBool(); });
    }

    void fall(const Json::Value& card)
    {
        if (card["dead"].asBool())
            living_.erase(fighter(card));
    }

    Json::Value placed(Json::Value card) const
    {
        // Only the player's indices stand for cards in the line-up; those of enemies are places
        // already and stay.
        if (card["myCard"].asInt() > 0)
            card["cardIndex"] = place(card["cardIndex"].asUInt());
        for (const Json::Value& charm : charms_)
            if (charm["id"] == card.get("id", 0))
                card["cellIndex"] = charm["cellIndex"];
        return card;
    }

    static void scale(Json::Value& record, std::int64_t whole)
    {
        // A part of 500 of a whole of 240 is 120. What is not zero stays at least 1, however small
        // the whole, and zero stays zero.
        for (const char* name : { "damage", "recover" })
            if (const std::int64_t part = record.get(name, 0).asInt64(); part != 0)
                record[name] = Json::Int64(std::max<std::int64_t>(1, whole * part / thousandths));
    }

    // --- Skills -------------------------------------------------------------------------------------------

    const Json::Value* aidOf(const Json::Value& caster) const
    {
        const std::string group = living_.at(fighter(caster)).skill["group"].asString();
        return aids_.isMember(group) ? &aids_[group] : nullptr;
    }

    std::int64_t lifeOf(const Json::Value& card) const
    {
        return living_.at(fighter(card)).values["hp"].asInt64();
    }
    // Who can only help strikes without a skill; so do others when theirs fails.
    bool works(const Json::Value& skill, const Json::Value& step)
    {
        constexpr unsigned certain = 10000;
        // The draw comes last, so luck moves on only when chance has to decide. A chance of 2500
        // succeeds for about a quarter of the draws; a step that sings needs none.
        return !skill.isNull() && step["battleStyle"] != move && !aidOf(step)
            && (step["sing"] == 1 || luck_() % certain < skill["chance"].asUInt());
    }
    Blow blowOf(const Json::Value& step)
    {
        const Standing& caster = living_.at(fighter(step));
        if (!works(caster.skill, step)) {
            const std::int64_t attack = caster.values["phy_attack"].asInt64();
            return { {}, attack, criticalOf(attack, caster.values) };
        }
        const std::int64_t force = effectOf(caster.skill, caster.values);
        // For such a skill both forces are the same, which keeps the bonus of criticalOf from
        // coming on top.
        const bool isCritical = caster.skill["effectType"] == IsCritical; // its page says by how much
        return { caster.skill, force, isCritical ? force : criticalOf(force, caster.values),
            reachOf(caster.skill) };
    }
    static std::int64_t criticalOf(std::int64_t force, const Json::Value& values)
    {
        // An attack of 100 with a bonus of 20 makes 100 * 3 / 2 + 20 = 170.
        return force * 3 / 2 + values["hard_dmg_value"].asInt64();
    }

    // A skill without the number still reaches one; the repeated blows in steps would not come to
    // an end with zero.
    static unsigned reachOf(const Json::Value& skill) { return std::max(1u, skill["param"].asUInt()); }

    // A skill that strikes nobody comes before its hero's first blow.
    void help(const Json::Value& caster, Json::Value& steps)
    {
        const Json::Value skill = living_.at(fighter(caster)).skill;
        const Json::Value& aid = *aidOf(caster);
        // Equal values mean the player's side: his hero helping friends, or an enemy's hero acting
        // on foes. Unequal ones mean the enemies.
        const bool isForMine = fighter(caster).first == aid["friends"].asBool();
        Json::Value step = cardOf(fighter(caster)), recoveries(Json::arrayValue);
        step["battleStyle"] = 2;
        step["skillId"] = skill["id"];
        step["sing"] = 0;
        for (auto& [fighter, standing] : living_) {
            if (fighter.first != isForMine || step["attack"].size() == reachOf(skill))
                continue;
            const Json::Value card = cardOf(fighter);
            Json::Value& target = step["attack"].append(card);
            target["damage"] = target["hit"] = 0;
            target["dead"] = false;
            for (const char* buffs : { "buffAdd", "buffDel" })
                if (aid.isMember(buffs))
                    step[buffs].append(card)["buffId"] = aid[buffs];
            // Reckoned from the values of the one it falls on, not from those of the caster.
            const Json::Int64 effect = effectOf(skill, standing.values);
            if (skill["effectType"] == Heals)
                recoveries.append(recovery(card, effect));
            // The change stays with the fighter, so it also counts in his later blows and adds up
            // with further ones.
            if (skill["effectType"] == Rouses)
                standing.values["phy_attack"] = standing.values["phy_attack"].asInt64() + effect;
            if (skill["effectType"] == Exposes)
                standing.exposed += effect;
        }
        steps.append(step);
        // Kept back until here so that they follow the step that causes them.
        for (const Json::Value& each : recoveries)
            steps.append(each);
    }

    // Each card recovers by itself, without a step.
    static Json::Value recovery(Json::Value card, const Json::Value& life)
    {
        card["battleStyle"] = 1;
        card["moveOffSet"] = 0;
        card["dead"] = false;
        card["recover"] = life;
        return card;
    }

    // Strikes those whom the last one did not reach.
    Json::Value nextBlow(const Json::Value& recorded)
    {
        Json::Value blow;
        // Only these parts are repeated. Buffs, answers and the caster's own wounds belong to the
        // first blow and must not happen again.
        for (const char* part : { "battleStyle", "myCard", "cardIndex", "sing" })
            blow[part] = recorded[part];
        // The queue is emptied before the blow is played, since hits fills it anew with those who
        // are still out of reach.
        blow["attack"] = std::exchange(beyondReach_, Json::arrayValue);
        return blow;
    }

    // --- Steps --------------------------------------------------------------------------------------------

    // Enemies suffer the blow. The player's cards lose a part of their life, the weaker he is the more.
    std::int64_t forceOf(const Json::Value& hit, const Blow& blow) const
    {
        if (hit["myCard"].asInt() == 0)
            return (hit["hit"].asInt() == 0 ? blow.plain : blow.critical) + living_.at(fighter(hit)).exposed;
        // A life of 800 and a danger of 0.5 give a force of 400, of which a hit of 250 thousandths
        // takes 100. A deadly hit is measured against the whole life instead, whatever the danger.
        const std::int64_t life = lifeOf(hit);
        return hit["dead"].asBool() ? life : static_cast<std::int64_t>(static_cast<double>(life) * danger_);
    }

    // A hit names its target; the rest goes without saying, also that it is a whole blow.
    Json::Value hits(const Json::Value& list, bool isMine, const Blow& blow)
    {
        Json::Value hits(Json::arrayValue);
        for (const Json::Value& each : list) {
            Json::Value hit;
            hit["myCard"] = isMine ? 0 : 1;
            hit["hit"] = 0;
            hit["dead"] = false;
            hit["damage"] = thousandths;
            // Placing comes after the merge because the recording may name another side, and the
            // side decides whether the index is turned into a place.
            hit = placed(merged(hit, each));
            // The fallen are dropped before the count, so they use up none of the reach.
            if (!isStanding(hit))
                continue;
            if (hits.size() == blow.reach) {
                // Kept as recorded, since the next blow places it again.
                beyondReach_.append(each);
                continue;
            }
            // Has to precede the scaling, where forceOf reads this mark to choose between the two
            // forces.
            if (blow.does(IsCritical))
                hit["hit"] = 1;
            scale(hit, forceOf(hit, blow));
            // Comes after the scaling, which still looks the target up among the living.
            fall(hit);
            // The exchange leaves null behind, so only the first enemy to fall carries the loot.
            if (!hit["myCard"].asBool() && hit["dead"].asBool() && !loot_.isNull())
                hit["data"] = std::exchange(loot_, Json::Value());
            hits.append(hit);
        }
        return hits;
    }

    // Whom else the skill reaches, beside those of the recording.
    Json::Value reached(Json::Value list, const Blow& blow) const
    {
        for (const auto& [fighter, standing] : living_) {
            const bool isHit = std::ranges::any_of(
                list, [&](const Json::Value& hit) { return hit["cardIndex"].asUInt() == fighter.second; });
            // Adds standing enemies in the order of their places. A reach of 3 with only place 1
            // recorded, and 1, 2 and 4 standing, adds 2 and 4; hits later gives them a whole blow.
            if (!fighter.first && !isHit && list.size() < blow.reach)
                list.append(cardOf(fighter));
        }
        return list;
    }

    // Those who still stand after the blow.
    void stun(Json::Value& step)
    {
        constexpr unsigned stunned = 2000601;
        for (const Json::Value& hit : step["attack"])
            if (!hit["dead"].asBool()) {
                // Nothing takes this back, so it lasts for the rest of the fight. The lookup holds
                // because hits has erased only the dead.
                living_.at(fighter(hit)).isStunned = true;
                step["buffAdd"].append(cardOf(fighter(hit)))["buffId"] = stunned;
            }
    }

    Json::Value step(const Json::Value& recorded)
    {
        Json::Value step = placed(recorded);
        const bool isMine = step["myCard"].asInt() > 0;
        // Taken before the caster himself can fall, as it needs his values.
        Blow blow = blowOf(step);
        if (step["battleStyle"] == move)
            blow.reach = recorded["attack"].size(); // a trap strikes them all
        else
            step["skillId"] = blow.skill.isNull() ? plainStrike : blow.skill["id"].asUInt();
        // What the step does to its own card: a part of its life for the player's, of the plain
        // blow for an enemy.
        scale(step, isMine ? lifeOf(step) : blow.plain);
        fall(step);
        // Widens only a blow that the recording strikes anyway and that has a working skill;
        // inside a gank the recorded targets stay as they are.
        if (isMine && !step["attack"].empty() && !blow.skill.isNull() && step["sing"] != 1 && !isGanging_)
            step["attack"] = reached(step["attack"], blow);
        if (step.isMember("attack"))
            step["attack"] = hits(step["attack"], isMine, blow);
        if (isMine && step["sing"] != 1 && blow.does(Drains))
            step["suckBlood"] = Json::Int64(std::min<std::int64_t>(blow.plain, mostSucked)); // from each
        if (isMine && step["sing"] != 1 && blow.does(Stuns))
            stun(step);
        for (const char* buffs : { "buffAdd", "buffDel", "buffAdd2", "buffDel2" })
            for (Json::Value& buff : step[buffs])
                buff = placed(buff);
        for (Json::Value& fellow : step["fellow"])
            fellow = isMine ? place(fellow.asUInt()) : fellow.asUInt();
        // A copy, because the list is emptied while its old entries are read. Answers are steps in
        // full, and whoever fell to this blow no longer gives one.
        if (const Json::Value answers = step["union"]; !answers.isNull()) {
            step["union"] = Json::arrayValue;
            for (const Json::Value& answer : answers)
                if (isStanding(placed(answer)))
                    step["union"].append(this->step(answer));
        }
        for (Json::Value& part : step["gank"]) {
            isGanging_ = true;
            // Goes through steps again and so shares the living, the luck and the aids already
            // given with the fight around it.
            part["data"] = steps(part["data"]);
            isGanging_ = false;
        }
        // Reading an absent member above has created it as null; those are taken out again.
        for (const char* list : { "buffAdd", "buffDel", "buffAdd2", "buffDel2", "fellow", "union", "gank" })
            if (step[list].isNull())
                step.removeMember(list);
        return step;
    }

    // The references here point to objects of the caller, which have to outlive the playback.
    const std::vector<Recordings::Card>& cards_;
    const double danger_;
    const Json::Value &charms_, &aids_;
    Json::Value loot_; // until somebody has left it behind
    Fighters living_;
    // Seeded with the number plus one, for this engine takes a seed of 0 as 1, and fights 0 and 1
    // would draw alike.
    std::minstd_rand luck_; // the same in the same fight
    std::set<Fighter> aided_;
    bool isGanging_ = false; // up on one of them
    Json::Value beyondReach_ = Json::arrayValue; // hits that wait for the next blow
};

} // namespace

Recordings::Recordings(const std::string& files, const Tables& tables)
    : tables_(tables)
    , aids_(readJson(files + "aids.json"))
{
    // The path is joined without a separator, so it has to end in one. A missing folder throws.
    for (const auto& entry : std::filesystem::directory_iterator(files + "fights"))
        if (entry.path().extension() == ".json")
            recordings_[entry.path().stem()] = readJson(entry.path());
}

// Some need several cards to show what they are about.
const Json::Value& Recordings::choose(const Setting& setting) const
{
    if (setting.isHunt)
        return recordings_.at(hunt);
    if (setting.isLost)
        return recordings_.at(setting.isRelived ? comeback : defeat);
    // With a single card nobody can be lost on the way to a victory, so the ordinary draw below
    // takes over.
    if (setting.isCostly && setting.cards.size() > 1)
        return recordings_.at(sacrifice);
    std::vector<const Json::Value*> fitting;
    for (const auto& [name, recording] : recordings_)
        if (name != defeat && name != comeback && name != sacrifice && name != hunt
            && recording["cards"].asUInt() <= setting.cards.size())
            fitting.push_back(&recording);
    // The map is sorted by name, so a number finds the same recording each time: 7 among three
    // fitting ones is index 1. At least one has to fit, as their count is the divisor.
    return *fitting[setting.number % fitting.size()];
}

// One that is to be stepped on lies in the way of the card that the recording names.
Json::Value Recordings::charms(const Setting& setting) const
{
    if (!setting.charms.isNull())
        return setting.charms;
    Json::Value charms = choose(setting)["charm"];
    // Taking the index out both reads it and keeps it from the result. With cards at places 2 and
    // 4, index 1 means place 4 and so cell 21. A charm without an index keeps its cell.
    for (Json::Value& charm : charms)
        if (Json::Value card; charm.removeMember("cardIndex", &card))
            charm["cellIndex"] = cellBefore(setting.cards[card.asUInt() % setting.cards.size()].place);
    return charms;
}

// The first of them is the strongest.
Json::Value Recordings::castOf(const Setting& setting) const
{
    Json::Value enemies(Json::arrayValue);
    for (Json::Value enemy : choose(setting)["enemies"]) {
        // The number shifts where the cast begins: number 2 with three rows and three enemies
        // gives rows 2, 0, 1. The cast must not be empty.
        enemy["id"] = setting.cast[(setting.number + enemies.size()) % setting.cast.size()];
        enemy["level"] = setting.level;
        enemies.append(enemy);
    }
    if (!setting.leader.isNull()) {
        enemies[0]["id"] = setting.leader;
        enemies[0]["boss"] = setting.isBossFight ? 1 : 0;
    }
    return enemies;
}

Json::Value Recordings::enemies(const Setting& setting) const
{
    Setting won = setting;
    // Matters only for a lost fight, where choose then takes the comeback instead of the defeat.
    won.isRelived = true; // whoever loses may beat the same ones after all
    std::map<unsigned, std::int64_t> wounds;
    followCards(rounds(won), [&wounds](const Json::Value& card) {
        if (card["myCard"].asInt() != 0)
            return;
        std::int64_t& wound = wounds[card["cardIndex"].asUInt()];
        // Healing an unhurt enemy gains nothing: a recovery of 50 followed by a damage of 80 needs
        // a life of 80, not 30.
        wound = std::max<std::int64_t>(0, wound + card["damage"].asInt64() - card["recover"].asInt64());
    });
    Json::Value enemies = castOf(setting);
    // Whoever is not struck at all still gets a life of 1.
    for (Json::Value& enemy : enemies)
        enemy["hp"] = enemy["maxHp"] = Json::Int64(std::max<std::int64_t>(1, wounds[enemy["pos"].asUInt()]));
    return enemies;
}

Json::Value Recordings::rounds(const Setting& setting) const
{
    const auto skill = [this](const Json::Value& id) { return tables_.find("SkillData", id.asInt64()); };
    Playback::Fighters fighters;
    for (const Card& card : setting.cards)
        fighters[{ true, card.place }] = { skill(card.skill), card.values };
    // In what they do to each other the enemies are like the player's first card.
    for (const Json::Value& enemy : castOf(setting))
        fighters[{ false, enemy["pos"].asUInt() }] = { skill(cardRow(tables_, enemy["id"])["skillId"]),
            setting.cards.front().values };

    Json::Value rounds(Json::arrayValue);
    // Needs a name of its own, since the playback only keeps a reference to it.
    const Json::Value laid = charms(setting);
    // One playback for all rounds, so whoever falls in one is missing from the next.
    Playback playback(setting, std::move(fighters), laid, aids_);
    for (const Json::Value& recorded : choose(setting)["rounds"]) {
        Json::Value round;
        round["groupId"] = rounds.size() + 1;
        round["data"] = playback.steps(recorded);
        rounds.append(round);
    }
    return rounds;
}

void followCards(const Json::Value& rounds, const std::function<void(const Json::Value&)>& see)
{
    // Goes depth first: the step itself, then its hits, its answers and the steps of its ganks.
    // Lists that are absent count as empty. The sums in enemies depend on this order, because a
    // recovery only heals wounds that came before it.
    const std::function<void(const Json::Value&)> follow = [&](const Json::Value& step) {
        see(step);
        for (const char* inner : { "attack", "union" })
            for (const Json::Value& each : step[inner])
                follow(each);
        for (const Json::Value& part : step["gank"])
            for (const Json::Value& each : part["data"])
                follow(each);
    };
    for (const Json::Value& round : rounds)
        for (const Json::Value& step : round["data"])
            follow(step);
}

} // namespace practice
