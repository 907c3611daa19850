#pragma once

#include "game/UILayer/LayerBase.h"

namespace UI {

// Short reminders that come and go one after the other.
class RemindLayer : public LayerBase {
public:
    // Kinds 1 to 3. False when nothing is shown.
    bool addRemindText(int kind, const std::string& text);
};

} // namespace UI
