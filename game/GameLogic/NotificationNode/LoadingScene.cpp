/*
 * Shows a black backdrop, a wheel and a text with one to three running dots. Once onInstall has
 * started the timer and the wheel, the layer needs no further calls: it listens to the
 * notifications and hides itself when one of them makes the wait pointless.
 */
#include "names/LoadingScene.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/GameLogic/NotificationNode/LeavesGame.h"
#include "game/GameLogic/messages/Covers.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UILayer/ModelLayerBase.h"
#include "game/UIManager/KsAnimationControll.h"
#include "game/base/Screens.h"
#include "names/texts/Fight.h"
#include "names/texts/Loading.h"

namespace UI {

constexpr int opaque = 255, mostDots = 3, dotRepeats = 100, waitsOn = 1;
constexpr float dotSeconds = 0.2f, firstDot = 0.05f;

namespace {

// Covers everything while a scene or a fight is prepared.
class LoadingSceneLayer : public ModelLayerBase {
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        setBackColor({ 0, 0, 0 }, opaque);
        setLabelString(LoadingScene::Text, DB::text(Texts::Loading));
        // The first dot comes after 0.05 seconds and the others every 0.2, so 100 repeats keep the
        // text moving for about 20 seconds.
        dotting_.start(dotSeconds, { this, &LoadingSceneLayer::onUpdateLoadingLabel }, dotRepeats, firstDot);
        if (KsAnimationControll* wheel = getAnimationById(LoadingScene::Wait))
            wheel->startAnimation({ this, [wheel] { wheel->setAnimationClip(waitsOn); } });
    }

    // What was being prepared will not come.
    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        const bool isLate = msg->id == DB::FightRequestTimedOut;
        // A 0 here means that the player is told of a refusal; with another value the layer closes
        // without a word.
        if (isLate && engine::intOf(msg->obj1.get()) == 0)
            screens().showMovingText(DB::text(Texts::FightRefused));
        if (isLate || leavesGame(*msg) || losesLine(*msg) || msg->id == DB::AnswerRefused
            || opensOtherPage(*msg))
            hideLayer();
        return false;
    }

    void onUpdateLoadingLabel(float)
    {
        // Runs 1, 2, 3 and then 1 again, since 3 % 3 + 1 is 1; the 0 of the beginning is not seen
        // again.
        dots_ = dots_ % mostDots + 1;
        setLabelString(LoadingScene::Text, DB::text(Texts::Loading) + std::string(dots_, '.'));
    }

    unsigned dots_ = 0;
    engine::Timer dotting_{ *this };
};

} // namespace

REGISTER_LAYER("LoadingScene", LoadingSceneLayer)

} // namespace UI
