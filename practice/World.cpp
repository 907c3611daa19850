/*
 * Builds the world from the data files and holds the players in it. Construction makes the cast of
 * others, the lists and the prices, then the sample accounts. A player is read from the shelf when
 * he is first asked for and stays in memory from then on. passTime brings him what a new day
 * gives, settle works out what follows from a change, and keep puts his state back on the shelf.
 */
#include "practice/World.h"

#include "practice/Achievements.h"
#include "practice/CampWar.h"
#include "practice/Campaign.h"
#include "practice/Clock.h"
#include "practice/Heroes.h"
#include "practice/JsonText.h"
#include "practice/Letters.h"
#include "practice/Merchant.h"
#include "practice/Mirror.h"
#include "practice/Rivals.h"
#include "practice/Words.h"

#include <algorithm>
#include <filesystem>
#include <optional>
#include <stdexcept>

namespace practice {

std::string ownFiles()
{
    return PRACTICE_FILES;
}

std::string dataTables()
{
    return TABLE_FILES;
}

namespace {

constexpr unsigned firstUserId = 1001;
constexpr const char* peopleName = "people"; // on the shelf

std::string shelfName(unsigned userId)
{
    return "player" + std::to_string(userId);
}

void addHeroes(const Tables& tables, Player& player)
{
    unsigned place = 0;
    for (const Json::Value& hero : player.state["heroes"]) {
        Json::Value& card = hero.isArray()
            ? addCard(tables, player, hero[0].asUInt(), hero[1].asUInt(), hero[2].asUInt())
            : addCard(tables, player, hero.asUInt());
        // Places are numbered in the order of the list, and whoever comes after the last open
        // place gets 0: with 5 open places the sixth hero has place 0.
        card["place"] = ++place <= openPlaces(player.number("info.level")) ? place : 0;
    }
    player.state.removeMember("heroes");
    computeHeroes(tables, player);
}

Json::Value filled(const Json::Value& pattern, const Json::Value& ids, const Json::Value& people)
{
    // Named variables, since Words keeps pointers: a temporary would be gone before fill reads it.
    const Json::Value time = now(), sunday = endOfWeek(now());
    Words words;
    words.add("ids", ids);
    words.add("people", people);
    words.add("now", time);
    words.add("weekEnds", sunday);
    return words.fill(pattern);
}

// Each has what all have, but for his own fields.
Json::Value personOf(const Tables& tables, const Json::Value& cast, Json::Value own, Json::ArrayIndex number,
    const Json::Value& ids)
{
    constexpr Json::ArrayIndex heroes = 5;
    // The number goes round in each list, so any size but 0 will do: with 4 weapons, number 6 gets
    // the one at index 2.
    for (const auto& [field, kinds] : { std::pair("weapon", "weapons"), std::pair("armour", "armours") })
        own[field] = ids[kinds][number % ids[kinds].size()];
    for (Json::ArrayIndex i = 0; i < heroes; ++i)
        own["heroes"].append(ids["faces"][(number + i) % ids["faces"].size()]);
    own["camp"] = 1 + number % 2; // of the camp war
    Words words;
    words.add("ids", ids);
    words.add("him", own);
    Json::Value person = words.fill(merged(cast["all"], own));
    // Cut before the sum, so that heroes on places his level has not opened add nothing to his
    // power.
    person["lineUp"].resize(openPlaces(person["userlevel"].asInt64()));
    for (const Json::Value& hero : person["lineUp"])
        person["totalPower"] = person["totalPower"].asInt64() + hero["cardBattleSum"].asInt64();
    const Json::Value& rank = tables.find("MilitaryRankData", person["general"].asInt64());
    person["honour"] = rank["needHonour"];
    // Runs from 0 to maxGuards, and the added 1 keeps the divisor from being 0. With maxGuards 3,
    // number 6 gives 2.
    person["slaveNum"] = number % (rank["maxGuards"].asUInt() + 1);
    forgetTypes(person);
    return person;
}

Json::Value readPeople(const Tables& tables, const std::string& file, const Json::Value& ids)
{
    const Json::Value cast = readJson(file);
    Json::Value people(Json::arrayValue);
    for (const Json::Value& person : cast["people"])
        people.append(personOf(tables, cast, person, people.size(), ids));
    return people;
}

// One for each name, the weakest first. Whoever leads a guild is stronger than the next.
Json::Value readCrowd(const Tables& tables, const std::string& file, const Json::Value& ids)
{
    constexpr unsigned firstOfCrowd = 9101, highestLevel = 62;
    const Json::Value cast = readJson(file);
    std::map<int, unsigned> stronger; // by the post: how many have a higher one
    // Each person is counted one post after his own, and the running sum, which needs the order of
    // std::map, then gives for a post the number of people in the posts before it. Two guilds of
    // three, both from post 1, count 2 each for posts 2, 3 and 4, which becomes 2, 4 and 6. So the
    // leaders get levels 62 and 61, the second posts 60 and 59, the third 58 and 57.
    for (const Json::Value& guild : cast["crowd"])
        for (int post = guild.get("firstPost", 1).asInt(), left = static_cast<int>(guild["people"].size());
             left > 0; ++post, --left)
            ++stronger[post + 1];
    for (unsigned sum = 0; auto& [post, count] : stronger)
        count = sum += count;
    std::vector<Json::Value> crowd;
    const auto add = [&](const Json::Value& name, const Json::Value& guild, int post) {
        constexpr int member = 3;
        const auto number = static_cast<Json::ArrayIndex>(crowd.size());
        Json::Value own;
        own["userId"] = Json::Int(firstOfCrowd + number); // as all files have their numbers
        own["userRole"] = name;
        own["rank"] = 100 + number;
        own["sex"] = 1 + number % 2;
        own["level"] = highestLevel - stronger[post]++;
        own["TODO1"] = guild;
        own["roleId"] = std::min(post, member);
        own["friend"] = false;
        crowd.push_back(
            personOf(tables, cast, own, number + 1, ids)); // the first people have the first faces
    };
    for (const Json::Value& guild : cast["crowd"]) {
        int post = guild.get("firstPost", 1).asInt();
        for (const Json::Value& name : guild["people"])
            add(name, guild["guild"], post++);
    }
    // peer() takes a count of weaker people as an index into this list, which fits only while the
    // power rises along it.
    std::ranges::sort(crowd, {}, [](const Json::Value& person) { return person["totalPower"].asInt64(); });
    Json::Value sorted(Json::arrayValue);
    for (Json::Value& person : crowd)
        sorted.append(std::move(person));
    return sorted;
}

// Throws for a list where an object belongs, a text where a number does, and the like. Numbers can be read as texts.
void demandKind(const Json::Value& value, const Json::Value& like, const std::string& name)
{
    const bool isSame = value.isObject() == like.isObject() && value.isArray() == like.isArray()
        && (like.isString() || !value.isString());
    if (!isSame && !value.isNull() && !like.isNull())
        throw std::runtime_error('"' + name + "\" is something else");
}

void demandKindOfElements(const Json::Value& list, const Json::Value& like, const std::string& name)
{
    for (const Json::Value& element : list) {
        demandKind(element, like, name);
        if (like.isObject())
            for (const std::string& field : like.getMemberNames())
                demandKind(element[field], like[field], name + '.' + field);
    }
}

// What players begin with by now, and he did not yet. What is called by a number he has or has not.
Json::Value completed(Json::Value kept, const Json::Value& beginning, const std::string& part = "player")
{
    demandKind(kept, beginning, part);
    // The first element is the measure for all kept ones; an empty list gives nothing to compare
    // with.
    if (beginning.isArray() && !beginning.empty())
        demandKindOfElements(kept, beginning[0], part);
    if (!beginning.isObject() || kept.isNull())
        return kept;
    // With "mall" and "7001" in the beginning and neither in the kept state, only "mall" is added.
    // Fields that the beginning lacks stay as they are.
    for (const std::string& name : beginning.getMemberNames())
        if (kept.isMember(name))
            kept[name] = completed(kept[name], beginning[name], name);
        else if (!std::isdigit(static_cast<unsigned char>(name[0])))
            kept[name] = beginning[name];
    return kept;
}

void checkPeople(const Json::Value& changed)
{
    for (const std::string& userId : changed.getMemberNames())
        demandKind(changed[userId], Json::objectValue, userId);
}

Json::Value readPrices(const Tables& tables)
{
    Json::Value prices;
    for (const Json::Value& row : tables.rows("ResourceConsumeData"))
        prices[row["category"].asString()][row["index"].asString()] = row["amount"];
    return prices;
}

void writeLetters(Player& player)
{
    for (const Json::Value& letter : player.state["letters"])
        receiveLetter(player, letter);
    player.state.removeMember("letters");
}

} // namespace

// Members are made in the order in which the class declares them, whatever the order here: people
// need tables and ids, lists need people, and changedPeople_ needs shelf_. Moving one in the class
// could let another read it too early.
World::World(const Folders& folders)
    : tables(folders.tables)
    , ids(readJson(folders.files + "ids.json"))
    , people(readPeople(tables, folders.files + "people.json", ids))
    , crowd(readCrowd(tables, folders.files + "people.json", ids))
    , lists(filled(readJson(folders.files + "lists.json"), ids, people))
    , prices(readPrices(tables))
    , recordings(folders.files, tables)
    , accounts(Shelf(folders.kept))
    , shelf_(folders.kept)
    , changedPeople_(shelf_.take(peopleName, checkPeople))
    , beginning_(readJson(folders.files + "players/new.json"))
    , newDay_(readJson(folders.files + "day.json"))
{
    // Comes before the samples, since filling a new player can draw on people, who should have
    // their changes by then.
    followChanges();
    addSamples(folders.files + "players/");
}

// Every other file in the folder is an account that can be played at once.
void World::addSamples(const std::string& folder)
{
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        const std::string name = entry.path().stem();
        if (name == "new")
            continue;
        const Json::Value sample = readJson(entry.path());
        if (!accounts.isTaken(name))
            accounts.add(name, sample["password"].asString());
        if (!sample.isMember("player") || playerOf(name) != 0)
            continue;
        const unsigned userId = firstUserId + accounts.pubId(name);
        const Json::Value role = sample["player"]["info"]["userRole"];
        // The number follows from the account, so a kept state may lie under it although the
        // account has no player listed. The same role name is taken as the sign that it belongs to
        // this sample; otherwise the sample replaces it.
        if (Player* const kept = player(userId); kept && (*kept)["info.userRole"] == role)
            accounts.setRole(name, userId, role.asString()); // the list of accounts was lost
        else
            addPlayer(name, sample["player"]);
    }
}

std::int64_t World::price(unsigned category, std::int64_t number) const
{
    // A pair without a row gives null, which reads as 0.
    return prices[std::to_string(category)][std::to_string(number)].asInt64();
}

const Json::Value& World::peer(std::int64_t power, std::int64_t above) const
{
    // With powers 100, 200 and 300, a power of 250 has 2 weaker people and finds the one with 300.
    // One place above would be index 3, which is held at the last, 2.
    const auto weaker = std::ranges::count_if(
        crowd, [&](const Json::Value& person) { return person["totalPower"].asInt64() < power; });
    return crowd[static_cast<Json::ArrayIndex>(
        std::clamp<std::int64_t>(weaker + above, 0, crowd.size() - 1))];
}

const Json::Value& World::person(unsigned userId) const
{
    for (const Json::Value* list : { &people, &crowd })
        for (const Json::Value& person : *list)
            if (person["userId"].asUInt() == userId)
                return person;
    return Json::Value::nullSingleton();
}

void World::followChanges()
{
    for (Json::Value* list : { &people, &crowd })
        for (Json::Value& person : *list)
            if (const std::string userId = person["userId"].asString(); changedPeople_.isMember(userId))
                person = merged(person, changedPeople_[userId]);
}

void World::changePerson(const std::string& userId, const Json::Value& fields)
{
    changedPeople_[userId] = merged(changedPeople_[userId], fields);
    shelf_.put(peopleName, changedPeople_);
    followChanges();
}

Player* World::player(unsigned userId)
{
    if (const auto found = players_.find(userId); found != players_.end())
        return &found->second;
    // Stays empty unless revived returns a player. Then nothing goes into players_, and the next
    // call asks the shelf again.
    std::optional<Player> player;
    shelf_.take(shelfName(userId), [&](const Json::Value& kept) { player = revived(kept, userId); });
    return player ? &players_.emplace(userId, std::move(*player)).first->second : nullptr;
}

Player World::revived(const Json::Value& kept, unsigned userId) const
{
    Player beginner(filled(beginning_, ids, people));
    // These two are only the material from which addPlayer makes cards and received letters; left
    // in, they would be added by completed() to a kept state that lacks them.
    for (const char* list : { "heroes", "letters" })
        beginner.state.removeMember(list);
    // Puts in the fields that come with a day, so that completed() can check and add them too.
    passTime(beginner);
    Player player(completed(kept, beginner.state));
    player["info.equipBpCount"] = beginner["info.equipBpCount"]; // grows for nobody
    // If the row of his level says 5000 and he was kept with 4800, he gets 5000.
    player["info.exp"] = std::max(player.number("info.exp"), // levels may have become longer since
        tables.find("PlayerExpData", player.number("info.level"))["totalExp"].asInt64());
    if (player.id() != userId || player.state["cards"].empty())
        throw std::runtime_error("he has no number or no heroes");
    computeHeroes(tables, player);
    // Whoever is whole can go on with his day, and his game can hear all that he has.
    Player tried = player;
    // Only the copy goes through this: an exception stops a state that cannot go on, while the
    // returned player still has the passing of time before him.
    passTime(tried);
    Mirror().news(tried);
    // He is not yet in players_, so he is not taken for another holder of his own place.
    givePlace(player);
    return player;
}

unsigned World::playerOf(const std::string& account)
{
    const unsigned userId = accounts.userId(account);
    return player(userId) ? userId : 0;
}

Player* World::playerAwake(unsigned userId)
{
    Player* const player = this->player(userId);
    return player && player->isOnline() ? player : nullptr;
}

std::vector<Player*> World::players()
{
    // player() may load others while this list grows, yet the earlier pointers stay good, since
    // std::map does not move its elements.
    std::vector<Player*> players;
    for (const unsigned userId : accounts.userIds())
        if (Player* const player = this->player(userId))
            players.push_back(player);
    return players;
}

std::int64_t World::freePlace(std::int64_t rank) const
{
    // Held by reference, so that the check sees each raised rank. From 500, with 500, 501 and 503
    // taken, the result is 502. Only players in memory count; one who is loaded later is moved on
    // by givePlace.
    const auto isThere = [&rank](const auto& each) { return each.second.number("info.rank") == rank; };
    while (std::ranges::any_of(players_, isThere))
        ++rank;
    return rank;
}

void World::givePlace(Player& player) const
{
    const std::int64_t wanted = player.number("info.rank"), free = freePlace(wanted);
    if (free != wanted)
        player["info.rank"] = player["info.lastRank"] = Json::Int64(free);
}

Player& World::addPlayer(const std::string& account, const Json::Value& own)
{
    const unsigned userId = firstUserId + accounts.pubId(account);
    Player player(filled(merged(beginning_, own), ids, people));
    player["info.userId"] = userId;
    addHeroes(tables, player);
    writeLetters(player);
    passTime(player);
    // passTime may have written the day's values over his own, so those given in these two parts
    // are laid on once more.
    for (const char* part : { "info", "abyss" }) // he begins in the middle of his day
        if (own.isMember(part))
            player[part] = merged(player[part], filled(own[part], ids, people));
    givePlace(player);
    winChapters(*this, player, player.state["won"]);
    followAchievements(*this, player); // no news for him
    accounts.setRole(account, userId, player.state["info"]["userRole"].asString());
    forgetTypes(player.state);
    // Has to come before the next line, which moves the player away.
    keep(player);
    return players_.insert_or_assign(userId, std::move(player)).first->second;
}

Json::Value World::beginningOf(const std::string& part) const
{
    return filled(beginning_[part], ids, people);
}

// By the path, as his levels allow it.
Json::Value World::dayOf(const Json::Value& player) const
{
    const Json::Value time = now();
    Words words;
    words.add("now", time);
    words.add("level", tables.find("PlayerExpData", player["info"]["level"].asInt64()));
    words.add("vip", tables.find("vipSystemData", player["info"]["vipLevel"].asInt64()));
    words.add("rank", tables.find("MilitaryRankData", player["info"]["general"].asInt64()));
    return words.fill(newDay_);
}

// What was bought for a month stays.
void World::renewMall(Player& player) const
{
    // A copy, since the next line replaces the whole mall.
    const Json::Value monthDays = player["mall.monthDays"];
    player["mall"] = beginningOf("mall");
    player["mall.monthDays"] = monthDays;
}

void World::passTime(Player& player) const
{
    passMerchantTime(player);
    passWarTime(*this, player);
    if (now() >= player.number("mall.endsAt"))
        renewMall(player);
    // Read before the call below, which may change the day. A player with no day behind him is
    // spared attackOvernight.
    const bool isFirstDay = player.number("day") == 0;
    if (!player.passTime(now()))
        return;
    const Json::Value day = dayOf(player.state);
    for (const std::string& path : day.getMemberNames())
        player[path] = day[path];
    if (!isFirstDay)
        attackOvernight(*this, player);
}

void World::followLevels(Player& player, const Json::Value& before) const
{
    const Json::Value &info = player.state["info"], &old = before["info"];
    const auto isSame = [&](const char* level) { return info[level] == old[level]; };
    if (isSame("level") && isSame("vipLevel") && isSame("general"))
        return;
    // Only the difference between the two allowances is added, so what he has used up stays used.
    // With 3 left and a rise from 10 to 12 he has 5; with 2 left and a fall from 12 to 8 he has 0,
    // not -2.
    const Json::Value day = dayOf(player.state), oldDay = dayOf(before);
    for (const std::string& path : day.getMemberNames())
        if (day[path] != oldDay[path] && day[path].isIntegral())
            player[path] =
                std::max<Json::Int64>(0, player.number(path) + day[path].asInt64() - oldDay[path].asInt64());
}

// Needs in before a copy of the state from ahead of the change; a reference to the living state
// would show no difference. The achievements come last, so that they see the new values of heroes
// and counts.
std::vector<Message> World::settle(Player& player, const Json::Value& before) const
{
    forgetTypes(player.state);
    const Json::Value& after = player.state;
    const auto hasChanged = [&](const char* part) { return after[part] != before[part]; };
    if (hasChanged("cards") || hasChanged("worn") || hasChanged("enchantments") || hasChanged("formationId"))
        computeHeroes(tables, player);
    followLevels(player, before);
    return followAchievements(*this, player);
}

void World::keep(const Player& player) const
{
    shelf_.put(shelfName(player.id()), player.state);
}

} // namespace practice
