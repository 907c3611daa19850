/*
 * Draws the text in the shared border colour at four diagonal offsets, then once more on top.
 */
#include "game/UIManager/LabelTTFEx.h"

engine::Color LabelTTFEx::s_borderColor{ 0, 0, 0 };

void LabelTTFEx::draw(engine::Painter& painter)
{
    for (const engine::Point way : { engine::Point{ -1, 1 }, { -1, -1 }, { 1, -1 }, { 1, 1 } })
        drawCopy(painter, s_borderColor, way);
    Label::draw(painter);
}
