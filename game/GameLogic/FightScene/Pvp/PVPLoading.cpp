/*
 * Shows both fighters before a duel and covers the opening of the fight page. On install the
 * halves slide in, the page is asked for after half a second, and a timer looks once a second for
 * sg_PvpLoadingTag, which nothing here sets to true. Once it is seen, the backdrop lightens, the
 * halves slide out and the screen has itself destroyed. Delays and speeds come from one row of a
 * table.
 */
#include "names/PVPLoading.h"
#include "engine/actions/Action.h"
#include "engine/draw/Window.h"
#include "game/GameLogic/FightScene/FighterPanel.h"
#include "game/GameLogic/gates/Duels.h"
#include "game/GameLogic/messages/Covers.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UILayer/Screen.h"
#include "names/tables/ParaDataBase.h"

#include <algorithm>

namespace UI {

constexpr engine::Color black{ 0, 0, 0 };
constexpr float width = 640, overshoot = 75;

namespace {

// The player and his opponent, side by side. It opens their fight behind itself, and leaves once that is
// there.
class PvpLoadingLayer : public ModelLayerBase {
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        // Cleared before the page is opened, since a true left from an earlier fight would send
        // the screen away at the first look.
        sg_PvpLoadingTag = false;
        setBackColor(black, 255);
        showFighter(ownFighter(),
            { .card = PVPLoading::Card,
                .rank = PVPLoading::Rank,
                .name = PVPLoading::Name,
                .power = PVPLoading::Power },
            *this, 1);
        showFighter(otherFighter(lastDuel().opponent),
            { .card = PVPLoading::OtherCard,
                .rank = PVPLoading::OtherRank,
                .name = PVPLoading::OtherName,
                .power = PVPLoading::OtherPower },
            *this, 1);
        slideIn(PVPLoading::Left, 1);
        slideIn(PVPLoading::Right, -1);
        delayToCallFun(times_.versusDelay() / 10.f, { this, &PvpLoadingLayer::showAnimation });
        constexpr float pause = 0.5f;
        delayToCallFun(pause, [] { showUI(PagePVE); });
        waiting_.start(1, { this, [this](float) { showPVE(); } });
    }

    void onUnInstall() override
    {
        ModelLayerBase::onUnInstall();
        notifyMsg(VersusScreenGone);
    }

    // From beside the window, a little too far, and back.
    void slideIn(ControlId id, float direction)
    {
        KsControllBase* side = getControllById(id);
        const float speed = std::max<float>(1, times_.slideInSpeed());
        const auto slide = [&](float seconds, float way) {
            return engine::moveBy(seconds, { direction * way, 0 });
        };
        // The way is as long as the window but its time is reckoned from 640, so at a speed of
        // 1280 it takes half a second on any window. The extra 75 out and back cancel each other,
        // and the side ends exactly where the layout put it.
        side->setPosition(side->position() - engine::Point{ direction * windowWidth(), 0 });
        side->run(engine::sequence({ slide(width / speed, windowWidth()), slide(overshoot / speed, overshoot),
            slide(overshoot / speed, -overshoot) }));
    }

    static float windowWidth() { return engine::window().visiblePart().width; }

    void showAnimation()
    {
        KsAnimationControll* versus = getAnimationById(PVPLoading::Versus);
        versus->setVisible(true);
        versus->setScale(0);
        versus->run(engine::backOut(engine::scaleTo(0.3f, 1)));
        versus->startAnimation({}, true);
    }

    // The backdrop lightens step by step, then both halves leave.
    void showPVE()
    {
        const int steps = std::min<int>(times_.steps(), ParaDataBase::alphaCount);
        if (!sg_PvpLoadingTag || steps == 0)
            return;
        // Both are undone before anything is scheduled, so that the next tick of the timer cannot
        // start the leaving a second time.
        sg_PvpLoadingTag = false;
        waiting_.stop();
        const float delay = times_.leaveDelay() / 10.f;
        // With a leave delay of 20, which is 2 seconds, and four steps, the backdrop changes after
        // 0.5, 1, 1.5 and 2 seconds, and the halves begin to move at 2.
        for (int step = 0; step < steps; ++step)
            delayToCallFun(delay * static_cast<float>(step + 1) / static_cast<float>(steps),
                { this, [this, step] { setBackColor(black, times_.alpha(step)); } });
        const float seconds = width / std::max<float>(1, times_.slideOutSpeed());
        const auto leave = [&](ControlId id, float way) {
            getControllById(id)->run(
                engine::sequence({ engine::delay(delay), engine::moveBy(seconds, { way, 0 }) }));
        };
        leave(PVPLoading::Left, -windowWidth());
        leave(PVPLoading::Right, windowWidth());
        delayToCallFun(delay, { this, [this] { showCtrlById(PVPLoading::Versus, false); } });
        delayToCallFun(delay + seconds, [] { screens().destroyPvpLoading(); });
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (opensOtherPage(*msg))
            hideLayer();
        return false;
    }

    const ParaDataBase times_ = ParaDataBase::find(1);
    engine::Timer waiting_{ *this };
};

} // namespace

REGISTER_LAYER("PVPLoading", PvpLoadingLayer)

} // namespace UI
