#pragma once

#include "practice/Accounts.h"
#include "practice/Player.h"
#include "practice/Recordings.h"
#include "practice/Tables.h"

#include <map>

namespace practice {

// In this checkout.
std::string ownFiles();
std::string dataTables();

// Where the server finds its files. Without a folder to keep them in, players live as long as the server.
struct Folders {
    std::string files = ownFiles();
    std::string tables = dataTables();
    std::string kept = {};
};

// What the answers draw on: the data tables, the players and the cast of others that they meet.
class World {
public:
    explicit World(const Folders& folders);

    const Tables tables;
    const Json::Value ids; // names for rows of the data tables
    Json::Value people; // the other players
    Json::Value crowd; // and those whom one meets only in the arena and in guilds, the weakest first
    const Json::Value lists; // what is the same for every player: shops, points of a map
    const Json::Value prices; // what the game asks for its services, by category and number
    const Recordings recordings;
    Accounts accounts;

    std::int64_t price(unsigned category, std::int64_t number) const;
    // One of the others; null for a number that nobody has.
    const Json::Value& person(unsigned userId) const;
    // Who of the crowd is as strong as that, or stands so many places above him.
    const Json::Value& peer(std::int64_t power, std::int64_t above = 0) const;
    // One of the others has changed for good.
    void changePerson(const std::string& userId, const Json::Value& fields);
    // Null for a player that nobody is.
    Player* player(unsigned userId);
    // The number of the one behind an account; 0 when it has none, or when his file was damaged.
    unsigned playerOf(const std::string& account);
    // Null for him who sleeps, too: then the server acts for him.
    Player* playerAwake(unsigned userId);
    // All who ever played here.
    std::vector<Player*> players();
    // The first place in the arena from this one on that nobody has who plays.
    std::int64_t freePlace(std::int64_t rank) const;
    // A player as everyone begins, but for the differences that `own` holds.
    Player& addPlayer(const std::string& account, const Json::Value& own);
    // A part of the document that everyone begins with.
    Json::Value beginningOf(const std::string& part) const;
    // A new day brings back what is counted by the day, a new week the events of the mall.
    void passTime(Player& player) const;
    // What follows from a change: the values of his heroes, what his levels allow in a day, and what he has
    // reached by that, which he is told.
    std::vector<Message> settle(Player& player, const Json::Value& before) const;
    void keep(const Player& player) const;

private:
    void addSamples(const std::string& folder);
    // A player as he was kept, with what players begin with by now. Throws for what is no player.
    Player revived(const Json::Value& kept, unsigned userId) const;
    // Many begin at the same place of the arena.
    void givePlace(Player& player) const;
    void followChanges();
    Json::Value dayOf(const Json::Value& player) const;
    void followLevels(Player& player, const Json::Value& before) const;
    void renewMall(Player& player) const;

    const Shelf shelf_;
    Json::Value changedPeople_; // by user id
    const Json::Value beginning_, newDay_;
    std::map<unsigned, Player> players_;
};

} // namespace practice
