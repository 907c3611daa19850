/*
 * Takes the larger of the width and height ratios, but at least 1, so the picture keeps its
 * proportions.
 */
#include "game/GameLogic/LoginScene/CoverWindow.h"

#include "engine/draw/Window.h"
#include "game/UIManager/KsControllBase.h"

#include <algorithm>

void UI::coverWindow(KsControllBase& picture)
{
    const engine::Rect shown = engine::window().visiblePart();
    picture.setScale(std::max(
        { 1.f, shown.width / picture.getControlWidth(), shown.height / picture.getControlHeight() }));
}
