#pragma once

#include "game/DBManager/common/RequestBook.h"
#include "game/UILayer/ListContent.h"
#include "game/base/NotificationManager.h"

#include <optional>
#include <string>
#include <vector>

namespace UI {

// The buttons of a layer that wait for an answer. They belong to what was asked and not to the page: whoever
// leaves it and comes back finds them locked until the page knows what came of it.
class ButtonLocks {
public:
    // Those of the layer, which opens anew and asks how things stand.
    static ButtonLocks& ofOpening(const std::string& layer);
    // The page asks anew, since an answer may be lost.
    void onLineRestored();

    // For what was asked in this frame, until one of the messages; without any, until a double click is over.
    void add(const ControlIds& buttons, std::initializer_list<int> messages);
    // What a player touches: a button, and in a list that of one row, known by what the row shows.
    struct Tap {
        ControlId button;
        unsigned thing;
    };
    // For what was asked after the request, but for mere questions and what another lock waits for.
    void add(const Tap& tap, unsigned lastBefore);
    // Whether the button is shut, and whether it still waits for an answer that will come.
    bool contains(const Tap& tap) const;
    bool isWaiting(ControlId id) const;
    bool empty() const { return locks_.empty(); }
    // What may end some of them. They do so in `pass`, and no sooner than a second click may come.
    void hear(const NotificationMsg& msg);
    void pass(float seconds);

private:
    // Where the answer takes less than a double click, the second one would pay again.
    static constexpr float doubleClickSeconds = 0.5f;
    struct Lock {
        ControlIds buttons;
        std::optional<unsigned> thing = {}; // none: the buttons of all rows
        std::vector<int> messages = {}; // none: the answers to the requests end it
        bool isOver = false, isAnswered = false;
        float shortest = doubleClickSeconds; // that are left
        std::vector<unsigned> requests = {}; // by their numbers
        DB::Request::Kind kind = DB::Request::Question;
        void await(const DB::Request& request);
        bool waitsFor(unsigned request) const;
        bool isAwaited() const;
        bool isLost() const;
        bool endsWith(const NotificationMsg& msg) const;
    };
    void awaitPage();
    void waitForPage(Lock& lock);

    std::vector<Lock> locks_;
    float opensFor_ = 0; // seconds that are left in which the page asks how things stand
    unsigned lastRequest_ = 0; // before this frame
};

} // namespace UI
