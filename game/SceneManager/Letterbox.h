#pragma once

namespace engine {
class Node;
}

namespace UI {

// Draws a background over what the window shows beside the design area. The node covers the window.
void addLetterbox(engine::Node& to);

} // namespace UI
