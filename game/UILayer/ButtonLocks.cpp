#include "game/UILayer/ButtonLocks.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/Queries.h"
#include "game/DBManager/interface/Notifications.h"
#include "game/NetManager/NetEvents.h"

#include <algorithm>
#include <map>

namespace UI {

// Where the answer takes less than a double click, the second one would pay again.
constexpr float doubleClickSeconds = 0.5f;

static bool isRouteAwaited(const std::string& route)
{
    return DB::DBHandlerManager::getInstance()->isAwaited(route);
}

ButtonLocks& ButtonLocks::ofOpening(const std::string& layer)
{
    static std::map<std::string, ButtonLocks> all;
    ButtonLocks& locks = all[layer];
    // The answer to a query would take nobody along who has left since: he may ask again.
    std::erase_if(locks.locks_,
        [](const Lock& lock) { return !lock.isAwaited() || std::ranges::all_of(lock.routes, DB::isQuery); });
    for (Lock& lock : locks.locks_)
        lock.messages.clear();
    return locks;
}

bool ButtonLocks::add(const ControlIds& buttons, std::initializer_list<int> messages)
{
    const auto& routes = DB::DBHandlerManager::getInstance()->askedRoutes();
    if (routes.empty())
        return false;
    locks_.push_back({ buttons, messages, routes, doubleClickSeconds, false });
    return true;
}

bool ButtonLocks::contains(ControlId id) const
{
    return std::ranges::any_of(
        locks_, [id](const Lock& lock) { return std::ranges::count(lock.buttons, id) > 0; });
}

bool ButtonLocks::isWaiting(ControlId id) const
{
    return std::ranges::any_of(
        locks_, [id](const Lock& lock) { return !lock.isOver && std::ranges::count(lock.buttons, id) > 0; });
}

bool ButtonLocks::Lock::endsWith(const NotificationMsg& msg) const
{
    if (msg.id == DB::AnswerRefused)
        return std::ranges::count(routes, engine::textOf(msg.obj1.get())) > 0;
    if (NET::isBreak(msg.id)) // what is asked again still waits
        return !std::ranges::all_of(routes, isRouteAwaited);
    return std::ranges::count(messages, msg.id) > 0;
}

bool ButtonLocks::Lock::isAwaited() const
{
    return std::ranges::any_of(routes, isRouteAwaited);
}

void ButtonLocks::hear(const NotificationMsg& msg)
{
    for (Lock& lock : locks_)
        lock.isOver |= lock.endsWith(msg);
}

bool ButtonLocks::pass(float seconds)
{
    const auto ended = std::erase_if(locks_, [seconds](Lock& lock) {
        lock.shortest -= seconds;
        return lock.isOver && lock.shortest <= 0;
    });
    // One frame later, when the page has heard what the answer changed.
    for (Lock& lock : locks_)
        lock.isOver |= lock.messages.empty() && !lock.isAwaited();
    return ended > 0;
}

} // namespace UI
