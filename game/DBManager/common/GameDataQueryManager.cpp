/*
 * Asks the servers for data one query at a time, highest priority first. A query stays queued
 * until its handler no longer needs it, it is refused twice in a row, or it is removed. A good
 * answer brings the next query at once; after a refusal or silence, update() asks again when the
 * pause is over. Queries may be added earlier, but are sent only between onEnterGame() and
 * onExitGame().
 */
#include "game/DBManager/common/GameDataQueryManager.h"

#include <algorithm>

namespace DB {

static constexpr float longestPause = 2; // seconds between two queries when no answer comes
static constexpr int mostRefusals = 2; // the player reads each

static const std::map<std::string, int, std::less<>> defaultPriorities = {
    { "mall.rankChestList", 999 },
    { "card.queryCardList", 998 },
    { "equip.queryEquipList", 997 },
    { "card.queryEnchantList", 996 },
    { "user.queryFormationList", 995 },
    { "user.queryFastBuyItems", 994 },
    { "achiev.queryAchivementList", 993 },
    { "achiev.queryHistoryAchivementList", 992 },
};

int GameDataQueryManager::getProtocalPriority(const char* route) const
{
    const auto found = defaultPriorities.find(std::string_view(route));
    return found != defaultPriorities.end() ? found->second : 0;
}

GameDataQueryManager::DataQueryProtocal* GameDataQueryManager::find(const std::string& route)
{
    // The pointer leads into queue_ and is good only until the queue is changed or sorted.
    const auto found = std::ranges::find(queue_, route, &DataQueryProtocal::route);
    return found != queue_.end() ? &*found : nullptr;
}

void GameDataQueryManager::sort()
{
    // Stable, so queries of equal priority keep their order.
    std::ranges::stable_sort(queue_, std::greater(), &DataQueryProtocal::priority);
}

void GameDataQueryManager::add(DataQueryProtocal query)
{
    // Priority 0 asks for the default: "card.queryCardList" gets 998, while a route not in the
    // table stays at 0.
    if (query.priority == 0)
        query.priority = getProtocalPriority(query.route.c_str());
    // A route is queued only once; adding it again replaces the entry, its refusal count included.
    if (DataQueryProtocal* queued = find(query.route))
        *queued = std::move(query);
    else
        queue_.push_back(std::move(query));
    sort();
}

void GameDataQueryManager::removeProtocal(const char* route)
{
    if (const DataQueryProtocal* queued = find(route))
        queue_.erase(queue_.begin() + (queued - queue_.data()));
}

void GameDataQueryManager::changePriority(const char* route, int step, const char* operation)
{
    if (DataQueryProtocal* queued = find(route)) {
        queued->priority += step;
        sort();
    } else
        engine::log(engine::LogLevel::Information, "%s: %s没有在队列中", operation, route);
}

void GameDataQueryManager::setProtocalPriority(const char* route, int priority)
{
    const DataQueryProtocal* queued = find(route);
    // Turned into a step: from 5 to 8 is 3. For a route that is not queued the step is unused, and
    // changePriority() only logs.
    changePriority(route, queued ? priority - queued->priority : 0, "setProtocalPriority");
}

void GameDataQueryManager::increaseProtocalPriority(const char* route)
{
    changePriority(route, 1, "increaseProtocalPriority");
}

void GameDataQueryManager::decreaseProtocalPriority(const char* route)
{
    changePriority(route, -1, "decreaseProtocalPriority");
}

void GameDataQueryManager::onEnterGame(bool)
{
    active_ = true;
}

void GameDataQueryManager::onExitGame()
{
    queue_.clear();
    active_ = false;
}

void GameDataQueryManager::update(float seconds)
{
    // Time counts only while there is something to ask, so an idle spell does not shorten the next
    // pause.
    waited_ = active_ && !queue_.empty() ? waited_ + seconds : 0;
    if (waited_ > longestPause)
        requestQueryGameData();
}

void GameDataQueryManager::onReceiveNetMsg(const std::string& route, unsigned code, Json::Value*)
{
    // Only the answer to the query sent last from here moves the queue on; the same features may
    // ask over other routes meanwhile.
    if (!active_ || queue_.empty() || route != lastRoute_)
        return;
    DataQueryProtocal* asked = find(route);
    if (code == 0) {
        if (asked)
            asked->refusals = 0;
        return requestQueryGameData();
    }
    // No query goes out right after a refusal. The clock starts anew, and update() sends the next
    // one after the pause.
    lastRoute_.clear();
    waited_ = 0;
    if (!asked)
        return;
    if (++asked->refusals == mostRefusals)
        return removeProtocal(route.c_str());
    // Puts the refused query behind all others: in a queue of 998, 997 and 0, the first one drops
    // to -1.
    asked->priority = queue_.back().priority - 1;
    sort();
}

void GameDataQueryManager::requestQueryGameData()
{
    waited_ = 0;
    lastRoute_.clear();
    while (active_ && !queue_.empty()) {
        // A copy: the handler may change the queue while it is asked.
        const DataQueryProtocal query = queue_.front();
        const engine::RefPtr<IDBHandler> handler = query.handler.get();
        if (handler && (handler.get()->*query.needQuery)()) {
            // Noted before asking, so that even an answer arriving during the call would be
            // recognised.
            lastRoute_ = query.route;
            return (handler.get()->*query.doQuery)();
        }
        // The handler is gone or needs nothing. Removed by route and not from the front, since
        // needQuery may have changed the order.
        removeProtocal(query.route.c_str());
    }
}

} // namespace DB
