#include "game/GameLogic/LoginScene/CoverWindow.h"

#include "engine/draw/Window.h"
#include "game/UIManager/KsControllBase.h"

#include <algorithm>

void UI::coverWindow(KsControllBase& picture)
{
    const engine::Size design = engine::window().designSize();
    const engine::Rect shown = engine::window().visiblePart();
    picture.setScale(std::max(design.width / shown.width, design.height / shown.height));
}
