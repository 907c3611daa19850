/*
 * Routes fingers to the nodes that listen. began() makes a Finger, order() lists the listening
 * nodes under it from both roots, and ask() offers them the touch in that order; whoever claims it
 * lands in the finger's claimers. moved(), ended() and cancelled() then look the finger up by id
 * and reach the claimers through tell(). Listeners may change entries, claims and the stage while
 * they are being called, so the loops work on copies or look things up anew after a call. A
 * claimer needs its entry in entries_, because tell() reads the listener from there.
 */
#include "engine/input/Touches.h"

#include "engine/draw/Node.h"
#include "engine/stage/Scenes.h"

#include <algorithm>
#include <cmath>

namespace engine {

// Looks at the ancestors only, so a node is not inside itself.
static bool isInside(const Node& node, const Node& outer)
{
    for (const Node* above = node.parent(); above; above = above->parent())
        if (above == &outer)
            return true;
    return false;
}

void Touches::listen(Node& node, TouchListener& listener, int priority, bool swallows)
{
    // An entry that exists is kept, so the modal and list flags survive listening again.
    Entry& entry = entries_[&node];
    entry.listener = &listener;
    entry.priority = priority;
    entry.swallows = swallows;
}

void Touches::setPriority(const Node& node, int priority)
{
    const auto found = entries_.find(&node);
    if (found != entries_.end())
        found->second.priority = priority;
}

void Touches::stopListening(const Node& node)
{
    const auto found = entries_.find(&node);
    // The entry stays without its listener, because a modal node hides what lies below it even
    // when it does not listen.
    if (found != entries_.end())
        found->second.listener = nullptr;
    letGo(node);
}

// Drops the claims silently: the listener hears neither an end nor a cancel.
void Touches::letGo(const Node& node)
{
    for (const auto& finger : fingers_)
        finger->leave(&node);
}

bool Touches::listening(const Node& node) const
{
    const Entry* entry = entryOf(node);
    return entry && entry->listener;
}

// Creates the entry if there is none, so a node can be modal without ever listening; ask() skips
// it for want of a listener.
void Touches::setModal(const Node& node, bool modal)
{
    entries_[&node].modal = modal;
}

void Touches::setList(const Node& node, bool list)
{
    entries_[&node].list = list;
}

const Touches::Entry* Touches::entryOf(const Node& node) const
{
    const auto found = entries_.find(&node);
    return found == entries_.end() ? nullptr : &found->second;
}

void Touches::forget(const Node& node)
{
    // The claims go together with the entry, or tell() would look for an entry that no longer
    // exists.
    if (entries_.erase(&node) > 0)
        letGo(node);
}

void Touches::handOver(const TouchListener& from, const TouchListener& to)
{
    const auto heir = std::find_if(entries_.begin(), entries_.end(), [&](const auto& listening) {
        return listening.second.listener.get() == &to && listening.first->isOnStage();
    });
    if (heir == entries_.end())
        return;
    const auto gives = [&](const Node* node) {
        const Entry* entry = node ? entryOf(*node) : nullptr;
        return entry && entry->listener.get() == &from;
    };
    for (const auto& finger : fingers_) {
        // The touch is still being offered: ask() reads this field after touchBegan() returns and
        // books the claim for the heir.
        if (gives(finger->asked))
            finger->asked = heir->first;
        auto& claimers = finger->claimers;
        const auto giver = std::find_if(claimers.begin(), claimers.end(), gives);
        if (giver == claimers.end())
            continue;
        // An heir that already has a claim of its own must not stand in the list twice.
        if (finger->isClaimedBy(heir->first))
            claimers.erase(giver);
        else
            *giver = heir->first;
    }
}

template <class Condition> void Touches::cancelWhere(const Condition& holds)
{
    // Hearing of a cancel can change the fingers and their claimers, so both loops run over
    // copies. The claim is checked again before the node is touched, since it may have been
    // dropped meanwhile.
    const auto fingers = fingers_;
    for (const auto& finger : fingers) {
        const auto claimers = finger->claimers;
        for (const Node* claimer : claimers)
            if (finger->isClaimedBy(claimer) && holds(*claimer))
                cancel(*finger, *claimer);
    }
}

void Touches::cancelInside(const Node& node)
{
    cancelWhere([&](const Node& claimer) { return isInside(claimer, node); });
}

void Touches::cancelAll()
{
    // Without the timer running, the next tap counts as a new one and is not held back by
    // uncovered().
    lastTap_.recent.stop();
    cancelWhere([](const Node&) { return true; });
    // The fingers stay known until they end, but with this cleared ended() does not remember them
    // as a tap.
    for (const auto& finger : fingers_)
        finger->isTaken = false;
}

void Touches::cancelOutOfReach()
{
    cancelWhere([this](const Node& claimer) { return !isInReach(claimer); });
}

bool Touches::isInReach(const Node& claimer) const
{
    // The upper root is searched first because it is drawn over the scene. The first root that
    // holds the claimer or a visible modal node decides.
    for (const Node* root : { scenes().upperRoot(), scenes().running() })
        if (const Node* upper = root ? upperOf(claimer, *root, true) : nullptr)
            return upper == &claimer;
    return claimer.isOnStage();
}

// From the top of the picture down: the claimer itself, or a modal node that hides it.
const Node* Touches::upperOf(const Node& claimer, const Node& node, bool visible) const
{
    // Walks as collect() does, children before their parent and the topmost first. So a claimer
    // inside a modal node is found before that node and stays in reach. Visibility counts for the
    // modal node, not for the claimer.
    visible = visible && node.visible();
    for (auto child = node.children().rbegin(); child != node.children().rend(); ++child)
        if (const Node* upper = upperOf(claimer, **child, visible))
            return upper;
    const Entry* entry = entryOf(node);
    return &node == &claimer || (visible && entry && entry->modal) ? &node : nullptr;
}

void Touches::cancel(Finger& finger, const Node& claimer)
{
    // The claim goes first, so that a cancel started from inside touchCancelled() does not reach
    // the same claimer again.
    finger.leave(&claimer);
    tell(finger, claimer, &TouchListener::touchCancelled);
}

void Touches::began(int id, Point point)
{
    // An id that is still in use belongs to a finger whose end was not reported; its claimers hear
    // a cancel before the new one starts.
    cancelled(id);
    if (lastTap_.uncovered(point))
        return;
    const auto finger = std::make_shared<Finger>(Finger{ id, { point, point, point } });
    fingers_.push_back(finger);
    ask(*finger);
}

void Touches::moved(int id, Point point)
{
    // Holding the shared pointer keeps the finger alive even if a listener brings about its end
    // during the call.
    const auto finger = fingerOf(id);
    if (!finger || finger->touch.now == point)
        return;
    finger->touch.previous = std::exchange(finger->touch.now, point);
    tellAll(*finger, &TouchListener::touchMoved);
}

void Touches::ended(int id, Point point)
{
    cancelOutOfReach(); // another finger may have opened something in this frame
    if (const auto finger = fingerOf(id)) {
        // Before anyone is told, since touchEnded() may close the very node that the next tap is
        // checked against.
        finger->touch.previous = std::exchange(finger->touch.now, point);
        if (finger->isTaken)
            lastTap_.remember(finger->claimers.empty() ? finger->taker : finger->claimers.front(), point);
    }
    finish(id, &TouchListener::touchEnded);
}

void Touches::cancelled(int id)
{
    finish(id, &TouchListener::touchCancelled);
}

void Touches::finish(int id, Hear hear)
{
    const auto finger = fingerOf(id);
    if (!finger)
        return;
    // Whoever takes it over meanwhile hears the end, too.
    std::vector<const Node*> told;
    const auto isNext = [&](const Node* node) { return std::ranges::find(told, node) == told.end(); };
    auto& claimers = finger->claimers;
    // Searches from the front after each call, because the listener may have changed the claimers.
    // If A hands over to B while it hears the end, the list turns from A to B, B is not among the
    // told yet and hears it next; then nobody is left.
    for (auto next = claimers.begin(); (next = std::ranges::find_if(claimers, isNext)) != claimers.end();) {
        told.push_back(*next);
        tell(*finger, **next, hear);
    }
    std::erase(fingers_, finger);
}

bool Touches::Finger::isClaimedBy(const Node* node) const
{
    return std::find(claimers.begin(), claimers.end(), node) != claimers.end();
}

void Touches::Finger::leave(const Node* claimer)
{
    std::erase(claimers, claimer);
}

std::shared_ptr<Touches::Finger> Touches::fingerOf(int id) const
{
    const auto found =
        std::find_if(fingers_.begin(), fingers_.end(), [id](const auto& finger) { return finger->id == id; });
    return found == fingers_.end() ? nullptr : *found;
}

// Any listener may take others, or itself, off the stage.
void Touches::tellAll(Finger& finger, Hear hear)
{
    // Who takes the touch over during this round is not in the copy and hears from the next event
    // on.
    const auto claimers = finger.claimers;
    for (const Node* claimer : claimers)
        if (finger.isClaimedBy(claimer))
            tell(finger, *claimer, hear);
}

void Touches::tell(Finger& finger, const Node& claimer, Hear hear)
{
    if (!claimer.isOnStage()) {
        finger.leave(&claimer);
        // Off the stage it hears a cancel instead of what was to be told, and nothing after that.
        hear = &TouchListener::touchCancelled;
    }
    const Touch touch = finger.touch;
    const RefPtr<const Node> node(&claimer);
    // Node and listener are held for the length of the call, as the listener may remove its own
    // node or entry.
    const auto listener = entryOf(claimer)->listener;
    const RefPtr<Object> alive = listener.hold();
    if (listener)
        (listener.get()->*hear)(touch);
}

void Touches::ask(Finger& finger)
{
    const Touch touch = finger.touch;
    RefPtr<const Node> taker;
    for (const Asked& asked : order(touch.now)) {
        // Looked up by address for each node, since an earlier listener may have changed or
        // forgotten it. Without an entry it is skipped before the node itself is used.
        const Entry* entry = entryOf(*asked.node);
        if (!entry || !entry->listener || !asked.node->isOnStage())
            continue;
        // After a swallowed claim only lists around the taker are still asked. With a button in
        // list A inside list B, the button's claim leaves A and then B in the running, but not a
        // button beside them.
        if (taker && !(entry->list && isInside(*taker, *asked.node)))
            continue;

        const RefPtr<const Node> node(asked.node);
        const auto listener = entry->listener;
        const RefPtr<Object> alive = listener.hold();
        // Read before the call, which may remove the entry.
        const bool swallows = entry->swallows;
        finger.asked = asked.node;
        const bool claims = listener.get()->touchBegan(touch);
        // Differs from the asked node when the listener has called handOver() in touchBegan().
        const Node* const claimer = std::exchange(finger.asked, nullptr);
        if (!claims)
            continue;
        if (!std::exchange(finger.isTaken, true))
            finger.taker = claimer;
        // The listener may have stopped listening during its own touchBegan(), or the heir may
        // have claimed before.
        if (listening(*claimer) && !finger.isClaimedBy(claimer))
            finger.claimers.push_back(claimer);
        if (swallows)
            taker = node;
    }
}

std::vector<Touches::Asked> Touches::order(Point point) const
{
    std::vector<Asked> all;
    for (const Node* root : { scenes().upperRoot(), scenes().running() }) {
        std::vector<Asked> found;
        const bool open = !root || collect(*root, point, true, found);
        // Sorted for each root by itself, so priorities do not mix the scene with what hangs above
        // it. Stable, so equal priorities keep the order of drawing from the top down.
        std::stable_sort(found.begin(), found.end());
        all.insert(all.end(), found.begin(), found.end());
        if (!open)
            break;
    }
    return all;
}

// From the top of the picture down; false when a modal node hides what lies below.
bool Touches::collect(const Node& node, Point point, bool visible, std::vector<Asked>& found) const
{
    visible = visible && node.visible();
    // From here on, found holds what this node's content adds.
    const auto first = static_cast<std::ptrdiff_t>(found.size());
    // In what has no size yet, everything would lie under every finger.
    const bool isFlat = node.scaleX() == 0 || node.scaleY() == 0;
    if (!isFlat && (!node.clips() || Rect({}, node.size()).contains(node.fromStage(point))))
        for (auto child = node.children().rbegin(); child != node.children().rend(); ++child)
            if (!collect(**child, point, visible, found))
                return false;

    const Entry* entry = entryOf(node);
    if (!entry)
        return true;
    if (entry->listener) {
        if (entry->list) {
            // None of its content comes after the list; among themselves they keep their order.
            std::stable_sort(found.begin() + first, found.end());
            for (auto inside = found.begin() + first; inside != found.end(); ++inside)
                inside->priority = std::min(inside->priority, entry->priority);
        }
        found.push_back({ &node, entry->priority });
    }
    return !(entry->modal && visible);
}

void Touches::LastTap::remember(WeakPtr<const Node> node, Point at)
{
    taker = std::move(node);
    point = at;
    // The callback is empty: what counts is whether the timer is still running.
    recent.once(0.3f, [](float) {});
}

bool Touches::LastTap::uncovered(Point at) const
{
    constexpr float sameFinger = 20;
    const Point way = at - point;
    // The distance must be below 20: a second tap 12 across and 16 up is exactly 20 away and goes
    // through. A taker that no longer exists counts as closed.
    return recent.running() && std::hypot(way.x, way.y) < sameFinger && !(taker && taker->visibleOnStage());
}

Touches& touches()
{
    // Outlives every node.
    static auto* const instance = new Touches;
    return *instance;
}

} // namespace engine
