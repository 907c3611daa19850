#pragma once

#include <json/value.h>

#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

namespace practice {

// A message on its way to a client.
struct Message {
    std::string route;
    Json::Value data;
    unsigned code = 0;
};

// The game shows the time of China wherever it runs.
std::int64_t timeInGame(std::int64_t now);
// The next midnight there, in seconds since 1970, and the one with which a new week begins.
std::int64_t endOfDay(std::int64_t now);
std::int64_t endOfWeek(std::int64_t now);

// A player is one JSON document; practice/players/new.json shows how one begins. Paths lead into it:
// "info.gold", "today.arena".
class Player {
public:
    explicit Player(Json::Value begin)
        : state(std::move(begin))
    {
    }

    Json::Value state;
    Json::Value before; // his state when his last request came
    std::vector<Message> heard; // what others told him, until his client knows it
    std::int64_t seenAt = 0; // when he was connected last
    // By route: what was asked last, and its answer. See "again" in practice/README.md.
    std::map<std::string, std::pair<Json::Value, Json::Value>> answered;
    Json::Value shown = Json::objectValue; // the "bag" and "worn" pieces that his client ever heard of

    unsigned id() const { return state["info"]["userId"].asUInt(); }
    Json::Value& operator[](const std::string& path);
    bool has(const std::string& path) const;
    std::int64_t number(const std::string& path) const;
    void add(const std::string& path, std::int64_t amount);
    // The heart of his game beats more often than this looks back.
    bool isOnline() const;
    // What others do reaches him while he plays. Only what is said to him alone waits until he comes.
    void tell(Message news);
    void enter();
    // Those who are free again leave him, unless their work is still to be paid.
    void dismissGuards();
    // False when he has too little gold; then he keeps it. What is below 0 comes back to him, and was not spent.
    bool pay(std::int64_t gold);

    // Free places in the fuller of his two bags; below 0 when things lie beside it.
    std::int64_t room() const;

    // Stamina grows with time and letters arrive. True on a new day, which brings the next of his gifts for it.
    bool passTime(std::int64_t now);

    // Null for an id that is none of his cards.
    Json::Value* card(const Json::Value& autoId);
    // The card at a place of the line-up, or null.
    Json::Value* cardAt(unsigned place);
    void removeCard(const Json::Value& autoId);
};

} // namespace practice
