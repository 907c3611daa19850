/*
 * Plays a short scripted clash over a darkened screen: two pictures get the same card icon, one
 * flies at the other, an animation plays and the layer removes itself. The scene is a single
 * action sequence on the attacker's control, and its calls lead back into this class.
 */
#include "names/EscortIntercept.h"
#include "engine/actions/Action.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// Somebody rushes at the player's escort; then the fight goes on.
class EscortInterceptLayer : public ModelLayerBase {
    void onInstall() override
    {
        static constexpr unsigned escortChief = 1410001;
        ModelLayerBase::onInstall();
        setBackColor({ 0, 0, 0 }, 200);
        const DB::CardInfoBase chief(escortChief, 4, 5);
        for (const auto id : { EscortIntercept::Attacker, EscortIntercept::Target })
            CardIcon::loadIcon(chief, getImageById(id), true, 1);
        onInterceptFightStart();
    }

    void onInterceptFightStart()
    {
        KsControllBase* attacker = getControllById(EscortIntercept::Attacker);
        const engine::Point target = getControllById(EscortIntercept::Target)->position();
        attacker->setVisible(false);
        attacker->setZ(100);
        // Turn and flight run side by side for 0.3 seconds while the attacker is still hidden. It
        // is shown only afterwards, already turned to 180 degrees and standing 80 units off the
        // target on both axes. The last two turns, 60 and -60 degrees, cancel each other.
        attacker->run(engine::sequence({ engine::together({ engine::rotateTo(0.3f, 180),
                                             engine::moveTo(0.3f, target + engine::Point{ 80, 80 }) }),
            engine::show(), engine::call(this, &EscortInterceptLayer::onPlaySkillAnimation),
            engine::bounceOut(engine::rotateBy(0.2f, 60)), engine::bounceOut(engine::rotateBy(0.2f, -60)),
            engine::call(this, &EscortInterceptLayer::onInterceptFightEnd) }));
    }

    void onPlaySkillAnimation()
    {
        KsAnimationControll* clash = getAnimationById(EscortIntercept::Clash);
        clash->setVisible(true);
        clash->startAnimation({}, false, true);
    }

    void onInterceptFightEnd()
    {
        destroyMyself();
        notifyMsg(InterceptReminded, this);
    }
};

} // namespace

REGISTER_LAYER("EscortIntercept", EscortInterceptLayer)

} // namespace UI
