#pragma once

#include "game/UILayer/ListContent.h"
#include "game/base/NotificationManager.h"

#include <string>
#include <vector>

namespace UI {

// The buttons of a layer that wait for an answer. They belong to what was asked and not to the page: whoever
// leaves it and comes back before the answer finds them still locked.
class ButtonLocks {
public:
    // Those of the layer, which opens anew: what it waited for before ends with the answer itself.
    static ButtonLocks& ofOpening(const std::string& layer);

    // For what was asked in this frame; false when that was nothing.
    bool add(const ControlIds& buttons, std::initializer_list<int> messages);
    // Whether the button is shut, and whether it still waits.
    bool contains(ControlId id) const;
    bool isWaiting(ControlId id) const;
    bool empty() const { return locks_.empty(); }
    // What may end some of them. They do so in `pass`, and no sooner than a second click may come.
    void hear(const NotificationMsg& msg);
    // True when some have ended.
    bool pass(float seconds);

private:
    struct Lock {
        ControlIds buttons;
        std::vector<int> messages; // none: the answers to the routes end it
        std::vector<std::string> routes;
        float shortest; // seconds that are left
        bool isOver;
        bool endsWith(const NotificationMsg& msg) const;
        bool isAwaited() const;
    };
    std::vector<Lock> locks_;
};

} // namespace UI
