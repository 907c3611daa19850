/*
 * Drives what the screens share (button locks, questions, pop-ups, lists and a countdown) with
 * taps and with time that passes on request, and checks what a player would see. Tests with a
 * GameStage open the game's own screens, read in game.network.sent what a tap has asked, and let
 * the answers come with rest(); pass() and step() move on by a set time or a frame, so a test can
 * look while an answer is still due. The list tests and one pop-up test build small layouts in
 * code and put them on a bare stage instead.
 */
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/motion/Countdown.h"
#include "game/NetManager/NetEvents.h"
#include "game/UILayer/ModelLayerBase.h"
#include "game/UILayer/UILayerBase.h"
#include "names/Arena.h"
#include "names/ArenaGuard.h"
#include "names/BuyBox.h"
#include "names/BuyItem.h"
#include "names/CenterMenu.h"
#include "names/NewTask.h"
#include "tests/screens/GameStage.h"
#include "tests/screens/PlayedLayer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::StartsWith;

// What every screen builds on: see game/UILayer/Screen.h.

// --- Waiting for the server -------------------------------------------------------------------------------

TEST(Locks, AButtonThatPaysWaitsByItselfInAListForItsRowAlone)
{
    GameStage game;
    game.open("CenterMenu");
    DB::handler<DB::IArenaHandler>()->requestMyGuards();
    game.open("ArenaGuard");
    const UI::KsTableView& guards = *game.layer("ArenaGuard")->getTableViewById(ArenaGuard::Guards);
    game.network.sent.clear();
    // The first tap on row 0 asks and locks that button, so the second does nothing. Row 2 has its
    // own lock and asks too; the last tap shows that this has not freed row 0. Four taps make two
    // requests.
    for (const int row : { 0, 0, 2, 0 })
        game.tap(*guards.cellAtIndex(row)->getControllById(ArenaGuard::Send));
    EXPECT_EQ(game.network.sent.size(), 2U);
}

// Buys once, then sends a message by hand that names a chosen request as its cause. An answer
// frees the button if it belongs to this purchase; the same message caused by an earlier request
// does not. CardLocked has the right cause but is not what the button waits for, so the lock
// stays.
TEST(Locks, WaitForWhatTheScreenSays)
{
    const struct {
        const char* what;
        int message;
        unsigned before; // so many requests before this one caused it
        bool frees;
    } cases[] = {
        { "an earlier refusal", DB::AnswerRefused, 1, false },
        { "its refusal", DB::AnswerRefused, 0, true },
        { "what came of an earlier request", DB::FastBuyDone, 1, false },
        { "what came of it", DB::FastBuyDone, 0, true },
        { "the line breaks", NET::ConnectionBroken, 0, true },
        { "another message", DB::CardLocked, 0, false },
    };
    for (const auto& [what, message, before, frees] : cases) {
        GameStage game;
        game.open("BuyItem", "8");
        const UI::KsControllBase& buy = *game.layer("BuyItem")->getControllById(BuyItem::BuyOne);
        game.network.sent.clear();
        for (int tap = 0; tap < 3; ++tap)
            game.tap(buy);
        // An ASSERT, because the cause below is counted back from the last request, which has to
        // be the purchase.
        ASSERT_EQ(game.network.sent.size(), 1U);
        // A screen that shows itself anew does not free the button.
        game.layer("BuyItem")->enableCtrlById(BuyItem::BuyOne, true);
        EXPECT_FALSE(buy.getCtrlIsEnable());

        {
            // With 0 the cause is the purchase itself, with 1 the request before it. The object
            // lives to the end of this block, so it covers the message but not the time that
            // passes afterwards.
            const Cause cause(DB::requests().last() - before);
            notifyMsg(message, nullptr, 2);
        }
        game.pass(0.5f); // no sooner than a double click is over
        EXPECT_EQ(buy.getCtrlIsEnable(), frees) << what;
        // The answer to the purchase itself arrives here, and must free the button also where the
        // message by hand did not.
        game.rest();
        EXPECT_TRUE(buy.getCtrlIsEnable()) << what; // the answer came
    }
}

TEST(Locks, ADoubleClickPaysOnceAlsoWhenTheAnswerIsQuicker)
{
    GameStage game;
    game.open("BuyBox");
    game.network.sent.clear();
    // Taken once, so both taps hit the same spot whatever the answer does to the box. The answer
    // is delivered between them, so the lock that waits for it cannot be what stops the second
    // tap.
    const engine::Point buy = middleOf(*game.layer("BuyBox")->getControllById(BuyBox::Buy));
    game.TestStage::tap(buy);
    game.network.deliver();
    game.TestStage::tap(buy);
    EXPECT_EQ(game.network.sent.size(), 1U);
}

TEST(Locks, OutliveThePageUntilTheAnswer)
{
    GameStage game;
    // Looks the button up anew on each call: the box is destroyed and shown again below, and a
    // reference kept from before would belong to the old one.
    const auto buy = [&] { return game.layer("BuyBox")->getControllById(BuyBox::Buy); };
    game.open("CenterMenu");
    game.open("BuyBox");
    game.tap(*buy());
    UI::LayerBase::destroyLayer("BuyBox");
    game.step();
    UI::LayerBase::showLayer("BuyBox");
    // Longer than a double click lasts, so a button that is still locked is waiting for the
    // answer.
    game.pass(1);
    EXPECT_FALSE(buy()->getCtrlIsEnable());
    game.rest();
    EXPECT_TRUE(buy()->getCtrlIsEnable());
}

// What was asked on an earlier visit to a page says how things stand, but takes nobody along.
TEST(Answers, MoveOnlyTheOpeningThatHasAsked)
{
    GameStage game;
    game.open("CenterMenu");
    // Passes one second instead of resting, since rest() would let an answer in that the second
    // round needs to be still on its way.
    const auto showQuests = [&] {
        UI::LayerBase::showUI(UI::PageNewTask);
        game.pass(1);
    };
    // In the first round he stays, and the answer takes him off the page. In the second he leaves
    // and returns before it comes, and the page must still be there.
    for (const bool leaves : { false, true }) {
        showQuests();
        game.rest();
        game.tap("NewTask", NewTask::Daily);
        if (leaves) {
            UI::LayerBase::showUI(UI::PageCenterMenu);
            game.pass(1);
            showQuests();
        }
        game.rest();
        EXPECT_EQ(game.layer("NewTask") != nullptr, leaves);
    }
}

// He has left since, so it would lead him nowhere.
TEST(Answers, ThatOnlyLeadOnAreNotWaitedForOnTheNextVisit)
{
    GameStage game;
    game.open("CenterMenu");
    game.tap("CenterMenu", CenterMenu::Dragon);
    for (const int page : { UI::PageArena, UI::PageCenterMenu }) {
        UI::LayerBase::showUI(page);
        game.pass(1);
    }
    // If the lock of the first tap had outlived the visit, this tap would ask nothing and the city
    // would not open.
    game.tap("CenterMenu", CenterMenu::Dragon);
    game.rest();
    EXPECT_TRUE(game.layer("ConsortiaDragonCity"));
}

TEST(Answers, OfAnEarlierVisitOpenNoRanking)
{
    GameStage game;
    game.open("Arena");
    // Leaving comes first because the other round ends with the ranking open, and nothing here
    // closes it again.
    for (const bool leaves : { true, false }) {
        game.tap("Arena", Arena::Ranking);
        if (leaves)
            for (const int page : { UI::PageCenterMenu, UI::PageArena }) {
                UI::LayerBase::showUI(page);
                game.pass(1);
            }
        game.rest();
        EXPECT_EQ(game.layer("ArenaRank") == nullptr, leaves);
    }
}

TEST(Locks, NothingIsLockedWhenNothingWasAsked)
{
    GameStage game;
    game.open("BuyBox");
    game.step();
    UI::LayerBase* box = game.layer("BuyBox");
    // No request precedes this call in its frame, so no CardBagBought is to be expected. A lock
    // set here would have nothing to end it.
    box->lockUntil({ BuyBox::Buy, BuyBox::Cancel }, { DB::CardBagBought });
    EXPECT_TRUE(box->getControllById(BuyBox::Buy)->getCtrlIsEnable());
}

// --- Questions --------------------------------------------------------------------------------------------

TEST(Questions, WhatIsMissingLeadsToWhereItIsFound)
{
    GameStage game;
    DB::PlayerInfo& player = *DB::handler<DB::IPlayerInfoHandler>()->GetPlayerInfo();
    game.screens.opened.clear();
    // The exact sum is still enough; one more gold is refused and raises the question that is
    // answered next.
    EXPECT_TRUE(UI::canPay(player.getGold()));
    EXPECT_FALSE(UI::canPay(player.getGold() + 1));
    game.screens.answer(UI::BoxOk); // later
    EXPECT_THAT(game.screens.opened, ElementsAre());
    // Answers the same question a second time, with its other button. One question can thus be
    // tried both ways.
    game.screens.answer(UI::BoxContinue);

    EXPECT_TRUE(UI::hasRoomInBags());
    const auto setBags = [&](int cards, int equips) {
        Json::Value sizes;
        sizes["cardBpCount"] = cards;
        sizes["equipBpCount"] = equips;
        player.updateByJsonValue(sizes);
    };
    // One bag is without room and the other has plenty, so the question must be about the full
    // one. The second call turns this round.
    setBags(0, 1000);
    EXPECT_FALSE(UI::hasRoomInBags());
    const auto leadsTo = [&game](int button, int page) {
        game.screens.answer(button);
        EXPECT_EQ(UI::UIMapInstance::shareInstance()->getUIByPos(0), page);
    };
    game.screens.answer(UI::BoxOk);
    leadsTo(UI::BoxContinue, UI::PageCardStrength);
    setBags(1000, 0);
    EXPECT_FALSE(UI::hasRoomInBags());
    leadsTo(UI::BoxOk, UI::PageEquipcompose);
    leadsTo(UI::BoxContinue, UI::PageEquipResolveMenu);
    // The list was cleared at the start and not since. ElementsAre also fails on an extra entry or
    // another order.
    EXPECT_THAT(game.screens.opened, ElementsAre("page 33 3", "layer BuyBox"));
}

TEST(Questions, DieWithTheirScreen)
{
    GameStage game;
    game.open("BuyBox");
    int yes = 0;
    game.layer("BuyBox")->ask("?", [&] { ++yes; });
    game.screens.answer(UI::BoxCancel);
    EXPECT_EQ(yes, 0);
    game.screens.answer(UI::BoxOk);
    EXPECT_EQ(yes, 1);
    // Cancel closes the box that has asked. The last answer then finds no screen to act for, so
    // the count stays at 1 and no callback reaches into a layer that is gone.
    game.tap("BuyBox", BuyBox::Cancel);
    game.rest();
    game.screens.answer(UI::BoxOk);
    EXPECT_EQ(yes, 1);
}

// --- Pop-ups ----------------------------------------------------------------------------------------------

TEST(PopUps, OpenAndCloseAsTheirLayoutSays)
{
    // At 0 seconds the tap itself must take the box off the stage; OpensZoom is still there after
    // the tap and gone a second later. After two frames only OpensAtOnce has its full size.
    const struct {
        LayerData::Opening opening;
        bool isLarge; // after two frames
        float closes = 0; // seconds
    } cases[] = { { LayerData::OpensAtOnce, true }, { LayerData::OpensScale, false },
        { LayerData::OpensGrow, false }, { LayerData::OpensZoom, false, 1 } };
    engine::TestStage stage;
    for (const auto& [opening, isLarge, closes] : cases) {
        Layout layout;
        layout.layer->opens = static_cast<short>(opening);
        layout.add<ButtonData>(ControlType::Button, 1, { 200, 400, 100, 100 }).closes = 1;
        // Held here as well, so the box can still be asked for its parent after it has left the
        // stage.
        const auto box = engine::make<PlayedLayer<UI::ModelLayerBase>>();
        box->initLayer("Played", nullptr, layout.layer);
        stage.add(box);
        stage.step();
        stage.step();
        EXPECT_EQ(box->scaleX() == 1, isLarge) << opening;
        stage.pass(2);
        EXPECT_EQ(box->scaleX(), 1) << opening;
        const engine::Point button = middleOf(*box->getControllById(1));
        stage.tap(button);
        EXPECT_THAT(box->take(), StartsWith("click 1"));
        EXPECT_EQ(box->parent() != nullptr, closes > 0) << opening;
        // take() empties what it returns, so the earlier click cannot show up again. A box that is
        // still shrinking must not accept a second click.
        stage.tap(button);
        EXPECT_EQ(box->take(), "") << "it closes already";
        stage.pass(closes);
        EXPECT_FALSE(box->parent()) << opening;
    }
}

// The touch lands near a corner of the stage and presses no button. The cast picks the base
// class's tap, which takes a point.
TEST(PopUps, CloseWithATouchBesideTheirButtons)
{
    GameStage game;
    game.open("onecard");
    static_cast<engine::TestStage&>(game).tap({ 20, 20 });
    game.rest();
    EXPECT_FALSE(game.layer("onecard"));
}

// --- Lists ------------------------------------------------------------------------------------------------

namespace {

// Neighbours must stay in this order, because the tests compute ids: Left + 1 is Right, BuyLeft +
// 1 is BuyRight, and FirstDot + 2 is ThirdDot.
enum : UI::ControlId {
    List = 1,
    Cell,
    Left,
    Right,
    BuyLeft,
    BuyRight,
    Nothing,
    FirstDot,
    SecondDot,
    ThirdDot
};

// A page with one list over a made-up number of things. A test first adds its controls to the
// layout, then calls open(), which builds the page from it. Later it changes things and reloads,
// and reads in filled which indexes were filled again.
struct Lists : testing::Test {
    engine::TestStage stage;
    engine::RefPtr<PlayedLayer<UI::UILayerBase>> page = engine::make<PlayedLayer<UI::UILayerBase>>();
    Layout layout;
    int things = 3;
    std::vector<int> filled;

    Lists() { Kestrin::KSTemplate::sharedTemplateWithGtsFile("game_data/gui_iphone.gts"); }

    void open(UI::ListContent more)
    {
        layout.add<DummyData>(ControlType::Dummy, Nothing, { 20, 600, 400, 40 });
        page->initLayer("Played", nullptr, layout.layer);
        // Asked through the fixture and not copied, so a changed number counts from the next
        // reload on.
        more.count = [this] { return things; };
        more.fill = [this](UI::KsTableViewCell&, int index) { filled.push_back(index); };
        more.empty = Nothing;
        page->setList({ List }, std::move(more));
        stage.add(page);
        stage.step();
    }
    bool isShown(UI::ControlId id) { return page->getControllById(id)->visible(); }
};

} // namespace

TEST_F(Lists, ColumnsCountByThings)
{
    auto& list = layout.add<TableViewData>(ControlType::TableView, List, { 20, 200, 400, 300 });
    auto& cell =
        layout.add<TableViewCellData>(ControlType::TableViewCell, Cell, { 20, 200, 400, 100 }, &list);
    for (const int column : { 0, 1 }) {
        // The first column begins at x 20 and the second at 220; together they cover the 400 of
        // the cell.
        const engine::Rect box{ 20 + 200.0f * static_cast<float>(column), 200, 200, 100 };
        auto& place =
            layout.add<DummyData>(ControlType::Dummy, static_cast<UI::ControlId>(Left + column), box, &cell);
        layout.add<ButtonData>(
            ControlType::Button, static_cast<UI::ControlId>(BuyLeft + column), box, &place);
    }
    open({ .columns = { Left, Right } });
    const UI::KsTableView& shown = *page->getTableViewById({ List });
    // Three things in two columns make two rows. Filling goes by thing, so there is no index 3,
    // and the right place of the second row is hidden. Its left button reports thing 1 * 2 + 0 =
    // 2.
    EXPECT_THAT(filled, ElementsAre(0, 1, 2));
    EXPECT_FALSE(shown.cellAtIndex(1)->getControllById(Right)->visible());
    stage.tap(middleOf(*shown.cellAtIndex(1)->getControllById(BuyLeft)));
    EXPECT_EQ(page->take(), "click " + std::to_string(BuyLeft) + " 2");

    EXPECT_FALSE(isShown(Nothing));
    things = 0;
    page->reloadLists();
    EXPECT_TRUE(isShown(Nothing));
    things = 1;
    page->reloadLists();
    EXPECT_FALSE(isShown(Nothing));
}

TEST_F(Lists, ARowThatIsGoneSlidesOut)
{
    auto& list = layout.add<TableViewData>(ControlType::TableView, List, { 20, 200, 400, 300 });
    layout.add<TableViewCellData>(ControlType::TableViewCell, Cell, { 20, 200, 400, 100 }, &list);
    open({});
    const UI::KsTableViewCell& row = *page->getTableViewById({ List })->cellAtIndex(1);
    const engine::Point home = row.position();
    int gone = 0;
    // The number falls in the callback, once the row is out. Until then the list still counts
    // three and the row keeps its place.
    page->slideRowOut({ List }, 1, [&] {
        ++gone;
        --things;
    });
    stage.pass(0.1f);
    EXPECT_LT(row.position().x, home.x);
    filled.clear();
    stage.pass(0.3f);
    EXPECT_EQ(gone, 1);
    EXPECT_EQ(row.position(), home);
    // One refill with the two that are left; the cell that slid out is back at its place and shows
    // another row.
    EXPECT_THAT(filled, ElementsAre(0, 1));
}

TEST_F(Lists, WhatIsGoneIsFoundByItsId)
{
    auto& list = layout.add<TableViewData>(ControlType::TableView, List, { 20, 200, 400, 300 });
    layout.add<TableViewCellData>(ControlType::TableViewCell, Cell, { 20, 200, 400, 100 }, &list);
    std::vector<unsigned> ids{ 7, 8, 9 };
    open({ .id = [&ids](int row) { return ids[static_cast<std::size_t>(row)]; } });
    const UI::KsTableView& table = *page->getTableViewById({ List });
    const engine::Point home = table.cellAtIndex(0)->position();
    // The id is erased before the slide, so the row can no longer be found in the data, only by
    // the id its cell still shows.
    const auto remove = [&](unsigned id) {
        std::erase(ids, id);
        --things;
        page->slideOut({ List }, id);
        stage.pass(0.1f);
    };
    remove(7);
    remove(8);
    stage.pass(0.05f); // the first has left
    // Row 7 has left while 8 is still on its way. The table is not refilled in between, or 8 would
    // lose its cell in the middle of the slide and 9 would jump up.
    EXPECT_LT(table.cellAtIndex(1)->position().x, home.x);
    EXPECT_EQ(table.cellAtIndex(2)->position().x, home.x);
    stage.pass(0.3f);
    EXPECT_EQ(table.cellAtIndex(0)->position(), home);
    EXPECT_EQ(table.cellAtIndex(0)->shownId, 9u);
}

TEST_F(Lists, RowsThatSlideGoToTheirNewPlaces)
{
    auto& list = layout.add<TableViewData>(ControlType::TableView, List, { 20, 200, 400, 300 });
    layout.add<TableViewCellData>(ControlType::TableViewCell, Cell, { 20, 200, 400, 100 }, &list);
    open({});
    UI::KsTableView& table = *page->getTableViewById({ List });
    // Both slides are interrupted by a reload that adds two rows, from three to five and then to
    // seven. Row 2 must not end at the place it was heading for before.
    for (const auto slide : { &UI::KsTableView::runEnterCellAction, &UI::KsTableView::runExitCellAction }) {
        (table.*slide)();
        stage.pass(0.1f);
        things += 2; // more arrive meanwhile
        page->reloadLists();
        stage.pass(1);
        const engine::Rect place = table.list().cellPlace(2);
        EXPECT_EQ(table.cellAtIndex(2)->position(), (engine::Point{ place.x, place.y }));
    }
}

TEST_F(Lists, TurnWholePagesWithADotForEach)
{
    auto& list = layout.add<TableViewData>(ControlType::TableView, List, { 20, 200, 400, 300 });
    list.horizontal = 1;
    // As large as the list itself, so one row is one page and a turn moves the offset by 400.
    layout.add<TableViewCellData>(ControlType::TableViewCell, Cell, { 20, 200, 400, 300 }, &list);
    for (const int dot : { 0, 1, 2 })
        layout.add<ImageData>(ControlType::Image, static_cast<UI::ControlId>(FirstDot + dot),
            { 100 + 30.0f * static_cast<float>(dot), 520, 20, 20 });
    things = 2;
    open({ .turnsPages = true, .dots = { FirstDot, SecondDot, ThirdDot } });
    EXPECT_TRUE(isShown(SecondDot));
    EXPECT_FALSE(isShown(ThirdDot));

    // Each drag starts from the page where the last one ended. Going 50 springs back and 90 turns,
    // in both directions, so the limit lies between them.
    const auto offsetAfter = [this](float way) {
        const engine::Point middle = middleOf(*page->getControllById(List));
        stage.drag(middle, middle + engine::Point{ way, 0 });
        stage.pass(1);
        return page->getTableViewById({ List })->list().offset().x;
    };
    EXPECT_EQ(offsetAfter(-50), 0); // no swipe
    EXPECT_EQ(offsetAfter(-90), -400);
    EXPECT_EQ(offsetAfter(50), -400);
    EXPECT_EQ(offsetAfter(90), 0);
}

// --- Time -------------------------------------------------------------------------------------------------

TEST(Countdowns, GoOnInTheBackground)
{
    GameStage game;
    auto* system = DB::handler<DB::ISystemInfoHandler>();
    std::vector<unsigned> shown;
    int over = 0;
    // Declared after the things its callbacks write to, so it is destroyed before them.
    UI::Countdown left;
    left.startFor(
        3600, [&](unsigned seconds) { shown.push_back(seconds); }, [&] { ++over; });
    // A little over two seconds, so the check does not fall on the very moment of a tick. The full
    // 3600 is told at the start.
    game.pass(2.1f);
    EXPECT_THAT(shown, ElementsAre(3600, 3599, 3598));
    // The clock jumps past the 3598 seconds that are left. The rest must stop at 0, as an unsigned
    // difference below that would wrap to a huge number, and the end is told once.
    system->setServerTime(system->getServerTime() + 7200);
    game.pass(2);
    EXPECT_EQ(shown.back(), 0U);
    EXPECT_EQ(over, 1);
    EXPECT_FALSE(left.running());
}
