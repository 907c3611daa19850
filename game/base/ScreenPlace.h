#pragma once

#include "engine/base/Geometry.h"

namespace engine {
class Node;
}

// Where the design area of 640 x 960 lies in the window.
namespace Base {

// Widens the design size to the window's shape, so that its sides are cut and never stretched.
void initBaseInfo();
// What is cut on the left and at the bottom: 0 or negative.
float getXOffset();
float getYOffset();
engine::Point getWinSizeOffset(); // (x offset, 0)
engine::Size getStandardWinSize();
engine::Rect getGameWinRect();
engine::Point getWinMiddle();
// Where a point of the design area, counted from its lower left corner, lies in a layer.
engine::Point toWin(engine::Point design);

// The node that is drawn above every scene.
void setNotificationNode(engine::Node* node);

} // namespace Base
