/*
 * Hands bare nodes to the reminder handler and lets time pass on a stage, to check when lines
 * enter, how they move up and when they leave. It also covers lines whose container or parent ends
 * before them.
 */
#include "engine/draw/Node.h"
#include "engine/stage/TestStage.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IRemindHandler.h"

#include <gtest/gtest.h>

namespace {

struct Reminders : testing::Test {
    engine::TestStage stage;
    DB::IRemindHandler& reminders = *DB::handler<DB::IRemindHandler>();
    engine::RefPtr<engine::Node> parent = engine::make<engine::Node>();

    Reminders() { stage.add(parent); }

    engine::RefPtr<engine::Node> remind()
    {
        const auto node = engine::make<engine::Node>();
        reminders.addRemindNode(parent.get(), node.get());
        return node;
    }
};

} // namespace

TEST_F(Reminders, EnterOneByOneAndFade)
{
    const engine::RefPtr<engine::Node> lines[] = { remind(), remind(), remind() };
    stage.pass(0.2f);
    EXPECT_TRUE(lines[0]->visible());
    EXPECT_FALSE(lines[1]->visible());
    stage.pass(1);
    // Each later line pushes the earlier ones up by 30, so the first of three stands at 2 * 30 =
    // 60.
    EXPECT_NEAR(lines[0]->position().y, 60, 0.01);
    EXPECT_NEAR(lines[1]->position().y, 30, 0.01);
    EXPECT_NEAR(lines[2]->position().y, 0, 0.01);
    stage.pass(1.2f);
    EXPECT_EQ(lines[0]->parent(), nullptr);
    EXPECT_EQ(lines[2]->parent(), parent.get());
    stage.pass(1);
    EXPECT_TRUE(parent->children().empty());
}

TEST_F(Reminders, EndWithTheirParent)
{
    DB::RemindConfig still;
    // With this style a line stays: it is still there after 3 seconds.
    still.style = 0;
    reminders.setRemindConfig(parent.get(), still);
    const auto kept = remind();
    stage.pass(3);
    EXPECT_EQ(kept->parent(), parent.get());

    const auto removed = remind();
    stage.pass(0.2f);
    reminders.removeRemindContainer(parent.get());
    EXPECT_EQ(removed->parent(), nullptr);

    remind();
    remind();
    parent->remove();
    // Drops the fixture's own reference while two lines are under way; the handler has to get
    // through the next second without their parent.
    parent = nullptr;
    stage.pass(1);
}
