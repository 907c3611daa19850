/*
 * Wraps an action that decides the movement, the duration and the end, while goTo adds the
 * rotation; begin has to come before goTo.
 */
#pragma once

#include "engine/actions/Action.h"

namespace Base {

// Runs another action and turns the node the way that it moves.
class RotateWithAction : public engine::Action {
public:
    explicit RotateWithAction(engine::RefPtr<engine::Action> inner)
        : inner_(std::move(inner))
    {
    }
    static engine::RefPtr<RotateWithAction> create(engine::RefPtr<engine::Action> inner)
    {
        return engine::make<RotateWithAction>(std::move(inner));
    }

    double duration() const override { return inner_->duration(); }
    // The inner action is copied too, so that the two wrappers do not share one running action.
    engine::RefPtr<engine::Action> copy() const override { return create(inner_->copy()); }
    void begin(engine::Node& node) override;
    bool goTo(double seconds) override;
    void stop() override { inner_->stop(); }

private:
    engine::RefPtr<engine::Action> inner_;
    // Not owned; null until begin sets it, and the node has to outlive the run.
    engine::Node* node_ = nullptr;
};

} // namespace Base
