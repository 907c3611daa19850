#pragma once

namespace UI {

// What a screen tells the tutorial and the guides of the features. Nothing happens while none runs.
void showGuides(); // the next step, for the screen that is there now
void showSystemGuide(); // that of a feature alone
void hideGuides();

} // namespace UI
