#include "practice/Recordings.h"

#include "practice/JsonText.h"

#include <algorithm>
#include <filesystem>

namespace practice {

namespace {

constexpr const char *defeat = "defeat", *comeback = "comeback", *sacrifice = "sacrifice", *hunt = "dragon";
constexpr unsigned columns = 3;

// Where charms lie between the two sides, by the column of the card that steps on them.
unsigned cellBefore(unsigned place)
{
    constexpr unsigned cells[columns] = { 19, 21, 23 };
    return cells[place % columns];
}

unsigned growth(unsigned level)
{
    constexpr unsigned levelsToDouble = 10;
    return 1 + level / levelsToDouble;
}

// Brings the steps of one recording onto the battlefield.
class Playback {
public:
    explicit Playback(const Recordings::Setting& setting)
        : places_(setting.places)
        , growth_(growth(setting.level))
    {
    }

    // Fallen cards neither act nor fall again.
    Json::Value steps(const Json::Value& list)
    {
        Json::Value steps(Json::arrayValue);
        for (const Json::Value& each : list)
            if (!isFallen(placed(each)))
                steps.append(step(each));
        return steps;
    }

private:
    unsigned place(unsigned index) const { return places_[index % places_.size()]; }
    bool isFallen(const Json::Value& card) const
    {
        return card["myCard"].asInt() > 0 && fallen_.contains(card["cardIndex"].asUInt());
    }

    Json::Value placed(Json::Value card) const
    {
        if (card["myCard"].asInt() > 0)
            card["cardIndex"] = place(card["cardIndex"].asUInt());
        if (card["id"].asUInt() != 0)
            card["cellIndex"] = cellBefore(card["cardIndex"].asUInt());
        return card;
    }

    void grow(Json::Value& record) const
    {
        for (const char* number : { "damage", "recover" })
            if (record.isMember(number))
                record[number] = record[number].asInt() * static_cast<int>(growth_);
    }

    // A hit names its target and the damage; the rest goes without saying.
    Json::Value hits(const Json::Value& list, bool isMine)
    {
        Json::Value hits(Json::arrayValue);
        for (const Json::Value& each : list) {
            Json::Value hit;
            hit["myCard"] = isMine ? 0 : 1;
            hit["hit"] = 0;
            hit["dead"] = false;
            hit = placed(merged(hit, each));
            grow(hit);
            if (isFallen(hit))
                continue;
            if (hit["dead"].asBool() && hit["myCard"].asInt() > 0)
                fallen_.insert(hit["cardIndex"].asUInt());
            hits.append(hit);
        }
        return hits;
    }

    Json::Value step(const Json::Value& recorded)
    {
        Json::Value step = placed(recorded);
        const bool isMine = step["myCard"].asInt() > 0;
        grow(step);
        if (step.isMember("attack"))
            step["attack"] = hits(step["attack"], isMine);
        for (const char* buffs : { "buffAdd", "buffDel", "buffAdd2", "buffDel2" })
            for (Json::Value& buff : step[buffs])
                buff = placed(buff);
        if (step.isMember("union"))
            step["union"] = steps(step["union"]);
        for (Json::Value& fellow : step["fellow"])
            fellow = isMine ? place(fellow.asUInt()) : fellow.asUInt();
        for (Json::Value& part : step["gank"])
            part["data"] = steps(part["data"]);
        for (const char* list : { "buffAdd", "buffDel", "buffAdd2", "buffDel2", "fellow", "gank" })
            if (step[list].isNull())
                step.removeMember(list);
        return step;
    }

    const std::vector<unsigned>& places_;
    const unsigned growth_;
    std::set<unsigned> fallen_; // places of the player
};

} // namespace

Recordings::Recordings(const std::string& folder)
{
    for (const auto& entry : std::filesystem::directory_iterator(folder))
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
    if (setting.isCostly && setting.places.size() > 1)
        return recordings_.at(sacrifice);
    std::vector<const Json::Value*> fitting;
    for (const auto& [name, recording] : recordings_)
        if (name != defeat && name != comeback && name != sacrifice && name != hunt
            && recording["cards"].asUInt() <= setting.places.size())
            fitting.push_back(&recording);
    return *fitting[setting.number % fitting.size()];
}

// One that is to be stepped on lies in the way of the card that the recording names.
Json::Value Recordings::charms(const Setting& setting) const
{
    Json::Value charms = choose(setting)["charm"];
    for (Json::Value& charm : charms)
        if (Json::Value card; charm.removeMember("cardIndex", &card))
            charm["cellIndex"] = cellBefore(setting.places[card.asUInt() % setting.places.size()]);
    return charms;
}

Json::Value Recordings::enemies(const Setting& setting) const
{
    Json::Value enemies(Json::arrayValue);
    for (Json::Value enemy : choose(setting)["enemies"]) {
        const unsigned hp = enemy["hp"].asUInt() * growth(setting.level);
        enemy["hp"] = hp;
        enemy["maxHp"] = hp;
        enemy["id"] = setting.cast[(setting.number + enemies.size()) % setting.cast.size()];
        enemy["level"] = setting.level;
        enemies.append(enemy);
    }
    if (!setting.leader.isNull()) {
        Json::Value& strongest = *std::max_element(enemies.begin(), enemies.end(),
            [](const Json::Value& one, const Json::Value& other) { return one["hp"] < other["hp"]; });
        strongest["id"] = setting.leader;
        strongest["boss"] = 1;
    }
    return enemies;
}

Json::Value Recordings::rounds(const Setting& setting) const
{
    Json::Value rounds(Json::arrayValue);
    Playback playback(setting);
    for (const Json::Value& recorded : choose(setting)["rounds"]) {
        Json::Value round;
        round["groupId"] = rounds.size() + 1;
        round["data"] = playback.steps(recorded);
        rounds.append(round);
    }
    return rounds;
}

} // namespace practice
