/*
 * Writes a button's price, caption and marker: a cost of 50 reads -50, and 0 empties the price
 * label.
 */
#include "game/GameLogic/icons/CustomButton.h"

namespace CustomButton {

void LoadCustomButton(const stButtonData& data, const stButtonCtrlSet& ids, const UI::ControlAccess& place)
{
    place.setLabelString(ids.cost, data.cost ? "-" + std::to_string(data.cost) : std::string());
    place.setLabelString(ids.text, data.text);
    place.showCtrlById(ids.marker, data.cost != 0);
}

} // namespace CustomButton
