#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/RefPtr.h"

#include <memory>
#include <vector>

namespace engine {

class Node;

// A finger, or the mouse with its button down. Points of the stage.
struct Touch {
    Point start, previous, now;
};

class TouchListener {
public:
    virtual ~TouchListener() = default;
    // True claims the touch: only who claimed it hears how it goes on.
    virtual bool touchBegan(const Touch&) = 0;
    virtual void touchMoved(const Touch&) { }
    virtual void touchEnded(const Touch&) { }
    virtual void touchCancelled(const Touch& touch) { touchEnded(touch); }
};

// Who hears of a touch, and in which order:
// - what hangs on the stage's upper root comes before the scene;
// - a lower priority comes first; at equal priority a child comes before its parent, and of two siblings the
//   one drawn on top;
// - while a modal node is visible, nothing that is drawn below it is asked, whatever its priority;
// - what a parent clips away is not asked; hidden listeners are, and decide for themselves;
// - a claimed touch ends there, unless the listener lets it through;
// - a list and the listeners in its content share one touch (see setList).
class Touches {
public:
    // The node keeps its listener and priority while it is off the stage; entering puts it in again.
    // Listening twice changes the entry. Works at any time, also from inside a listener.
    void listen(Node& node, TouchListener& listener, int priority, bool swallows = true);
    void setPriority(Node& node, int priority);
    void stopListening(Node& node);
    bool listening(const Node& node) const;

    void setModal(Node& node, bool modal);
    // The listeners inside the node's content are served first, then the node, whatever their priorities,
    // also for moved and ended. What one of them claimed, the node still sees; what anything else claimed
    // before, it does not. Its own claim hides the touch from all others.
    void setList(Node& node, bool list);

    // Hands a claimed touch over: `to` gets what follows, without a "began"; `from` hears no more of it. Does
    // nothing when `to` does not listen or `from` has claimed no touch.
    void handOver(const TouchListener& from, TouchListener& to);

    // What the window reports; one id for each finger.
    void began(int id, Point point);
    void moved(int id, Point point);
    void ended(int id, Point point);
    void cancelled(int id);

    // The stage tells when nodes come, go and end.
    void entered(Node& node);
    void left(Node& node);
    void forget(const Node& node);

private:
    struct Entry;
    struct Running;
    std::vector<std::shared_ptr<Entry>> entries_;
    std::vector<std::shared_ptr<Running>> running_;
};

Touches& touches();

// The back and the menu key go to every listener on the stage.
class KeyListener {
public:
    virtual ~KeyListener() = default;
    virtual void backPressed() { }
    virtual void menuPressed() { }
};

class Keys {
public:
    void listen(Node& node, KeyListener& listener);
    void stopListening(const Node& node);
    void back();
    void menu();

private:
    struct Entry;
    std::vector<std::shared_ptr<Entry>> entries_;
};

Keys& keys();

} // namespace engine
