/*
 * Runs actions on a node of a test stage and checks where the node ends and how many calls were
 * made. Time moves by the seconds given to a step, and the first step of a new action only starts
 * its clock, so a case takes one step more than its duration needs. Each case gets its own stage,
 * node and calls; count() makes the actions that add to calls.
 */
#include "engine/actions/Action.h"
#include "engine/draw/Node.h"
#include "engine/stage/TestStage.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

struct Actions : testing::Test {
    TestStage stage;
    RefPtr<Node> node = make<Node>();
    int calls = 0;

    Actions() { stage.add(node); }

    RefPtr<Action> count()
    {
        return call([this] { ++calls; });
    }
    void steps(int frames, float seconds)
    {
        for (int i = 0; i < frames; ++i)
            stage.step(seconds);
    }
};

} // namespace

// Each begins at (10, 20), scale 1, opacity 255, and takes its first step in the first frame.
TEST_F(Actions, EndWhereTheyShould)
{
    struct Case {
        const char* name;
        RefPtr<Action> action;
        float seconds;
        Point position;
        float scale = 1, rotation = 0;
        int opacity = 255;
    };
    const auto aside = moveBy(1, { 6, 0 }), back = aside->reversed();
    // The swinging ease takes two steps of 0.2 s. The first goes past the end, so the closing call
    // is made; at 0.4 s progress is back at 0.9375, which puts y at 20 + 90 * (0.9375 - 0.1) / 0.9
    // = 103.75. The eased repeat lasts 2 s: half of it, at a rate of 0.5, is squared to 0.25, so
    // one of its four moves is done.
    const Case cases[] = {
        { "half way", moveTo(1, { 20, 40 }), 0.5f, { 15, 30 } },
        { "no duration", sequence({ moveTo(0, { 1, 2 }), scaleTo(0, 3), rotateBy(0, 90), fadeTo(0, 7) }), 0,
            { 1, 2 }, 3, 90, 7 },
        { "a delay of 0 is a frame", sequence({ delay(0), moveTo(0, { 1, 2 }) }), 0, { 10, 20 } },
        { "three turns", rotateTo(1, 1080), 0.5f, { 10, 20 }, 1, 540 },
        { "relative ones add up", together({ moveBy(1, { 10, 0 }), moveBy(1, { 0, 10 }) }), 1, { 20, 30 } },
        { "the last absolute one wins", together({ moveTo(1, { 0, 0 }), moveTo(1, { 5, 5 }) }), 1, { 5, 5 } },
        { "there and back", sequence({ aside, back, aside }), 3, { 16, 20 } },
        { "at the end of a jump", jumpBy(1, { 0, 12 }, 2, 2), 1, { 10, 32 } },
        { "on top of a jump", jumpTo(1, { 10, 20 }, 8, 2), 0.25f, { 10, 28 } },
        { "an eased way back", backOut(exponentialIn(scaleBy(1, 2)))->reversed(), 1, { 10, 20 }, 0.5f },
        { "beyond the end", popOut(moveBy(1, { 100, 0 })), 0.6364f, { 115.29f, 20 } },
        { "a sequence stays at its end", popOut(sequence({ moveBy(0.5f, { 100, 0 }), fadeTo(0.5f, 0) })),
            0.6364f, { 110, 20 }, 1, 0, 0 },
        { "a swinging ease leads a sequence back, but calls once",
            elasticOut(sequence({ moveBy(0.1f, { 100, 0 }), moveBy(0.9f, { 0, 90 }), count() }), 0.4f), 0.4f,
            { 110, 103.75f } },
        { "repeated below a rate", easeOut(repeat(moveBy(0.5f, { 4, 0 }), 4), 0.5f), 1, { 14, 20 } },
    };
    for (const Case& now : cases) {
        SCOPED_TRACE(now.name);
        // Several cases end before their action does, so what is left of it must stop before the
        // node is set back.
        node->stopActions();
        node->setPosition({ 10, 20 });
        node->setScale(1);
        node->setRotation(0);
        node->tint().setOpacity(255);
        node->run(now.action);
        stage.step();
        if (now.seconds > 0)
            steps(2, now.seconds / 2);
        EXPECT_NEAR(node->position().x, now.position.x, 0.01);
        EXPECT_NEAR(node->position().y, now.position.y, 0.01);
        EXPECT_FLOAT_EQ(node->scaleX(), now.scale);
        EXPECT_FLOAT_EQ(node->rotation(), now.rotation);
        EXPECT_EQ(node->tint().opacity(), now.opacity);
    }
    EXPECT_EQ(calls, 1);
}

TEST_F(Actions, RepeatsAreExact)
{
    node->setPosition({ 100, 0 });
    node->run(repeat(sequence({ moveBy(1, { -720, 0 }), moveBy(0, { 720, 0 }) }), 3));
    node->run(repeatForever(sequence({ delay(0.03f), count() })));
    // The first step starts the clock and 30 of 0.1 s follow. Each spans more than three rounds of
    // 0.03 s, so time left over must carry into the next round to reach 3.0 / 0.03 = 100.
    steps(31, 0.1f);
    EXPECT_EQ(node->position(), (Point{ 100, 0 }));
    EXPECT_EQ(node->runningActions(), 1);
    EXPECT_EQ(calls, 100); // in 3.0 s: the first frame only starts the clock

    calls = 0;
    node->stopActions();
    // A round without duration is run once a frame, however long the frame is, or the loop would
    // never end.
    node->run(repeatForever(count()));
    steps(5, 10);
    EXPECT_EQ(calls, 5);

    calls = 0;
    node->stopActions();
    // The repeat of 0 rounds is skipped. The first frame makes the single call and one of the
    // three rounds, so 2; the others follow one a frame, up to 4.
    node->run(sequence({ repeat(sequence({ delay(0.03f), count() }), 0), count(), repeat(count(), 3) }));
    stage.step();
    EXPECT_EQ(calls, 2);
    steps(5, 10);
    EXPECT_EQ(calls, 4);
    EXPECT_EQ(node->runningActions(), 0);
}

TEST_F(Actions, AnEaseReachesTheClosingCallEarlyAndOnce)
{
    node->run(popOut(sequence({ scaleTo(0.6f, 0), fadeTo(0.6f, 0), count() })));
    stage.step();
    // 0.4545 * 1.2 = 0.545 s, so 0.54 s is just short of it and 0.55 s just past. The ease goes on
    // after that, but the call is not repeated.
    steps(54, 0.01f);
    EXPECT_EQ(calls, 0);
    steps(1, 0.01f); // 0.4545 of 1.2 s
    EXPECT_EQ(calls, 1);
    steps(100, 0.01f);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(node->tint().opacity(), 0);
    EXPECT_EQ(node->runningActions(), 0);
}

TEST_F(Actions, OneActionServesManyNodesAndTimes)
{
    const auto other = make<Node>();
    const auto action = sequence({ moveBy(1, { 10, 0 }), count() });
    node->run(action);
    other->run(action); // waits until it is on the stage
    steps(3, 0.5f);
    EXPECT_EQ(calls, 1);
    stage.add(other);
    node->run(action);
    steps(2, 0.5f);
    EXPECT_EQ(node->position().x, 15);
    EXPECT_EQ(other->position().x, 5);
    // Leaving the stage holds the action without ending it; back on the stage it goes on from 5
    // with no new starting step.
    other->detach();
    steps(3, 0.5f);
    EXPECT_EQ(other->position().x, 5);
    stage.add(other);
    steps(1, 0.5f);
    EXPECT_EQ(other->position().x, 10);
    EXPECT_EQ(calls, 3);
}

// Whatever a call does to its node, what stands behind it in its own action does not happen.
TEST_F(Actions, CallsMayStopAndRemove)
{
    const std::function<void(Node&)> changes[] = {
        [](Node& node) { node.stopActions(); },
        [](Node& node) { node.remove(); },
        [](Node& node) { node.parent()->removeChildren(); },
        [this](Node& node) {
            node.stopActions();
            node.run(sequence({ delay(0), count() }));
            // Balances the call of the newly run action, so calls comes back to 0 if that one runs
            // and the rest of the stopped action does not.
            calls -= 1;
        },
    };
    for (const auto& change : changes) {
        const auto parent = make<Node>();
        stage.add(parent);
        const auto changing = call([&change](Node* node) { change(*node); });
        const RefPtr<Action> shapes[] = {
            sequence({ changing, count() }),
            sequence({ together({ changing, count() }), count() }),
            popOut(sequence({ delay(0.1f), repeat(sequence({ changing, count() }), 3), count() })),
        };
        for (const auto& shape : shapes) {
            auto child = make<Node>();
            parent->add(child);
            child->run(shape);
            child->run(sequence({ delay(1), count() }));
            // Leaves the stage's tree as holder of the node, so it may go while its own action is
            // calling.
            child = nullptr;
            stage.pass(2);
            EXPECT_EQ(calls, 0);
        }
        parent->remove();
    }
}

TEST_F(Actions, WhatEndsMayStopTheOthers)
{
    struct Stopper {
        Node& node;
        ~Stopper() { node.stopActions(); }
    };
    // The captured stopper goes with its action, so stopActions is entered again while it is
    // clearing. The shared_ptr keeps copies of the callback from running the destructor early.
    for (int i = 0; i < 3; ++i)
        node->run(sequence({ delay(1), call([stopper = std::make_shared<Stopper>(*node)] {}) }));
    node->stopActions();
    EXPECT_EQ(node->runningActions(), 0);
    node->run(count());
    stage.step();
    EXPECT_EQ(calls, 1);
}
