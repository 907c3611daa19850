#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/ListenerPtr.h"
#include "engine/base/Scheduler.h"

#include <memory>
#include <unordered_map>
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
    // In place of "ended": the window lost the finger, or the listener left the stage.
    virtual void touchCancelled(const Touch&) { }
};

// Who hears of a touch, and in which order:
// - what hangs on the stage's upper root comes before the scene;
// - a lower priority comes first; at equal priority a child comes before its parent, and of two siblings the
//   one drawn on top;
// - while a modal node is visible, nothing that is drawn below it is asked, whatever its priority;
// - what a parent clips away is not asked; hidden listeners are, and decide for themselves;
// - a claimed touch ends there, unless the listener lets it through;
// - a list and the listeners in its content share one touch (see setList);
// - the second tap of a double tap reaches nobody when the first one has closed what took it: it is not meant
//   for what lay below.
class Touches {
public:
    // The node keeps its listener and priority while it is off the stage, where it hears nothing. Listening
    // twice changes the entry. Works at any time, also from inside a listener. A listener that is an object
    // is held weakly.
    void listen(Node& node, TouchListener& listener, int priority, bool swallows = true);
    void setPriority(const Node& node, int priority);
    // It hears no more of its touches.
    void stopListening(const Node& node);
    // The same, but it hears of those that begin from now on.
    void letGo(const Node& node);
    bool listening(const Node& node) const;

    void setModal(const Node& node, bool modal);
    // The listeners inside the node's content are served first, then the node, whatever their priorities,
    // also for moved and ended. What one of them claimed, the node still sees; what anything else claimed
    // before, it does not. Its own claim hides the touch from all others.
    void setList(const Node& node, bool list);

    // Hands a touch over that `from` has claimed or is about to: `to` gets what follows, without a "began";
    // `from` hears no more of it. At its end, `to` hears the end. Does nothing when `to` does not listen on
    // the stage.
    void handOver(const TouchListener& from, const TouchListener& to);
    // Cancels the touches that listeners inside the node have claimed.
    void cancelInside(const Node& node);
    // Those of all listeners.
    void cancelAll();
    // Those of listeners that are off the stage when the frame is drawn, or behind a modal node that came
    // over them. Whoever only changes the place on it keeps the touch.
    void cancelOutOfReach();

    // What the window reports; one id for each finger.
    void began(int id, Point point);
    void moved(int id, Point point);
    void ended(int id, Point point);
    void cancelled(int id);

    // A node that ends.
    void forget(const Node& node);

private:
    struct Entry {
        ListenerPtr<TouchListener> listener;
        int priority = 0;
        bool swallows = true, modal = false, list = false;
    };
    struct Asked {
        const Node* node;
        int priority;
        bool operator<(const Asked& other) const { return priority < other.priority; }
    };
    struct Finger {
        int id;
        Touch touch;
        std::vector<const Node*> claimers = {};
        WeakPtr<const Node> taker = nullptr; // the first of them, also when it has left
        bool isTaken = false;
        const Node* asked = nullptr; // who will have it if the present listener claims it
        bool isClaimedBy(const Node* node) const;
        void leave(const Node* claimer);
    };
    struct LastTap {
        WeakPtr<const Node> taker;
        Point point;
        Timer recent;
        void remember(WeakPtr<const Node> node, Point at);
        bool uncovered(Point at) const;
    };
    using Hear = void (TouchListener::*)(const Touch&);

    std::vector<Asked> order(Point point) const;
    bool collect(const Node& node, Point point, bool visible, std::vector<Asked>& found) const;
    bool isInReach(const Node& claimer) const;
    const Node* upperOf(const Node& claimer, const Node& node, bool visible) const;
    const Entry* entryOf(const Node& node) const;
    std::shared_ptr<Finger> fingerOf(int id) const;
    void ask(Finger& finger);
    void tellAll(Finger& finger, Hear hear);
    void tell(Finger& finger, const Node& claimer, Hear hear);
    void cancel(Finger& finger, const Node& claimer);
    template <class Condition> void cancelWhere(const Condition& holds);
    void finish(int id, Hear hear);

    std::unordered_map<const Node*, Entry> entries_;
    std::vector<std::shared_ptr<Finger>> fingers_;
    LastTap lastTap_;
};

Touches& touches();

} // namespace engine
