#pragma once

#include "game/UIManager/ControlAccess.h"

// The texts of a button that tells its price.
namespace CustomButton {

struct stButtonData {
    unsigned cost = 0;
    std::string text = {};
};
struct stButtonCtrlSet {
    UI::ControlId cost = 0, text = 0, marker = 0; // the marker shows only with a price
};
void LoadCustomButton(const stButtonData& data, const stButtonCtrlSet& ids, const UI::ControlAccess& place);

} // namespace CustomButton
