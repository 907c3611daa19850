/*
 * Shows an animated sprite and lets a screen play, stop or switch its animation. A change of clip
 * loads a new sprite that replaces the old one and loops at once; the other methods look the
 * current sprite up on each call and do nothing without one.
 */
#include "game/UIManager/KsAnimationControll.h"

#include "game/Kestrin/Game/ControllData.h"
#include "game/Kestrin/Sprite/KSSpriteAnimate.h"
#include "game/UIManager/UIManager.h"

namespace UI {

Kestrin::KSSpriteAnimate* KsAnimationControll::animated() const
{
    // Null both without a picture and when the picture is a sprite of a kind that is not animated.
    return dynamic_cast<Kestrin::KSSpriteAnimate*>(getDefaultSprite());
}

void KsAnimationControll::onSpriteChange()
{
    auto sprite = UIManager::loadAnimateWithSpriteId(
        record<ControllData>().spriteIndex, currentClip(), getSpriteTypeName());
    // When the loading fails, the old picture stays and is not started again.
    if (replaceSprite(sprite))
        sprite->start(true);
}

void KsAnimationControll::startAnimation(engine::Callback<> ended, bool loop, bool hideAtEnd)
{
    Kestrin::KSSpriteAnimate* sprite = animated();
    if (!sprite)
        return;
    // This replaces the caller's callback, so `ended` is not called when the control hides itself.
    if (hideAtEnd)
        ended = { this, [this] { setCtrlIsVisible(false); } };
    sprite->setCallbackHandler([ended](engine::Node*, const std::string&, int) { ended(); });
    // It has played since it was made, also while hidden: what is shown once begins at its first step.
    sprite->start(loop, loop ? 0 : 1);
}

void KsAnimationControll::stopAnimation()
{
    if (Kestrin::KSSpriteAnimate* sprite = animated())
        sprite->stop();
}

bool KsAnimationControll::changeAnimationByIndex(int index, bool loop)
{
    Kestrin::KSSpriteAnimate* sprite = animated();
    if (!sprite || !sprite->getAnimationByIndex(index))
        return false;
    sprite->changeAnimationByIndex(index, loop);
    return true;
}

REGISTER_CONTROL(ControlType::Animation, KsAnimationControll)

} // namespace UI
