/*
 * Puts nodes, scenes, timers and callbacks through simulated frames and checks when they are
 * called and when they die. Actor nodes run the hook a test has given them and then count the
 * call, so they must stay in memory until that is done. A test builds its nodes, puts them on the
 * stage and lets time go by, with step() for one frame or pass() for a number of seconds. Removed
 * nodes are freed and scenes exchanged at the end of a frame, so such checks need a step before
 * them.
 */
#include "engine/actions/Action.h"
#include "engine/base/Scheduler.h"
#include "engine/draw/Node.h"
#include "engine/stage/Application.h"
#include "engine/stage/Scenes.h"
#include "engine/stage/TestStage.h"

#include <SDL.h>
#include <gmock/gmock.h>

namespace engine {

using testing::ElementsAre;

// Does what a test tells it to, wherever the engine calls it, and then uses its own members.
class Actor : public Node {
public:
    std::function<void(Actor&)> entering, leaving, updating;
    int entered = 0, left = 0, updates = 0;
    Timer timer{ *this };

    void update(float) override { call(updating, updates); }

protected:
    void onEnter() override { call(entering, entered); }
    void onExit() override { call(leaving, left); }

private:
    // The count is a member of the actor and is written after the hook returns. If a hook's
    // removal freed the node at once, this would write into freed memory.
    void call(const std::function<void(Actor&)>& what, int& count)
    {
        if (what)
            what(*this);
        ++count;
    }
};

class Lifetimes : public testing::Test {
protected:
    static RefPtr<Actor> actor()
    {
        auto result = make<Actor>();
        result->setUpdating(true);
        return result;
    }

    TestStage stage;
};

TEST_F(Lifetimes, RemovedNodesLiveToTheEndOfTheFrame)
{
    using Way = void (*)(Actor&);
    const std::vector<Way> ways{
        [](Actor& actor) { actor.remove(); },
        [](Actor& actor) { actor.detach(); },
        [](Actor& actor) { actor.parent()->remove(); },
        [](Actor& actor) { actor.parent()->removeChildren(); },
        [](Actor&) { scenes().run(make<Node>()); },
        [](Actor&) { scenes().running()->removeChildren(); },
    };
    for (const Way way : ways)
        for (const auto callback : { &Actor::entering, &Actor::leaving, &Actor::updating }) {
            auto parent = make<Node>();
            // The middle one of three acts, so the engine's walk over the children has a sibling
            // on either side when the list changes under it.
            for (int i = 0; i < 3; ++i)
                parent->add(actor(), 0, i);
            auto* const middle = parent->child<Actor>(1);
            // A weak pointer, so that the test does not itself keep the node alive.
            const WeakPtr<Actor> watched(middle);
            middle->*callback = way;
            stage.add(std::move(parent));
            stage.step();
            // Sets off the leaving hook where the actor is still on the stage. The step after it
            // ends the frame in which the node is freed.
            scenes().running()->removeChildren();
            stage.step();
            EXPECT_FALSE(watched);
        }
}

TEST_F(Lifetimes, ANodeMayRemoveItselfWhileItEnds)
{
    // Calls remove() when the last reference is already gone. A reference taken and dropped on
    // that path must not destroy the node a second time.
    struct Leaver : Node {
        ~Leaver() override { remove(); }
    };
    const int before = Node::living();
    stage.add(make<Leaver>());
    scenes().running()->removeChildren();
    stage.step();
    EXPECT_EQ(Node::living(), before);
}

TEST_F(Lifetimes, TimersMayRemoveTheirOwnersAndStopThemselves)
{
    WeakPtr<Actor> gone;
    int calls = 0;
    {
        const auto node = make<Actor>();
        gone = node;
        node->timer.start(0, { node.get(), [&](float) {
                                  // The callback removes the owner of its timer, stops that timer
                                  // and fills it anew, and then still uses its captured
                                  // references. So the running function has to outlive these three
                                  // steps. A call of the new one would show as 100 in the sum.
                                  gone->remove();
                                  gone->timer.stop();
                                  gone->timer.everyFrame([&](float) { calls += 100; });
                                  ++calls;
                              } });
        stage.add(node);
    }
    stage.step();
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(gone);
    stage.pass(0.1f);
    EXPECT_EQ(calls, 1);
}

TEST_F(Lifetimes, RemovingEndsWhatDetachingSuspends)
{
    for (const bool detaches : { true, false }) {
        const auto parent = make<Node>();
        const auto child = actor();
        int calls = 0;
        child->timer.start(0.1f, [&](float) { ++calls; });
        parent->add(child);
        stage.pass(0.2f);
        EXPECT_EQ(calls, 0) << "off the stage time stands still";
        stage.add(parent);
        parent->setVisible(false);
        stage.step(); // the timers begin
        stage.pass(0.2f);
        EXPECT_EQ(calls, 2) << "out of sight it goes on";
        // Both take the child off the stage along with its parent. After detach() its timer and
        // updates go on once it is back; after remove() they are over for good.
        detaches ? parent->detach() : parent->remove();
        EXPECT_FALSE(child->isOnStage());
        stage.pass(0.2f);
        EXPECT_EQ(calls, 2);
        stage.add(parent);
        stage.pass(0.2f);
        EXPECT_EQ(calls, detaches ? 4 : 2);
        EXPECT_EQ(child->timer.running(), detaches);
        // A frame is a thirtieth of a second, so 0.2 seconds are 6 updates. With the single step
        // before them that makes 7, and the second stay on the stage adds 6 more after detach(),
        // which makes 13.
        EXPECT_EQ(child->updates, detaches ? 13 : 7);
        EXPECT_EQ(child->entered, 2);
        parent->remove();
    }
}

TEST_F(Lifetimes, MovingToAnotherParentKeepsTimersRunning)
{
    const auto first = make<Node>(), second = make<Node>();
    const auto child = actor();
    first->add(child);
    stage.add(first);
    stage.add(second);
    // The child is not taken from its first parent beforehand, as add() does that. One update in
    // the frame shows that it was neither skipped nor served under both parents.
    second->add(child);
    stage.step();
    EXPECT_EQ(child->updates, 1);
    EXPECT_EQ(child->parent(), second.get());
    EXPECT_TRUE(first->children().empty());
}

TEST_F(Lifetimes, WhatIsAddedWhileEnteringEntersOnce)
{
    const auto parent = actor();
    const auto early = actor(), late = actor();
    parent->add(early);
    // Both this add() and the parent's own walk over its children could announce the new child. A
    // count of 1 rules out twice as well as never.
    parent->entering = [&](Actor& self) { self.add(late); };
    stage.add(parent);
    EXPECT_EQ(early->entered, 1);
    EXPECT_EQ(late->entered, 1);
    parent->entering = nullptr;
    parent->remove();
    EXPECT_EQ(early->left, 1);
    EXPECT_EQ(late->left, 1);
}

TEST_F(Lifetimes, ScenesChangeAtTheEndOfTheFrame)
{
    const auto menu = actor(), fight = actor(), box = actor(), upper = actor();
    scenes().setUpperRoot(upper);
    scenes().run(menu);
    EXPECT_FALSE(menu->isOnStage());
    stage.step();
    EXPECT_TRUE(menu->isOnStage());

    scenes().push(fight);
    scenes().push(box); // two changes in one frame: the one between is never seen
    stage.step();
    EXPECT_EQ(fight->entered, 0);
    EXPECT_EQ(scenes().running(), box.get());
    stage.step();
    EXPECT_EQ(menu->updates, 1) << "what lies below waits";

    scenes().pop();
    scenes().pop();
    stage.step();
    stage.step();
    // The second step still updated the menu before the box took over at its end. The fourth step
    // brings the menu back at its end, and the fifth gives it the second update.
    EXPECT_EQ(menu->updates, 2);
    EXPECT_EQ(menu->entered, 2);
    EXPECT_EQ(upper->entered, 1) << "the upper root survives";
    EXPECT_EQ(upper->updates, 5);
    scenes().setUpperRoot(nullptr);
    EXPECT_EQ(upper->left, 1);
}

TEST_F(Lifetimes, TimersKeepTheirIntervals)
{
    struct Case {
        float interval;
        int repeats;
        float firstDelay;
        int callsInTenSeconds;
    };
    // Ten seconds hold 300 frames. Interval 0 calls in each of them and in the step before, 301 in
    // all, while 0.01 is shorter than a frame and gives one call a frame. 3 repeats follow a first
    // call and make 4. A delay of 5.5 calls at 5.5, 6.5, 7.5, 8.5 and 9.5.
    for (const Case& c : { Case{ 0, Timer::forever, 0, 301 }, Case{ 0.1f, Timer::forever, 0.1f, 100 },
             Case{ 0.1f, 3, 0.1f, 4 }, Case{ 1, Timer::forever, 0, 11 }, Case{ 1, Timer::forever, 5.5f, 5 },
             Case{ 0.01f, Timer::forever, 0.01f, 300 }, Case{ 10, 0, 10, 1 } }) {
        Timer timer;
        int calls = 0;
        float total = 0;
        const auto count = [&](float seconds) {
            ++calls;
            total += seconds;
        };
        timer.start(c.interval, count, c.repeats, c.firstDelay);
        stage.step(10); // what passed before its first frame does not count
        stage.pass(10);
        EXPECT_EQ(calls, c.callsInTenSeconds) << c.interval;
        EXPECT_EQ(timer.running(), c.repeats == Timer::forever);
    }

    // A long frame counts in full, but calls once; the time scale holds for all.
    Timer timer;
    std::vector<float> calls;
    timer.start(0.1f, [&](float seconds) { calls.push_back(seconds); });
    scheduler().setTimeScale(2);
    stage.step();
    // Half a second at double speed is one second, or ten intervals of 0.1, yet it makes one call
    // that is told the whole second.
    stage.step(0.5f);
    EXPECT_THAT(calls, ElementsAre(1));
}

TEST_F(Lifetimes, TimersAndActionsThatBeginTogetherEndTogether)
{
    const auto node = make<Node>();
    stage.add(node);
    Timer timer;
    std::string ended;
    const auto begin = [&] {
        node->run(sequence({ delay(0.2f), call([&] { ended += "action "; }) }));
        timer.once(0.2f, [&](float) { ended += "timer "; });
    };
    node->run(call(begin));
    // The loop stops after the step in which the first of the two ends, so both words are there
    // only if both end in the same frame.
    while (ended.empty())
        stage.step();
    EXPECT_EQ(ended, "action timer ");
}

TEST_F(Lifetimes, ATimerThatEndedHoldsNothing)
{
    const auto node = make<Actor>();
    stage.add(node);
    const auto held = std::make_shared<int>();
    node->timer.everyFrame([held](float) {});
    node->timer.stop();
    // The lambda's copy was the second owner. A count of 1 shows that stop() destroyed the
    // function and did not merely switch it off.
    EXPECT_EQ(held.use_count(), 1);
    node->timer.once(0, [held](float) {});
    stage.step();
    EXPECT_EQ(held.use_count(), 1);
}

TEST_F(Lifetimes, WhatIsMadeWhileItsTargetEndsIsNeverCalled)
{
    struct Parting : Actor {
        Callback<>& farewell;
        int& calls;
        Parting(Callback<>& farewell, int& calls)
            : farewell(farewell)
            , calls(calls)
        {
        }
        // The callback is made when its target is already being destroyed, so it must not count
        // that target as alive.
        ~Parting() override { farewell = Callback<>(this, &Parting::speak); }
        void speak() { ++calls; }
    };
    Callback<> farewell;
    int calls = 0;
    make<Parting>(farewell, calls);
    stage.step();
    if (farewell)
        farewell();
    EXPECT_EQ(calls, 0);
}

TEST_F(Lifetimes, CallbacksOutliveTheirTargetsOnlyWhileTheyRun)
{
    auto target = make<Actor>();
    int calls = 0;
    // The first call drops the last reference to the target and then still uses its captures, so
    // the function may not die with the target in mid-call. The second call finds no target and
    // adds nothing, which leaves 1.
    const Callback<int> callback(target.get(), [&](int number) {
        target.reset();
        calls += number;
    });
    callback(1);
    callback(1);
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(callback);

    // A target that cannot be watched is called.
    struct Counter {
        virtual ~Counter() = default;
        void add(int number) { sum += number; }
        int sum = 0;
    } counter;
    Callback<int>(&counter, &Counter::add)(2);
    EXPECT_EQ(counter.sum, 2);
}

static void push(unsigned type, int windowEvent = 0)
{
    SDL_Event event{};
    event.type = type;
    event.window.event = static_cast<std::uint8_t>(windowEvent);
    SDL_PushEvent(&event);
}

TEST_F(Lifetimes, RunsUntilToldToQuitAndRestsInTheBackground)
{
    std::vector<std::string> told;
    auto& hooks = application().hooks();
    int frames = 0;
    hooks.toBackground = [&] {
        application().stopLoop();
        told.push_back("away after " + std::to_string(frames));
        const auto restore = [](unsigned, void*) {
            push(SDL_WINDOWEVENT, SDL_WINDOWEVENT_RESTORED);
            return 0u; // once
        };
        SDL_AddTimer(50, restore, nullptr);
    };
    hooks.backAgain = [&] {
        application().startLoop();
        told.push_back("back after " + std::to_string(frames));
    };
    Timer timer;
    // What frame 2 pushes is heard before frame 3, which is still drawn before the loop rests. Two
    // events make one report. Frame 4 pushes the quit, and frame 5 is the last.
    timer.everyFrame([&](float) {
        ++frames;
        if (frames == 2)
            for (const int what : { SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_MINIMIZED })
                push(SDL_WINDOWEVENT, what);
        if (frames == 4)
            push(SDL_QUIT); // its window was closed
    });
    application().run();
    // The frame that hears of it is still drawn.
    EXPECT_EQ(frames, 5);
    EXPECT_THAT(told, ElementsAre("away after 2", "back after 3"));
    // The hooks refer to locals of this test and the application outlives it, so they are emptied
    // here.
    hooks = {};
}

} // namespace engine
