#pragma once

#include "game/DBManager/common/IDBHandler.h"

#include <vector>

namespace DB {

using NeedMember = bool (IDBHandler::*)();
using QueryMember = void (IDBHandler::*)();

// Spreads the queries that every feature makes when the player enters the game: one at a time, the next when
// the last one is answered, or 2 s later. A query stays queued until its handler no longer needs it; one that
// is refused waits behind all others, and is given up when it is refused again.
//
//     GameDataQueryManager::getInstance()->addQueryProtocal(
//         "card.queryCardList", this, &CardInfoHandler::needCardList, &CardInfoHandler::queryCardList);
class GameDataQueryManager : public Base::Singleton<GameDataQueryManager> {
public:
    // Priority 0 takes the default of the route. A route that is queued already takes the new members.
    template <class Handler>
    void addQueryProtocal(const char* route, Handler* handler, bool (Handler::*needQuery)(),
        void (Handler::*doQuery)(), int priority = 0)
    {
        add({ route, priority, handler, static_cast<NeedMember>(needQuery),
            static_cast<QueryMember>(doQuery) });
    }
    void removeProtocal(const char* route);
    void setProtocalPriority(const char* route, int priority);
    void increaseProtocalPriority(const char* route);
    void decreaseProtocalPriority(const char* route);
    int getProtocalPriority(const char* route) const;

    void onEnterGame(bool flag);
    void onExitGame();
    void update(float seconds);
    void onReceiveNetMsg(const std::string& route, unsigned code, Json::Value* data);
    void requestQueryGameData();

private:
    struct DataQueryProtocal {
        std::string route;
        int priority;
        engine::WeakPtr<IDBHandler> handler;
        NeedMember needQuery;
        QueryMember doQuery;
        int refusals = 0;
    };

    void add(DataQueryProtocal query);
    DataQueryProtocal* find(const std::string& route);
    void changePriority(const char* route, int step, const char* operation);
    void sort();

    std::vector<DataQueryProtocal> queue_; // higher priority first
    std::string lastRoute_;
    float waited_ = 0;
    bool active_ = false;
};

} // namespace DB
