/*
 * Shows the rewards of the new server one by one from a queue copied out of the gain handler. A
 * tap drops the front reward and lets the panel fly away, and the end of the flight shows the
 * next. When none is left, the layer closes, has the handler clear its list and sends
 * NewServerRewardsSeen; this also happens at once if the list was empty from the start.
 */
#include "names/NewServerGain.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/GameLogic/motion/PanelMoves.h"
#include "game/UILayer/Screen.h"

#include <deque>

namespace Ids = NewServerGain;

namespace UI {

constexpr float iconScale = 0.8f;

namespace {

// The gifts of a new server: what came today, and what waits in some days.
class CommonNewGainLayer : public ModelLayerBase {
    void onInstall() override
    {
        setBackColor({ 0, 0, 0 }, 160);
        const auto& rewards = gains_->getRewardShowNext();
        rewards_.assign(rewards.begin(), rewards.end());
        panelPlace_ = getControllById(Ids::Panel)->position();
    }

    void onEnterLayer() override
    {
        ModelLayerBase::onEnterLayer();
        onShowNewServerGain();
    }

    void onShowNewServerGain()
    {
        if (rewards_.empty())
            return onCommonNextGainShowFinish();
        const DB::RewardShowNext& reward = rewards_.front();
        // Only the last reward can be announced as still to come: with diffDay values 0, 0 and 3,
        // the first two appear under Today and the third under Later.
        const bool isToCome = rewards_.size() == 1 && reward.diffDay != 0;
        showCtrlById(Ids::Today, !isToCome);
        showCtrlById(Ids::Later, isToCome);
        setLabelString(Ids::Days, reward.diffDay);
        showThing(*this, { .icon = Ids::Icon, .name = Ids::Name, .count = Ids::Count }, reward, iconScale);
        popIn(*getControllById(Ids::Panel), panelPlace_);
        enableCtrlById(Ids::Next, true);
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id != Ids::Next || rewards_.empty())
            return;
        // Stays off until the next reward is in place, so that a quick second tap can't skip one.
        enableCtrlById(Ids::Next, false);
        rewards_.pop_front();
        flyAway(*getControllById(Ids::Panel), { this, &CommonNewGainLayer::onShowNewServerGain });
    }

    void onCommonNextGainShowFinish()
    {
        destroyMyself();
        // The handler's list goes only after everything was seen, and before the message, so that
        // a receiver finds it already cleared.
        gains_->onClearShowNext();
        notifyMsg(NewServerRewardsSeen);
    }

    DB::ICommonGainHandler* const gains_ = DB::handler<DB::ICommonGainHandler>();
    std::deque<DB::RewardShowNext> rewards_;
    engine::Point panelPlace_;
};

} // namespace

REGISTER_LAYER("NewServerGain", CommonNewGainLayer)

} // namespace UI
