/*
 * Queues reminder nodes and shows them one after another. addRemindNode hides a node and lets it
 * wait; each update first ages and retires the shown ones, then lets in the next, unless one is
 * still entering. The end of the entering action clears that flag, so the queue moves on only
 * while actions run.
 */
#include "game/DBManager/dbHandlers/RemindContainer.h"

#include "engine/actions/Action.h"

namespace DB {

static constexpr engine::Point lineHeight{ 0, 30 };
static constexpr float slideTime = 0.2f;

void RemindContainer::addRemindNode(engine::Node* node)
{
    if (!node || !parent())
        return;
    node->setVisible(false);
    node->tint().setPassesOn(true); // its labels fade with it
    parent()->add(node);
    waiting_.push_back({ node });
}

void RemindContainer::update(float seconds)
{
    updateShowedReminds(seconds);
    if (!isEntering_ && !waiting_.empty())
        updateNewEnterRemind();
}

void RemindContainer::updateShowedReminds(float seconds)
{
    // All shown elements age by the same amount and join at the back with 0, so the front one is
    // the oldest and testing it alone is enough.
    for (RemindElement& element : shown_)
        element.shownFor += seconds;
    while (!shown_.empty() && shown_.front().shownFor > config_.displayTime) {
        if (config_.style == RemindConfig::moving)
            shown_.front().node->run(engine::sequence({
                engine::together({ engine::moveBy(config_.leaveTime, config_.leaveOffset),
                    engine::fadeOut(config_.leaveTime) }),
                engine::removeSelf(),
            }));
        shown_.pop_front();
    }
}

void RemindContainer::updateNewEnterRemind()
{
    if (config_.style == RemindConfig::moving)
        for (const RemindElement& element : shown_)
            element.node->run(engine::moveBy(config_.enterTime, lineHeight));
    // Below the others, until they have made room.
    const engine::RefPtr<engine::Node> node = waiting_.front().node;
    node->setPosition(lineHeight * -1);
    node->setVisible(true);
    // Waits at y -30 for enterTime, while in the moving style the older ones rise by 30, then
    // slides to 0 in 0.2 seconds. The call at the end lets the next one in.
    node->run(engine::sequence({ engine::delay(config_.enterTime), engine::moveTo(slideTime, {}),
        engine::call(this, &RemindContainer::onRemindNodeAddFinish) }));
    shown_.push_back(waiting_.front());
    waiting_.pop_front();
    isEntering_ = true;
}

void RemindContainer::removeNodes()
{
    for (const auto* elements : { &shown_, &waiting_ })
        for (const RemindElement& element : *elements)
            element.node->remove();
}

} // namespace DB
