#include "game/UILayer/LayerBase.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/SceneManager/BaseScene.h"
#include "game/base/Screens.h"

namespace UI {

// What a layer waits for: the answers of the server, and those of the player.

void LayerBase::lockUntil(const ControlIds& buttons, std::initializer_list<int> messages)
{
    locks_->add(buttons, messages);
    passLocks();
}

void LayerBase::act(const ButtonLocks::Tap& tap, const std::function<void()>& action)
{
    if (type_ == LayerType::Box)
        return action(); // what it is told concerns whoever has asked
    const engine::RefPtr<LayerBase> self = this;
    const unsigned last = DB::requests().last();
    const auto before = std::exchange(tap_, tap);
    action();
    tap_ = before;
    locks_->add(tap, last);
    passLocks();
}

void LayerBase::openWith(ControlId button, int message, const std::string& layer)
{
    lockUntil(button, { message });
    openWith_[message] = { button, layer };
}

bool LayerBase::isLocked(ControlId id) const
{
    return locks_->isWaiting(id);
}

void LayerBase::showLocks()
{
    for (const auto& [id, control] : controls_)
        control->setLocked(isShut(*control));
}

bool LayerBase::isShut(const KsControllBase& control) const
{
    return locks_ && !locks_->empty() && locks_->contains({ control.getControlId(), thingOf(control) });
}

// In each frame, since the rows of a list may change places meanwhile.
void LayerBase::passLocks()
{
    showLocks();
    if (locks_->empty())
        return locking_.stop();
    if (!locking_.running())
        locking_.everyFrame([this](float seconds) {
            locks_->pass(seconds);
            passLocks();
        });
}

bool LayerBase::hear(NotificationMsg* msg)
{
    const auto opening = openWith_.find(msg->id);
    const bool opens = opening != openWith_.end() && isLocked(opening->second.button);
    locks_->hear(*msg);
    if (DB::isLineRestored(*msg)) {
        locks_->onLineRestored();
        showLocks();
    }
    if (DB::outdatesAll(*msg)) {
        askAnew();
        if (const auto& asked = DB::requests().askedInFrame(); !asked.empty()) {
            firstAnew_ = asked.front().number;
            lastAnew_ = asked.back().number;
        }
    }
    const bool before = std::exchange(isForOthers_, wasAskedByOthers(*msg));
    const bool wasUpdate = std::exchange(isUpdate_, msg->cause >= firstAnew_ && msg->cause <= lastAnew_);
    const bool wasFirst = std::exchange(isFirst_, heard_.insert(msg->id).second);
    const bool taken = onReceiveNotifyMsg(msg);
    if (opens && !isForOthers_)
        openLayer(opening->second.layer);
    isForOthers_ = before;
    isUpdate_ = wasUpdate;
    isFirst_ = wasFirst;
    return taken;
}

void LayerBase::noteOpening()
{
    lastBeforeOpening_ = DB::requests().lastBeforeOpening();
}

// By whoever was there before, perhaps an earlier opening of the same layer, or it left the screen since.
bool LayerBase::wasAskedByOthers(const NotificationMsg& msg) const
{
    const engine::RefPtr<BaseScene> scene = scene_.get();
    return (scene && !scene->layerIsShow(name_)) || (msg.cause != 0 && msg.cause <= lastBeforeOpening_);
}

void LayerBase::ask(const std::string& question, engine::Callback<> agreed, unsigned buttons)
{
    // What is agreed to is still what the button does.
    const auto take = [this, tap = tap_, agreed = std::move(agreed)](unsigned button) {
        if (button != BoxOk && button != BoxYes)
            return;
        tap ? act(*tap, agreed) : agreed();
    };
    screens().ShowMessageBox({ .content = question, .buttons = buttons, .answered = { this, take } });
}

} // namespace UI
