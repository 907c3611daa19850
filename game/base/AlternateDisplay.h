#pragma once

#include "engine/actions/Action.h"

// Shows nodes one after another, again and again, by running the same action on each in turn.
class AlternateDisplay : public engine::Object {
public:
    explicit AlternateDisplay(engine::RefPtr<engine::Action> action);
    static engine::RefPtr<AlternateDisplay> create(engine::RefPtr<engine::Action> action);

    void addDisplayNode(engine::RefPtr<engine::Node> node);
    engine::Node* getDisplayNode() const;
    void startAction();
    void stopAction();

private:
    void onActionOver();

    std::vector<engine::RefPtr<engine::Node>> nodes_;
    engine::RefPtr<engine::Action> sequence_;
    std::size_t index_ = 0;
};
