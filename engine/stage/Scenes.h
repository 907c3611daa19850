#pragma once

#include "engine/stage/SceneSwitch.h"

#include <vector>

namespace engine {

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
    void startSwitch(const RefPtr<Node>& left, Transition transition);
    void endSwitch();
    static void end(Node& root);

    std::vector<RefPtr<Node>> stack_;
    std::vector<RefPtr<Node>> wanted_; // the stack from the end of this frame on
    Transition transition_ = Transition::None;
    RefPtr<SceneSwitch> switch_;
    RefPtr<Node> upper_;
};

Scenes& scenes();

} // namespace engine
