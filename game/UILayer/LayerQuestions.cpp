#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/Notifications.h"
#include "game/NetManager/NetEvents.h"
#include "game/UILayer/LayerBase.h"
#include "game/base/Screens.h"

#include <algorithm>

namespace UI {

// What a layer waits for: the answers of the server, and those of the player.

void LayerBase::lockUntil(const ControlIds& buttons, std::initializer_list<int> messages)
{
    const auto& routes = DB::DBHandlerManager::getInstance()->askedRoutes();
    if (routes.empty())
        return;
    locks_.push_back({ buttons, messages, routes });
    showLocks();
}

bool LayerBase::Lock::endsWith(const NotificationMsg& msg) const
{
    if (msg.id == DB::AnswerRefused)
        return std::ranges::count(routes, engine::textOf(msg.obj1.get())) > 0;
    const bool isBreak = msg.id >= NET::ConnectionUp && msg.id <= NET::RequestTimedOut;
    return isBreak || std::ranges::count(messages, msg.id) > 0;
}

bool LayerBase::isLocked(ControlId id) const
{
    return std::ranges::any_of(
        locks_, [id](const Lock& lock) { return std::ranges::count(lock.buttons, id) > 0; });
}

void LayerBase::showLocks()
{
    for (const auto& [id, control] : controls_)
        control->setLocked(isLocked(id));
}

bool LayerBase::hear(NotificationMsg* msg)
{
    if (std::erase_if(locks_, [msg](const Lock& lock) { return lock.endsWith(*msg); }))
        showLocks();
    if (msg->id == NET::ConnectionUpAgain && engine::intOf(msg->obj1.get()) == NET::GameConnection)
        onLineRestored();
    return onReceiveNotifyMsg(msg);
}

void LayerBase::ask(const std::string& question, engine::Callback<> agreed, unsigned buttons)
{
    const auto take = [agreed = std::move(agreed)](unsigned button) {
        if (button == BoxOk || button == BoxYes)
            agreed();
    };
    screens().ShowMessageBox({ .content = question, .buttons = buttons, .answered = { this, take } });
}

} // namespace UI
