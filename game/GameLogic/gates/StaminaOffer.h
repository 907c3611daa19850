#pragma once

namespace UI {

// Whether the player has the stamina for something. If not, he is offered more, or told why he gets none.
bool hasStaminaFor(unsigned cost);
void onBuyStrengthBtnClicked();

} // namespace UI
