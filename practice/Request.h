#pragma once

#include "practice/Codes.h"
#include "practice/Mirror.h"
#include "practice/World.h"

#include <functional>

namespace practice {

// What the server knows of a connection.
struct Session {
    std::string account; // once it has logged in
    Player* player = nullptr; // once it has entered the game
    Mirror mirror;
};

// A request on its way to its answer.
struct Request {
    World& world;
    Session& session;
    Player& player; // the session's, or nobody before it entered the game
    const Json::Value& ask;
    const std::string route = {};
    Json::Value got = Json::objectValue; // what the route's file calls "$got..."
    Json::Value row = {}; // of the data table that the route names
    Json::Value marked = {}; // the element that the route marks
    Json::Value them = {}; // the other player whom it is about
    std::vector<Message> news = {}; // told with what changed
    // The game takes most answers after the news that belong to them.
    bool isAnsweredFirst = false;
};

// What a route does beside what its file says: it comes after that, and sees what has changed already. A
// refusal takes back everything.
using Action = std::function<Code(Request&)>;
using Actions = std::map<std::string, Action>;

// Counts what belongs to the day's activity; 0 stands for what does not.
void countActivity(Request& request, unsigned number);
// Brings on the quests that the route, which has just been answered, belongs to.
void followQuests(Request& request, const std::string& route);

// Each feature files the actions of its routes.
void addLogin(Actions& actions);
void addCards(Actions& actions);
void addGrowth(Actions& actions);
void addEquipment(Actions& actions);
void addCampaign(Actions& actions);
void addFights(Actions& actions);
void addArena(Actions& actions);
void addAbyss(Actions& actions);
void addChallenges(Actions& actions);
void addCampWar(Actions& actions);
void addShops(Actions& actions);
void addMerchant(Actions& actions);
void addLottery(Actions& actions);
void addSocial(Actions& actions);
void addGuild(Actions& actions);
void addEscort(Actions& actions);
void addLetters(Actions& actions);
void addHunt(Actions& actions);
void addTasks(Actions& actions);
void addChance(Actions& actions);
void addAchievements(Actions& actions);

} // namespace practice
