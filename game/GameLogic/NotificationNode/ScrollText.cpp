/*
 * Feeds news to one scrolling line control: showing a text stops what runs and then appends, while
 * appending only hands the text on. Without that control both do nothing.
 */
#include "game/GameLogic/NotificationNode/ScrollText.h"

#include "game/UILayer/LayerFactory.h"
#include "game/UIManager/KsScrollText.h"
#include "names/ScrollText.h"

namespace UI {

void ScrollText::showScrollText(const std::string& text, engine::Color color)
{
    if (KsScrollText* line = getScrollTextById(::ScrollText::Line))
        line->stopScroll();
    appendScrollText(text, color);
}

void ScrollText::appendScrollText(const std::string& text, engine::Color color)
{
    if (KsScrollText* line = getScrollTextById(::ScrollText::Line))
        line->continueScroll(text, color);
}

REGISTER_LAYER("ScrollText", ScrollText)

} // namespace UI
