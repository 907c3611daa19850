#pragma once

#include "engine/base/Geometry.h"

#include <string>

namespace UI {

class KsControllBase;
class KsLabelControll;

// Where a point of the tables, counted from the upper left of the design area, lies in a layer.
engine::Point fromDesign(engine::Point point);
// Lets a control of a layer come in from the right, until its upper left corner lies on such a point. Null is
// left out.
void slideIn(KsControllBase* control, engine::Point corner);
// The same for a text in its own box.
void slideIn(KsLabelControll* label, const std::string& text, const engine::Rect& box);

} // namespace UI
