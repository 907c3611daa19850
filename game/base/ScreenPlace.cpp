/*
 * Sets the window's design size from its shape and works out how far the area of 640 x 960 lies
 * inside it. initBaseInfo stores the two offsets that the other functions use; before it has run
 * they are 0, and points pass through toWin unchanged.
 */
#include "game/base/ScreenPlace.h"

#include "engine/base/Log.h"
#include "engine/draw/Window.h"
#include "engine/stage/Scenes.h"

#include <algorithm>

namespace Base {

using engine::log;
using engine::LogLevel;

static constexpr engine::Size standardWinSize = { 640, 960 };
static float s_xOffset, s_yOffset;

void initBaseInfo()
{
    const engine::Size frame = engine::window().frameSize();
    const float rx = frame.width / standardWinSize.width;
    const float ry = frame.height / standardWinSize.height;
    // At least 1, and exactly 1 for a window of the shape 2:3. A frame of 1280 x 960 has rx 2 and
    // ry 1, so the scale is 2 and the size asked for 1280 x 1920.
    const float scale = std::max(rx, ry) / std::min(rx, ry);
    log(LogLevel::Information, "x:%f, y:%f, scale:%f", rx, ry, scale);

    engine::window().setDesignSize({ scale * standardWinSize.width, scale * standardWinSize.height });
    const engine::Size design = engine::window().designSize();
    log(LogLevel::Information, "\t designSize:(%.2f, %.2f)", design.width, design.height);

    // Half of the surplus on each side, taken from the size that the window reports back: a design
    // width of 800 gives (640 - 800) / 2 = -80.
    s_xOffset = (standardWinSize.width - design.width) * 0.5f;
    s_yOffset = (standardWinSize.height - design.height) * 0.5f;
    log(LogLevel::Information, "s_xOffset:%f, s_yOffset:%f", s_xOffset, s_yOffset);
}

float getXOffset()
{
    return s_xOffset;
}

float getYOffset()
{
    return s_yOffset;
}

engine::Point getWinSizeOffset()
{
    return { s_xOffset, 0 };
}

engine::Size getStandardWinSize()
{
    return standardWinSize;
}

engine::Rect getGameWinRect()
{
    return { { s_xOffset, -s_yOffset }, standardWinSize };
}

engine::Point getWinMiddle()
{
    return toWin({ standardWinSize.width / 2, standardWinSize.height / 2 });
}

engine::Point toWin(engine::Point design)
{
    // Subtracting a negative offset moves the point inwards: with an x offset of -80, x = 0 lands
    // at 80.
    return design - engine::Point{ s_xOffset, s_yOffset };
}

void setNotificationNode(engine::Node* node)
{
    engine::scenes().setUpperRoot(node);
}

} // namespace Base
