#pragma once

#include "game/UIManager/KsControllBase.h"

namespace UI {

// For ever, from full to nothing and back.
void pulseOpacity(engine::Node& node, float out, float in, float rest = 0);
// Invites the player to touch: the control fades in and out for as long as it is shown.
void showPulsing(KsControllBase* control, bool show);
// The same, calmly: what it stands for has to be got first.
void showPulsingSlowly(KsControllBase* control, bool show);
// Tells that something is new there: it blinks twice, again and again.
void showBlinking(KsControllBase* control, bool show);
// Something can be taken there: its sparks play.
void showSparkling(KsAnimationControll* sparks, bool show);
// It comes down on the page like a stamp.
void showStamped(KsControllBase* control);
// Something has just hit it.
void showJolt(KsControllBase* control);
// A value that would rise: it grows and shrinks.
void showSwelling(KsControllBase* control, bool show);

} // namespace UI
