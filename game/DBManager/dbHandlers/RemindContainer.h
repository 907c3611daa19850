#pragma once

#include "engine/draw/Node.h"
#include "game/DBManager/interface/IRemindHandler.h"

#include <deque>

namespace DB {

// The reminders of one node. They enter one by one and push the older ones up; each stands for a while, then
// it fades.
class RemindContainer : public engine::Object {
public:
    explicit RemindContainer(engine::Node* parent)
        : parent_(parent)
    {
    }

    engine::Node* parent() const { return parent_.get(); } // null when it is gone
    void setRemindConfig(const RemindConfig& config) { config_ = config; }
    void addRemindNode(engine::Node* node);
    void update(float seconds);
    void removeNodes();

private:
    struct RemindElement {
        engine::RefPtr<engine::Node> node;
        float shownFor = 0; // seconds
    };

    void updateShowedReminds(float seconds);
    void updateNewEnterRemind();
    void onRemindNodeAddFinish() { isEntering_ = false; }

    RemindConfig config_;
    engine::WeakPtr<engine::Node> parent_;
    std::deque<RemindElement> shown_, waiting_; // oldest first
    bool isEntering_ = false;
};

} // namespace DB
