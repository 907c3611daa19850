#pragma once

#include "game/UIManager/KsControllBase.h"

namespace Kestrin {
class KSSpriteAnimate;
}

namespace UI {

// An animated sprite, which plays from the start.
class KsAnimationControll : public KsControllBase {
public:
    // Once or for ever. At its end it calls back, or hides the control.
    void startAnimation(engine::Callback<> ended = {}, bool loop = false, bool hideAtEnd = false);
    void stopAnimation();
    // False when there is no such animation.
    bool changeAnimationByIndex(int index, bool loop);

protected:
    void onSpriteChange() override;
    void onUnInstall() override { stopAnimation(); }

private:
    Kestrin::KSSpriteAnimate* animated() const;
};

} // namespace UI
