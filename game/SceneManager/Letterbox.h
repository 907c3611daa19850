#pragma once

namespace UI {

class BaseScene;

// Draws a background over what the window shows beside the design area.
void addLetterbox(BaseScene& scene);

} // namespace UI
