/*
 * Keeps one container of reminders for each parent node and passes calls and frame time on to it.
 * A container comes into being with the first reminder or setting for its parent. It goes when it
 * is removed by hand, when its parent is gone or when the handler is reset.
 */
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/dbHandlers/RemindContainer.h"

#include <algorithm>

namespace DB {

class RemindHandler : public IRemindHandler {
public:
    void addRemindNode(engine::Node* parent, engine::Node* reminder) override
    {
        containerOf(parent).addRemindNode(reminder);
    }
    void removeRemindContainer(engine::Node* parent) override;
    void setRemindConfig(engine::Node* parent, const RemindConfig& config) override
    {
        containerOf(parent).setRemindConfig(config);
    }

private:
    void onUnInit() override { reset(); }
    void reset() override { containers_.clear(); }
    void update(float seconds) override;

    RemindContainer& containerOf(engine::Node* parent);

    std::vector<engine::RefPtr<RemindContainer>> containers_;
};

RemindContainer& RemindHandler::containerOf(engine::Node* parent)
{
    // parent() gives null for a node that is gone, so a new node at the same address does not find
    // the old container.
    const auto found = std::ranges::find(containers_, parent, &RemindContainer::parent);
    return found != containers_.end() ? **found
                                      : *containers_.emplace_back(engine::make<RemindContainer>(parent));
}

void RemindHandler::removeRemindContainer(engine::Node* parent)
{
    const auto found = std::ranges::find(containers_, parent, &RemindContainer::parent);
    if (found == containers_.end())
        return;
    (*found)->removeNodes();
    containers_.erase(found);
}

void RemindHandler::update(float seconds)
{
    // Goes first, so that only containers with a living parent are updated.
    std::erase_if(containers_, [](const auto& container) { return !container->parent(); });
    for (const auto& container : containers_)
        container->update(seconds);
}

REGISTER_HANDLER(31, RemindHandler)

} // namespace DB
