#pragma once

#include "engine/draw/Node.h"

#include <vector>

namespace engine {

enum class Transition { None, Wipe, TilesUp, SplitRows, FadeBlack, FlipX };

// The running scene, the ones below it, and one upper root that is drawn above them and survives their
// changes. A change takes place at the end of the frame; the scene that is left is kept until it is over.
class Scenes {
public:
    // Replaces the running scene.
    void run(RefPtr<Node> scene, Transition transition = Transition::None);
    void push(RefPtr<Node> scene);
    void pop();
    Node* running() const { return stack_.empty() ? nullptr : stack_.back().get(); }

    void setUpperRoot(RefPtr<Node> root);
    Node* upperRoot() const { return upper_.get(); }

    // The frame calls these.
    void applyChange();
    void draw(Painter& painter);
    // Takes everything off the stage.
    void clear();

private:
    std::vector<RefPtr<Node>> stack_;
    std::vector<RefPtr<Node>> wanted_; // the stack from the end of this frame on
    RefPtr<Node> upper_;
};

Scenes& scenes();

} // namespace engine
