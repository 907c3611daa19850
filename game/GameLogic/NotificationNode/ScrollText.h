#pragma once

#include "game/UILayer/LayerBase.h"

namespace UI {

// News that run through a window, one after the other.
class ScrollText : public LayerBase {
public:
    // In the place of what runs.
    void showScrollText(const std::string& text, engine::Color color);
    void appendScrollText(const std::string& text, engine::Color color);
};

} // namespace UI
