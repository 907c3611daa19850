#pragma once

#include "game/GameLogic/NotificationNode/TouchGuard.h"

namespace UI {

// Base of the tutorial and the guides: darkens the screen but for a hole, which alone takes touches, and
// points at it.
class GuidingLayer : public TouchGuard {
protected:
    using TouchGuard::TouchGuard;

    // A part of the design area, counted from its upper left. The whole of it leaves nothing dark.
    void openHole(const engine::Rect& part);
    void closeHole();
    bool isHole(const engine::Touch& touch) const { return hole_.contains(fromStage(touch.now)); }
    bool isHoleWhole() const;
    // The same place, or the one as far from the other end of the screen if the hole lies there.
    engine::Rect besideHole(engine::Rect box) const;
    // A hand comes to the hole. Null is left out.
    void pointAtHole(KsControllBase* hand);

private:
    engine::Rect hole_;
};

} // namespace UI
