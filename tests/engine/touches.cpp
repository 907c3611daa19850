/*
 * Checks who hears a touch, in which order and how it ends, and who hears the back key. The touch
 * tests set up listeners that write into one shared string, play touches through the stage or the
 * SDL event queue, and compare the string. A lower priority is asked sooner and, at equal
 * priority, what is drawn on top. Asking normally stops at a listener that claims the touch; one
 * that does not claim it hears no more of it, unless the touch is handed over.
 */
#include "engine/input/Touches.h"
#include "engine/draw/Effects.h"
#include "engine/input/Keys.h"
#include "engine/lists/ScrollView.h"
#include "engine/stage/Scenes.h"
#include "engine/stage/TestStage.h"

#include <SDL_events.h>
#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr Size whole{ 640, 960 };
constexpr Point middle{ 320, 480 };

struct Touching : testing::Test {
    TestStage stage;
    std::string heard;

    // Writes down what it hears: "name" for began, then ">" moved, "." ended, "!" cancelled.
    class Ear : public Node, public TouchListener {
    public:
        Ear(std::string& heard, std::string name, int priority, bool claims)
            : heard_(heard)
            , name_(std::move(name))
            , claims_(claims)
        {
            setSize(whole);
            touches().listen(*this, *this, priority);
        }
        // The hook runs after the name is written and before the claim is returned, so a change
        // made in it meets a touch that is not yet claimed.
        bool touchBegan(const Touch&) override { return note("", began), claims_; }
        void touchMoved(const Touch&) override { note(">", moved); }
        void touchEnded(const Touch&) override { note(".", ended); }
        void touchCancelled(const Touch&) override { note("!", ended); }

        std::function<void()> began, moved, ended;

    private:
        void note(const char* what, const std::function<void()>& then)
        {
            heard_ += name_ + what + " ";
            if (then)
                then();
        }

        std::string& heard_;
        std::string name_;
        bool claims_;
    };

    RefPtr<Ear> ear(std::string name, int priority = 0, bool claims = false)
    {
        return make<Ear>(heard, std::move(name), priority, claims);
    }
    RefPtr<Ear> add(std::string name, int priority = 0, bool claims = false)
    {
        auto added = ear(std::move(name), priority, claims);
        stage.add(added);
        return added;
    }
    std::string tap()
    {
        heard.clear();
        stage.tap(middle);
        return heard;
    }
    std::string drag(Point way)
    {
        heard.clear();
        stage.drag(middle, middle + way, 1.0f / 30);
        return heard;
    }
};

} // namespace

TEST_F(Touching, AsksFromTheTopOfThePictureAtEqualPriority)
{
    const auto lock = ear("lock", 500);
    // Neither being hidden nor its priority of 500 keeps the upper root from being asked first.
    lock->setVisible(false);
    scenes().setUpperRoot(lock);
    const auto page = add("page", 210);
    const auto later = ear("later", 200), raised = ear("raised", 200);
    page->add(raised, 1);
    page->add(later);
    later->add(ear("inside", 200));
    page->add(ear("urgent", -5), -1);
    // The window is only 100 high, so a touch at y 480 falls outside it and its child is not
    // asked, for all its priority of -10.
    const auto window = make<ClipNode>();
    window->setSize({ 640, 100 });
    window->add(ear("clipped", -10));
    stage.add(window);
    EXPECT_EQ(tap(), "lock urgent raised inside later page ");

    raised->detach();
    // Set while the node is off the stage, the priority holds once it is back: -7 comes before -5.
    touches().setPriority(*raised, -7);
    EXPECT_EQ(tap(), "lock urgent inside later page ");
    page->add(raised);
    EXPECT_EQ(tap(), "lock raised urgent inside later page ");
}

TEST_F(Touching, AVisibleModalLayerHidesWhatIsDrawnBelow)
{
    add("page", -200);
    const auto popUp = add("popup", -30), box = add("box", 0);
    popUp->add(ear("button", -20));
    add("above", 210);
    EXPECT_EQ(tap(), "page popup button box above ");
    // By priority page would be asked first, but it is drawn below the modal layer and goes
    // silent. What is drawn later, box and above, still hears.
    touches().setModal(*popUp, true);
    EXPECT_EQ(tap(), "popup button box above ");
    touches().setModal(*box, true);
    EXPECT_EQ(tap(), "box above ");
    // Hidden, box still hears but no longer silences the popup below it.
    box->setVisible(false);
    EXPECT_EQ(tap(), "popup button box above ");
    // At scale 0 the layer still keeps page from hearing, while its button can no longer be hit.
    popUp->setScale(0); // it has just begun to grow
    EXPECT_EQ(tap(), "popup box above ");
}

TEST_F(Touching, TheSecondTapIsNotForWhatTheFirstOneHasUncovered)
{
    const auto page = add("page", 0, true), box = add("box", 0, true);
    EXPECT_EQ(tap(), "box box. ");
    box->ended = [&] { box->remove(); };
    EXPECT_EQ(tap(), "box box. ");
    // box is gone, but this tap follows so soon that page must not get it; after 0.4 seconds it
    // does.
    EXPECT_EQ(tap(), "");
    stage.pass(0.4f);
    EXPECT_EQ(tap(), "page page. ");

    // It may close under the finger, which stays for some frames.
    const auto window = add("window", 0, true);
    // The window goes while the touch is being offered to it: it is told of a cancel, and page
    // hears neither this touch nor the quick tap after it.
    window->began = [&] { window->remove(); };
    EXPECT_EQ(drag({}), "window window! ");
    EXPECT_EQ(tap(), "");
}

TEST_F(Touching, AListSharesTheTouchWithItsContentOnly)
{
    const auto list = make<ScrollView>(whole);
    list->setContentSize({ 640, 2000 });
    list->setOffset({ 0, -500 });
    touches().setPriority(*list, -40);
    add("page", -200);
    stage.add(list);
    list->add(ear("label", 100));
    list->add(ear("button", 200, true));
    list->add(ear("covered", 210, true));
    const auto cover = add("cover", -40);
    // cover shares the list's priority but is drawn above it, so it comes first. The list scrolls
    // while the button inside still gets the whole touch; covered comes after the button's claim
    // and is not asked.
    EXPECT_EQ(drag({ 0, 45 }), "page cover label button button> button. ");
    EXPECT_GT(list->offset().y, -500);

    list->setOffset({ 0, -500 });
    list->setTouchScrolls(false);
    EXPECT_EQ(drag({ 0, 45 }), "page cover label button button> button. ");
    EXPECT_EQ(list->offset().y, -500);

    list->setTouchScrolls(true);
    cover->remove();
    // At -41 it claims the touch before the list at -40 is asked, so nothing scrolls.
    add("thief", -41, true);
    EXPECT_EQ(drag({ 0, 45 }), "page thief thief> thief. ");
    EXPECT_EQ(list->offset().y, -500);
}

TEST_F(Touching, AClaimedTouchCanBeHandedOver)
{
    const auto layer = add("layer", 210), button = add("button", 200, true);
    const auto stranger = ear("stranger");
    // stranger is not on the stage, so the handover does nothing and button keeps the touch.
    button->moved = [&] { touches().handOver(*button, *stranger); };
    EXPECT_EQ(drag({ 9, 0 }), "button button> button. ");
    button->moved = [&] { touches().handOver(*button, *layer); };
    heard.clear();
    // Twice the usual time gives two moves: the first hands the touch over, the second shows who
    // has it.
    stage.drag(middle, middle + Point{ 9, 0 }, 2.0f / 30);
    EXPECT_EQ(heard, "button button> layer> layer. ");

    // From its first moment, and at its last.
    button->moved = nullptr;
    button->began = [&] { touches().handOver(*button, *layer); };
    // The new owner gets the end without having heard a beginning.
    EXPECT_EQ(tap(), "button layer. ");
    button->began = nullptr;
    button->ended = [&] { touches().handOver(*button, *layer); };
    EXPECT_EQ(tap(), "button button. layer. ");
}

TEST_F(Touching, AClaimedTouchIsCancelledWhenItCannotEnd)
{
    const auto window = [](int what) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = static_cast<std::uint8_t>(what);
        SDL_PushEvent(&event);
    };
    const auto home = make<Node>(), other = make<Node>();
    stage.add(home);
    stage.add(other);
    const struct {
        const char* name;
        std::function<void(Node&)> change;
        const char* heard;
    } cases[] = {
        { "removed", [](Node& node) { node.remove(); }, "a a! " },
        { "with its parent", [](Node& node) { node.parent()->detach(); }, "a a! " },
        { "minimised", [&](Node&) { window(SDL_WINDOWEVENT_MINIMIZED), window(SDL_WINDOWEVENT_RESTORED); },
            "a a! " },
        { "behind another window", [&](Node&) { window(SDL_WINDOWEVENT_FOCUS_LOST); }, "a a! " },
        { "elsewhere on the stage", [&](Node& node) { other->add(&node); }, "a a> a. " },
    };
    for (const auto& [name, change, expected] : cases) {
        // The second case detaches home, so it has to go back for the next round.
        stage.add(home);
        const auto button = ear("a", 0, true);
        home->add(button);
        heard.clear();
        stage.press(middle);
        change(*button);
        stage.step();
        // After a cancel neither this move nor the lift may be heard; a mere change of parent
        // keeps the touch alive.
        stage.moveTo(middle + Point{ 9, 0 });
        stage.lift();
        EXPECT_EQ(heard, expected) << name;
        button->remove();
        stage.pass(0.4f); // else the next one were a second tap
    }
}

// Any listener may change who listens, itself included.
TEST_F(Touching, ChangesFromInsideAreSafe)
{
    struct Case {
        const char* name;
        // Takes the test's own pointers by reference, so that a case can drop them from within the
        // callback and leave the listener's life to the engine.
        std::function<void(RefPtr<Ear>& first, RefPtr<Ear>& second)> change;
        // What is heard when the change comes at the beginning, the move or the end. If a removes
        // itself at the beginning, b is still asked, then a is cancelled and b goes on alone.
        const char *atBegan, *atMoved, *atEnded;
    };
    const Case cases[] = {
        { "remove itself", [](auto& first, auto&) { first->remove(), first = nullptr; }, "a b a! b> b. ",
            "a b a> b> a! b. ", "a b a> b> a. b. " },
        { "remove the other", [](auto&, auto& second) { second->remove(), second = nullptr; }, "a a> a. ",
            "a b a> b! a. ", "a b a> b> a. b! " },
        { "remove all",
            [](auto& first, auto& second) { first->parent()->removeChildren(), first = second = nullptr; },
            "a a! ", "a b a> b! a! ", "a b a> b> a. b! " },
        { "stop listening", [](auto&, auto& second) { touches().stopListening(*second); }, "a a> a. ",
            "a b a> a. ", "a b a> b> a. " },
        { "listen again", [](auto& first, auto&) { touches().listen(*first, *first, 7, false); },
            "a b a> b> a. b. ", "a b a> b> a. b. ", "a b a> b> a. b. " },
    };
    for (const Case& now : cases)
        for (int phase = 0; phase < 3; ++phase) {
            SCOPED_TRACE(now.name);
            auto second = add("b", 1, true), first = add("a", 0, true);
            // With false as the last argument a's claim does not stop the asking, so b can claim
            // as well and both hear the whole touch.
            touches().listen(*first, *first, 0, false);
            const auto change = [&] { now.change(first, second); };
            (phase == 0 ? first->began : phase == 1 ? first->moved : first->ended) = change;
            EXPECT_EQ(drag({ 9, 0 }), phase == 0 ? now.atBegan : phase == 1 ? now.atMoved : now.atEnded);
            scenes().running()->removeChildren();
            touches().cancelAll();
        }
}

// A cover comes while the finger is down: what lies below is not clicked when it goes up.
TEST_F(Touching, WhatCoversTheScreenEndsTheTouchesBelow)
{
    // The button lies once below the cover and once inside it; only the one below loses its touch.
    for (const bool isOwn : { false, true }) {
        const auto cover = make<Node>();
        const auto button = ear("a", 1, true);
        isOwn ? cover->add(button) : stage.add(button);
        if (isOwn)
            stage.add(cover, 1);
        heard.clear();
        stage.press(middle);
        // In one round the cover is made modal before it joins the stage, in the other after; both
        // must work.
        touches().setModal(*cover, true);
        if (!isOwn)
            stage.add(cover, 1);
        stage.step();
        stage.lift();
        EXPECT_EQ(heard, isOwn ? "a a. " : "a a! ");
        scenes().running()->removeChildren();
        stage.pass(0.5f); // else the next touch would be the second one of a double tap
    }
}

// Both go up in the same frame, before anything is drawn.
TEST_F(Touching, TwoFingersOnAButtonOpenItsQuestionOnce)
{
    const auto question = ear("question");
    touches().setModal(*question, true);
    const auto button = add("a", 1, true);
    // The first finger's end puts up the modal question, so the second finger, lifted in the same
    // frame, has its touch cancelled: "a." and then "a!".
    button->ended = [&] { stage.add(question, 1); };
    for (const unsigned what : { SDL_FINGERDOWN, SDL_FINGERMOTION, SDL_FINGERUP }) {
        for (const int finger : { 1, 2 }) {
            SDL_Event event{};
            event.type = what;
            event.tfinger.fingerId = finger;
            event.tfinger.x = 0.5f; // of the window's width
            event.tfinger.y = what == SDL_FINGERDOWN ? 0.5f : 0.51f;
            SDL_PushEvent(&event);
        }
        stage.step();
    }
    EXPECT_EQ(heard, "a a a> a> a. a! ");
}

TEST_F(Touching, TheBackKeyReachesEveryLayerOnTheStage)
{
    struct Layer : Node, KeyListener {
        int backs = 0;
        std::function<void()> then;
        void backPressed() override
        {
            ++backs;
            if (then)
                then();
        }
    };
    const auto first = make<Layer>(), second = make<Layer>(), off = make<Layer>();
    // All three are registered, but off never joins the stage, hence two calls and not three.
    for (const auto& layer : { first, second, off })
        keys().listen(*layer, *layer);
    stage.add(first);
    stage.add(second);
    stage.backKey();
    EXPECT_EQ(first->backs + second->backs + off->backs, 2);
    // A key that is held counts once.
    SDL_Event held{};
    held.type = SDL_KEYDOWN;
    held.key.keysym.sym = SDLK_ESCAPE;
    held.key.repeat = 1;
    SDL_PushEvent(&held);
    // first is called before second and removes both while the key is still being passed on.
    // second must then be left out, so its count stays 1.
    first->then = [&] { second->remove(), first->remove(); };
    stage.backKey();
    EXPECT_EQ(first->backs, 2);
    EXPECT_EQ(second->backs, 1);
}
