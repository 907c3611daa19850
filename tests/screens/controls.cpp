/*
 * Plays fingers on a stage over one hand-built layout and compares what the page was told with an
 * expected string. The fixture puts a page with that layout on the stage for each test. A test
 * then presses, drags or lets time pass, and take() hands over the notes gathered since it was
 * last called, so notes left untaken would turn up in the next comparison. Finger positions are
 * worked out from the controls as they stand at that moment, so they follow a control that was
 * moved, swapped or scrolled.
 */
#include "game/UILayer/UILayerBase.h"
#include "tests/screens/PlayedLayer.h"

#include <gtest/gtest.h>

namespace {

// The notes name controls by these numbers: "click 3" is a click on Held, "click 9 2" one on
// RowButton in row 2.
constexpr UI::Id<UI::KsButtonControll> Plain{ 1 }, Double{ 2 }, Held{ 3 }, Disabled{ 4 }, RowButton{ 9 };
constexpr UI::Id<UI::KsCheckButton> Left{ 5 }, Right{ 6 };
constexpr UI::Id<UI::KsTableView> List{ 7 }, Paged{ 11 };
constexpr UI::Id<UI::KsTableViewCell> Cell{ 8 }, FirstCell{ 12 };
constexpr UI::Id<UI::KsLabelControll> RowText{ 10 };

// The order of adding matters where children are addressed by position: in List the Cell comes
// first, with RowButton before RowText, and FirstCell second.
Layout controls()
{
    Layout layout;
    layout.add<ButtonData>(ControlType::Button, Plain, { 20, 20, 100, 50 });
    layout.add<ButtonData>(ControlType::Button, Double, { 140, 20, 100, 50 }).doubleClick = true;
    layout.add<ButtonData>(ControlType::Button, Held, { 260, 20, 100, 50 });
    layout.add<ButtonData>(ControlType::Button, Disabled, { 380, 20, 100, 50 }).enabled = false;
    for (const auto id : { Left, Right }) {
        auto& check = layout.add<CheckButtonData>(
            ControlType::CheckButton, id, { id == Left ? 20.f : 140.f, 100, 100, 50 });
        check.group = 3;
        check.checked = id == Left;
        // A tap on the checked one must leave it checked, or the group could end up with none.
        check.mayUncheck = false;
    }
    auto& list = layout.add<TableViewData>(ControlType::TableView, List, { 20, 200, 400, 300 });
    auto& cell =
        layout.add<TableViewCellData>(ControlType::TableViewCell, Cell, { 20, 200, 400, 100 }, &list);
    layout.add<ButtonData>(ControlType::Button, RowButton, { 300, 220, 100, 60 }, &cell);
    layout.add<LabelData>(ControlType::Label, RowText, { 40, 220, 200, 60 }, &cell).fontSize = 30;
    layout.add<TableViewCellData>(ControlType::TableViewCell, FirstCell, { 20, 200, 400, 100 }, &list);
    auto& paged = layout.add<TableViewData>(ControlType::TableView, Paged, { 20, 600, 400, 300 });
    paged.paged = true;
    layout.add<TableViewCellData>(ControlType::TableViewCell, 0, { 20, 600, 400, 100 }, &paged);
    return layout;
}

class Page : public PlayedLayer<UI::UILayerBase> {
public:
    int rows = 40, fills = 0;
    bool refuses = false, hasFirstCell = false;

    bool onButtonTouchBegin(UI::ControlId, const char*, int) override { return !refuses; }
    int GetTableViewCellsNumber(UI::ControlId) override { return rows; }
    UI::ControlId getTableViewCellCtrlId(UI::ControlId list, int row) override
    {
        // Zero names no kind of its own. The list then takes its first cell, so row 1 still
        // becomes a Cell when row 0 is a FirstCell.
        return list == List && row == 0 && hasFirstCell ? FirstCell : UI::ControlId(0);
    }
    void FillTableViewCellData(UI::ControlId, UI::KsTableViewCell& cell, int row) override
    {
        ++fills;
        cell.setLabelString(RowText, row);
    }
};

// Its buttons can be dragged onto each other.
class LineUp : public Page {
public:
    LineUp() { setDragOn(true); }
    // The node returned is what follows the finger. An empty one is enough here, as only the notes
    // are compared.
    engine::RefPtr<engine::Node> getTrackNode(UI::KsControllBase& control) override
    {
        note("drag", control.getControlId());
        return engine::make<engine::Node>();
    }
    void onTrackEnd(engine::Node* node, UI::KsControllBase* target) override
    {
        // A drop on nothing has no target and is noted with 0.
        note(node ? "drop" : "end", target ? target->getControlId() : 0);
    }
};

struct Controls : testing::Test {
    engine::TestStage stage;
    engine::RefPtr<Page> page = engine::make<Page>();

    Controls()
    {
        page->initLayer("Played", nullptr, controls().layer);
        stage.add(page);
        stage.step();
    }

    engine::Point at(UI::ControlId id) { return middleOf(*page->getControllById(id)); }
    // Returns just the notes of this tap if the earlier ones were taken before.
    std::string tap(UI::ControlId id)
    {
        stage.tap(at(id));
        return page->take();
    }
};

TEST_F(Controls, ButtonsTellWhatTheFingerDid)
{
    EXPECT_EQ(tap(Plain), "click 1");
    EXPECT_EQ(tap(Disabled), "");

    // The second tap makes the pair a double click. The third begins anew and stays silent,
    // because a second one could still follow; only after 0.4 seconds does it count as a single
    // click.
    tap(Double);
    EXPECT_EQ(tap(Double), "double 2");
    EXPECT_EQ(tap(Double), "");
    stage.pass(0.4f);
    EXPECT_EQ(page->take(), "click 2");

    page->getButtonById(Held)->setKeepTime(0.2f);
    stage.press(at(Held));
    // With a keep time of 0.2, holding for 0.7 seconds passes 0.2, 0.4 and 0.6, hence three notes
    // that count upwards. The click comes only with the lift.
    stage.pass(0.7f);
    stage.lift();
    EXPECT_EQ(page->take(), "held 3 1, held 3 2, held 3 3, click 3, left 3");

    stage.press(at(Plain));
    // A finger that has left its button clicks neither that one nor the one it is lifted over.
    stage.moveTo(at(Disabled));
    stage.lift();
    EXPECT_EQ(page->take(), "off 1, off 1");
}

TEST_F(Controls, AButtonThatLosesTheFingerIsNotHeldAnyMore)
{
    page->getButtonById(Held)->setKeepTime(0.2f);
    // Taken beforehand, because the button is hidden while the finger is still down.
    const engine::Point held = at(Held);
    stage.press(held);
    page->showCtrlById(Held, false);
    stage.lift();
    page->showCtrlById(Held, true);
    page->take();
    // One second is five keep times, so a button that still believed itself held would have noted
    // something.
    stage.pass(1);
    EXPECT_EQ(page->take(), "");

    // Now the page itself turns the press down, and holding must not begin at all.
    page->refuses = true;
    stage.press(held);
    stage.pass(1);
    EXPECT_EQ(page->take(), "");
    stage.lift();
}

TEST_F(Controls, ACopyOfControlsGetsIdsOfItsOwn)
{
    const auto copy = page->getControllById(List)->coloneControlData();
    EXPECT_TRUE(page->checkValidCtrlId(*copy));
    EXPECT_EQ(copy->id, 1001);
    // The ids are given parent first, then child by child: list 1001, Cell 1002, RowButton 1003,
    // RowText 1004.
    EXPECT_EQ(copy->children.at(0)->children.at(1)->id, 1004);
}

TEST_F(Controls, TwoButtonsTakeEachOthersPlace)
{
    const engine::Point place = at(Plain);
    page->getControllById(Plain)->swapControlData(*page->getControllById(Held));
    EXPECT_EQ(at(Held), place);
    // The ids move along with the buttons, so each tap finds its button at the new place and still
    // tells the old number.
    EXPECT_EQ(tap(Held), "click 3");
    EXPECT_EQ(tap(Plain), "click 1");
}

TEST_F(Controls, ALabelKnowsWhatItHasRoomFor)
{
    const UI::KsLabelControll& label = *page->getTableViewById(List)->cellAtIndex(0)->getLabelById(RowText);
    EXPECT_TRUE(label.canShowCompleteText("关羽"));
    // Twenty characters at size 30 need about 600 units in a row. The label is 200 wide and 60
    // high, room for roughly two lines of six.
    EXPECT_FALSE(label.canShowCompleteText("关羽张飞赵云马超黄忠关羽张飞赵云马超黄忠"));
}

TEST_F(Controls, OneOfAGroupIsChecked)
{
    EXPECT_EQ(tap(Right), "check 6");
    EXPECT_TRUE(page->getCheckButtonById(Right)->getCheckState());
    EXPECT_FALSE(page->getCheckButtonById(Left)->getCheckState());
    EXPECT_EQ(tap(Right), "check 6");
    EXPECT_TRUE(page->getCheckButtonById(Right)->getCheckState());
}

TEST_F(Controls, AListTurnsItsPageOnlyForAWholeSwipe)
{
    UI::KsTableView& list = *page->getTableViewById(Paged);
    // Zero only says that row 15 has no cell yet.
    const auto firstRow = [&] { return list.cellAtIndex(15) ? 15 : 0; };
    const engine::Point start = at(Paged);
    stage.press(start);
    stage.moveTo(start - engine::Point(100, 0));
    // The same 100 units are swiped both times. Here the touch is cancelled before the lift, so
    // the page must stay.
    engine::touches().cancelAll();
    stage.lift();
    EXPECT_EQ(firstRow(), 0);
    stage.drag(start, start - engine::Point(100, 0));
    EXPECT_EQ(firstRow(), 15);
}

TEST_F(Controls, AListSharesItsTouchesWithTheButtonsOfItsRows)
{
    UI::KsTableView& list = *page->getTableViewById(List);
    const auto button = [&](int row) { return middleOf(*list.cellAtIndex(row)->getButtonById(RowButton)); };

    stage.tap(button(2));
    EXPECT_EQ(page->take(), "click 9 2");
    EXPECT_EQ(list.getTouchedCell(), list.cellAtIndex(2));

    // The drag starts on a button and ends on another, yet it belongs to the list and must not
    // click.
    stage.drag(button(2), button(0));
    EXPECT_EQ(page->take().find("click"), std::string::npos);
    stage.pass(2);
    // The list is 300 high, so 150 from its middle is its edge: row 0 has been scrolled out beyond
    // it.
    EXPECT_GT(button(0).y, at(List).y + 150);
    EXPECT_EQ(list.cellAtIndex(2)->getLabelById(RowText)->getContent(), "2");

    page->showTableViewCellAtIndex(List, 39, false);
    // The jump needs a step before the last row can be found under the finger.
    stage.step();
    stage.tap(button(39));
    EXPECT_EQ(page->take(), "click 9 39");
}

TEST_F(Controls, ARowThatBecomesAnotherKindIsMadeAnew)
{
    UI::KsTableView& list = *page->getTableViewById(List);
    page->hasFirstCell = true;
    list.refreshVisibleCell();
    EXPECT_EQ(list.cellAtIndex(0)->getControlId(), FirstCell);
    EXPECT_EQ(list.cellAtIndex(1)->getControlId(), Cell);
}

TEST_F(Controls, ButtonsAreDraggedOntoEachOther)
{
    const auto lineUp = engine::make<LineUp>();
    lineUp->initLayer("Played", nullptr, controls().layer);
    // This layer lies over the fixture's page and has the same layout, so at() still gives the
    // right places although it asks the other page.
    stage.add(lineUp);
    for (const auto id : { Plain, Held })
        lineUp->getControllById(id)->setCanTracked(true);
    stage.drag(at(Plain), at(Held));
    EXPECT_EQ(lineUp->take(), "off 1, drag 1, drop 3");
    stage.drag(at(Plain), { 320, 20 });
    EXPECT_EQ(lineUp->take(), "off 1, drag 1, drop 0");
    stage.tap(at(Plain));
    EXPECT_EQ(lineUp->take(), "click 1");
}

} // namespace
