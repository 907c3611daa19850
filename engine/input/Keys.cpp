/*
 * Passes presses of the back and menu keys to the registered listeners, in the order of
 * registration, while their nodes are on the stage.
 */
#include "engine/input/Keys.h"

#include "engine/draw/Node.h"

#include <algorithm>

namespace engine {

void Keys::listen(Node& node, KeyListener& listener)
{
    // A node has one entry at most; registering again moves it to the end.
    stopListening(node);
    entries_.push_back({ &node, &listener });
}

void Keys::stopListening(const Node& node)
{
    // Also clears out entries whose nodes are gone.
    std::erase_if(entries_, [&](const Entry& entry) { return !entry.node || entry.node.get() == &node; });
}

void Keys::back()
{
    tell(&KeyListener::backPressed);
}

void Keys::menu()
{
    tell(&KeyListener::menuPressed);
}

void Keys::tell(void (KeyListener::*pressed)())
{
    // A copy, since listeners may change entries_. Those added now wait for the next press, and
    // those removed are skipped through stays.
    const auto listening = entries_;
    for (const Entry& entry : listening) {
        const RefPtr<Node> node = entry.node.get();
        const bool stays = std::any_of(entries_.begin(), entries_.end(),
            [&](const Entry& other) { return other.node.get() == node.get(); });
        if (!node || !node->isOnStage() || !stays || !entry.listener)
            continue;
        // Keeps the listener alive until its own call returns.
        const RefPtr<Object> listener = entry.listener.hold();
        (entry.listener.get()->*pressed)();
    }
}

Keys& keys()
{
    // Never destroyed, so it can still be used while the program's other static objects are torn
    // down.
    static auto* const instance = new Keys;
    return *instance;
}

} // namespace engine
