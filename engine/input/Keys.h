#pragma once

#include "engine/base/ListenerPtr.h"

#include <vector>

namespace engine {

class Node;

class KeyListener {
public:
    virtual ~KeyListener() = default;
    virtual void backPressed() { }
    virtual void menuPressed() { }
};

// The back and the menu key go to every listener whose node is on the stage.
class Keys {
public:
    void listen(Node& node, KeyListener& listener);
    void stopListening(const Node& node);
    void back();
    void menu();

private:
    struct Entry {
        WeakPtr<Node> node;
        ListenerPtr<KeyListener> listener;
    };
    void tell(void (KeyListener::*pressed)());

    std::vector<Entry> entries_;
};

Keys& keys();

} // namespace engine
