/*
 * Moves simulated fingers over scrolling lists and tables and checks where the content ends up,
 * which cells are shown and who gets the touch. The stage turns presses and drags into touches,
 * the view shifts its content and tells its listener, and a table asks its source for the cells
 * that come into sight. Watcher and Button count what reaches them, and Rows plays the source. The
 * y axis points upwards and row 0 lies on top, so a long table shows its beginning at its most
 * negative offset.
 */
#include "engine/actions/Action.h"
#include "engine/lists/TableView.h"
#include "engine/stage/TestStage.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace engine;

namespace {

struct Lists : testing::Test {
    TestStage stage;
};

// Records what the list tells, and may act at the end of a touch.
struct Watcher : TouchListener, ScrollListener {
    int moves = 0, scrolls = 0;
    std::function<void()> ended;

    bool touchBegan(const Touch&) override { return false; }
    void touchMoved(const Touch&) override { ++moves; }
    void touchEnded(const Touch&) override
    {
        if (ended)
            ended();
    }
    void scrolled(ScrollView&) override { ++scrolls; }
};

struct Button : Node, TouchListener {
    int taps = 0, cancels = 0;
    Button()
    {
        setSize({ 640, 100 });
        // The button claims a touch that begins inside it, and counts its end as a tap wherever
        // the finger is by then.
        touches().listen(*this, *this, 0);
    }
    bool touchBegan(const Touch& touch) override { return Rect({}, size()).contains(fromStage(touch.now)); }
    void touchEnded(const Touch&) override { ++taps; }
    void touchCancelled(const Touch&) override { ++cancels; }
};

// Rows of 100 points that are kept for ever.
struct Rows : TableSource {
    // These references keep a button alive while it is scrolled out of sight, so its state and
    // address stay the same.
    std::map<int, RefPtr<Button>> cells;
    int count = 0, asked = 0, gap = -1;
    std::function<void()> then;

    int cellCount(TableView&) override { return count; }
    Size cellSize(TableView&, int) override { return { 100, 100 }; }
    RefPtr<Node> cell(TableView&, int index) override
    {
        ++asked;
        // The hook is emptied before it runs. It may reload the table, which comes back into this
        // method and would otherwise run it again without end.
        if (then)
            std::exchange(then, nullptr)();
        if (index == gap)
            return nullptr;
        auto& cell = cells[index];
        if (!cell)
            cell = make<Button>();
        return cell;
    }
};

} // namespace

TEST_F(Lists, FollowTheFingerSlideOnAndComeBack)
{
    const auto view = make<ScrollView>(Size{ 640, 960 });
    view->setContentSize({ 640, 3000 });
    view->setDirection(ScrollDirection::Vertical);
    stage.add(view);
    Watcher watcher;
    view->setScrollListener(&watcher);
    view->setTouchWatcher(&watcher);

    stage.press({ 300, 500 });
    // 4 across and 3 down is a way of 5 points, which does not yet make a drag.
    stage.moveTo({ 304, 497 });
    EXPECT_EQ(view->offset(), Point()); // still a tap
    stage.moveTo({ 300, 600 });
    stage.moveTo({ 350, 700 });
    // The first 5 points of the way are used up by the start of the drag. From 500 to 700 that
    // leaves 195, and half of it is 97.5. The way across is ignored, as the list is vertical.
    EXPECT_EQ(view->offset(), (Point{ 0, 97.5f })); // half of what is beyond the end
    stage.lift();
    EXPECT_EQ(watcher.moves, 3);
    stage.pass(2);
    EXPECT_EQ(view->offset(), Point());

    // Returns how far the list slides after the finger is lifted, without the way of the drag
    // itself.
    const auto slideFrom = [&](float y) {
        view->setOffset({ 0, y });
        stage.drag({ 300, 500 }, { 300, 300 });
        const float left = view->offset().y;
        stage.pass(3);
        return left - view->offset().y;
    };
    EXPECT_GT(std::abs(slideFrom(-1500)), 100);
    EXPECT_EQ(view->offset().y, std::round(view->offset().y));

    // The glide is ordered while the touch ends, and it must win over the slide that the same
    // touch would start.
    watcher.ended = [&] { view->glideTo({ 0, -1000 }, 0.5f); };
    watcher.scrolls = 0;
    slideFrom(-1500);
    EXPECT_EQ(view->offset().y, -1000);
    // Half a second is 15 frames, and the listener hears of the movement in each.
    EXPECT_GE(watcher.scrolls, 15);

    // A place outside the range, set from code, stays until the finger drags.
    watcher.ended = nullptr;
    view->setOffset({ 0, 100 });
    stage.tap({ 300, 500 });
    stage.pass(1);
    EXPECT_EQ(view->offset().y, 100);
    // 10 points are enough for a drag, so on release the list returns to the nearest end of its
    // range.
    stage.drag({ 300, 500 }, { 300, 510 });
    stage.pass(2);
    EXPECT_EQ(view->offset().y, 0);
}

TEST_F(Lists, FollowTheFirstOfTwoFingers)
{
    const auto view = make<ScrollView>(Size{ 640, 960 });
    view->setContentSize({ 640, 3000 });
    view->setOffset({ 0, -500 });
    stage.add(view);
    touches().began(1, { 200, 400 });
    touches().began(2, { 300, 400 });
    // The second finger goes 200 points and is lifted. Neither may move the list or end the hold
    // of the first.
    touches().moved(2, { 300, 600 });
    touches().ended(2, { 300, 600 });
    EXPECT_EQ(view->offset().y, -500);
    touches().moved(1, { 200, 450 });
    EXPECT_GT(view->offset().y, -500);
}

TEST_F(Lists, AFingerThatStopsASlidingListTapsNothing)
{
    Rows rows;
    rows.count = 100;
    const auto table = make<TableView>(Size{ 640, 960 }, &rows);
    stage.add(table);
    table->reload();
    stage.drag({ 300, 200 }, { 300, 700 });
    // No time passes after the drag, so this touch meets a list that still slides. It stops the
    // list, and the row under it gets a cancel instead of a tap.
    stage.tap({ 300, 500 });
    const auto sum = [&](int Button::*count) {
        int result = 0;
        for (const auto& [row, button] : rows.cells)
            result += button.get()->*count;
        return result;
    };
    EXPECT_EQ(sum(&Button::cancels), 1);
    EXPECT_EQ(sum(&Button::taps), 1); // the end of the drag
    // The list stands still by now, so the same touch counts and the sum goes from 1 to 2.
    stage.tap({ 300, 500 });
    EXPECT_EQ(sum(&Button::taps), 2);
}

TEST_F(Lists, TablesKeepTheirCellsAndTheirPlace)
{
    Rows rows;
    const auto table = make<TableView>(Size{ 640, 500 }, &rows);
    stage.add(table);
    const auto other = make<Node>();
    table->add(other);
    table->reload();
    EXPECT_EQ(rows.asked, 0);

    // A short list begins on top; a longer one keeps its first shown row when it grows.
    rows.count = 2;
    table->reload();
    EXPECT_EQ(table->toStage({}).y + 500, table->shownCell(0)->toStage({ 0, 100 }).y);
    rows.count = 20;
    table->reload();
    // 20 rows of 100 points less the 500 points of the view make 1500. Row 0 is still on top, and
    // rows 0 to 4 fill the view.
    EXPECT_EQ(table->offset().y, -1500);
    EXPECT_TRUE(table->shownCell(4));
    EXPECT_FALSE(table->shownCell(5));

    Button& first = *rows.cells[0];
    first.run(moveBy(1, { 10, 0 }));
    table->setOffset({ 0, -1250 });
    EXPECT_FALSE(first.parent());
    // Row 0 has left the tree but keeps its action, so a table detaches its cells and does not
    // remove them.
    EXPECT_EQ(first.runningActions(), 1);
    rows.count = 30;
    rows.gap = 4;
    // Ten more rows change the offset that belongs to each row. The place on the stage is compared
    // instead, as that is what must not jump.
    const Point place = rows.cells[3]->toStage({});
    table->reload();
    EXPECT_EQ(rows.cells[3]->toStage({}), place);
    EXPECT_FALSE(table->shownCell(4));

    rows.count = 3;
    table->reload();
    EXPECT_EQ(table->shownCell(0), &first);
    // Three rows and the node that was added to the table by hand, which reloading leaves alone.
    EXPECT_EQ(table->content().children().size(), 4U);
    EXPECT_EQ(other->parent(), &table->content());

    rows.count = 0;
    table->reload();
    EXPECT_EQ(table->content().children().size(), 1U);
}

TEST_F(Lists, ARowKeepsItsTouchWhileTheTableReloads)
{
    Rows rows;
    rows.count = 20;
    const auto table = make<TableView>(Size{ 640, 500 }, &rows);
    stage.add(table);
    table->reload();
    // Row 0 covers the heights from 400 to 500, so its button claims this touch. The reload must
    // not take the button off the stage, or the touch would be lost before the finger lifts.
    stage.press({ 300, 450 });
    table->reload();
    stage.lift();
    EXPECT_EQ(rows.cells[0]->taps, 1);
}

TEST_F(Lists, TheSourceMayChangeTheTableWhileItIsAsked)
{
    Rows rows;
    rows.count = 20;
    const auto table = make<TableView>(Size{ 300, 300 }, &rows);
    table->setDirection(ScrollDirection::Horizontal);
    // The inner reload runs while the outer one is asking for a cell. The outer one must not go on
    // with the old count of 20, so the content ends up 10 cells wide.
    rows.then = [&] {
        rows.count = 10;
        table->reload();
    };
    table->reload();
    EXPECT_EQ(table->contentSize(), (Size{ 1000, 300 }));
    EXPECT_EQ(table->content().children().size(), 3U);

    rows.then = [&] { table->setOffset({ -450, 0 }); };
    table->reload();
    // From 450 to 750 the view cuts through cells 4 and 7, which makes 4 cells instead of 3.
    EXPECT_EQ(table->content().children().size(), 4U);
    EXPECT_EQ(table->shownCell(4), rows.cells[4].get());
    EXPECT_EQ(table->cellPlace(4), Rect(400, 0, 100, 300));

    rows.then = [&] { table->setSource(nullptr); };
    table->setOffset({ 0, 0 });
    table->reload();
    EXPECT_TRUE(table->content().children().empty());
}

TEST_F(Lists, WhoHearsOfAListMayRemoveItOrBeGone)
{
    struct Remover : Object, Watcher {
        // The count is written after the removal. It must stay at 1, as a list that is off the
        // stage has to break off its movement.
        void scrolled(ScrollView& view) override { view.remove(), ++scrolls; }
    };
    const std::function<void(TableView&)> movements[] = {
        [this](TableView&) {
            stage.drag({ 300, 100 }, { 300, 400 });
        },
        [](TableView& table) {
            table.glideTo({ 0, 0 }, 0.2f);
        },
        [](TableView& table) {
            table.setOffset({ 0, 0 });
        },
    };
    for (const auto& move : movements) {
        Rows rows;
        rows.count = 100;
        const auto table = make<TableView>(Size{ 640, 500 }, &rows);
        table->reload();
        auto remover = make<Remover>();
        table->setScrollListener(remover.get());
        stage.add(table);
        move(*table);
        stage.pass(1);
        EXPECT_EQ(remover->scrolls, 1);
        EXPECT_FALSE(table->parent());

        // The table still has the remover as its listener and must notice that it is gone.
        remover = nullptr;
        stage.add(table);
        table->setOffset({ 0, -9000 });
        // Set after the jump to -9000, so that it goes off when the movement itself asks for a new
        // row.
        rows.then = [&] { table->remove(); };
        move(*table);
        stage.pass(1);
        EXPECT_FALSE(table->parent());
    }
}

TEST_F(Lists, AFingerScrollsOneOfTwo)
{
    const auto list = [](float height, ScrollDirection direction) {
        const auto view = make<ScrollView>(Size{ 640, height });
        view->setDirection(direction);
        view->setContentSize({ 2000, 2000 });
        view->setOffset({ 0, -500 });
        return view;
    };
    const auto outer = list(960, ScrollDirection::Vertical);
    stage.add(outer);
    // The finger moves upwards in all three cases. The inner list takes it if it can scroll that
    // way; one whose content is shorter than its 400 points, or which is horizontal, leaves it to
    // the outer list.
    const struct {
        ScrollDirection direction;
        Size content;
        Point moved; // the inner one in x, the outer one in y
    } cases[] = {
        { ScrollDirection::Vertical, { 640, 2000 }, { 45, 0 } },
        { ScrollDirection::Vertical, { 640, 100 }, { 0, 45 } },
        { ScrollDirection::Horizontal, { 2000, 400 }, { 0, 45 } },
    };
    for (const auto& [direction, content, moved] : cases) {
        const auto inner = list(400, direction);
        inner->setContentSize(content);
        inner->setPosition({ 0, 700 });
        outer->add(inner);
        const Point before{ inner->offset().y, outer->offset().y };
        stage.press({ 300, 400 });
        stage.moveTo({ 304, 450 });
        // 50 points less the 5 that start a drag are 45, and just one of the two lists gets them.
        EXPECT_EQ((Point{ inner->offset().y, outer->offset().y }), before + moved);
        stage.lift();
        // Takes out what was added to the list, but leaves the list's own content node in place.
        outer->removeChildren();
        outer->setOffset({ 0, -500 });
        EXPECT_FALSE(inner->parent());
        EXPECT_TRUE(outer->content().parent());
    }
}
