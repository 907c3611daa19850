/*
 * Plays the game through its screens: a test taps controls on a stage, lets the stage settle with
 * rest(), and compares the open layers, the data handlers and the requests the network recorded.
 * Player data is changed on the network side with set(), and the screens have to pick it up
 * through their own requests. The first tests cover quests and daily tasks, including double taps,
 * a broken line and late answers. The Ways tests share a fixture that follows quests and guide
 * entries to their pages, and they check that Back retraces the path. Most steps depend on the
 * page left open by the step before, so their order matters.
 */
#include "game/DBManager/common/CardInfo/CardInfo.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/ITaskHandler.h"
#include "game/UIManager/Controls.h"
#include "names/AbyssUnderGround.h"
#include "names/ActivityHall.h"
#include "names/Arena.h"
#include "names/ArenaOfficer.h"
#include "names/ArenaShop.h"
#include "names/BottomMenu.h"
#include "names/CAchievement.h"
#include "names/CardAdvance.h"
#include "names/CardDiscipline.h"
#include "names/CardEvolution.h"
#include "names/CardHouse.h"
#include "names/CardReincarnation.h"
#include "names/CardResolveMenu.h"
#include "names/CardStarStone.h"
#include "names/CardStrength.h"
#include "names/CopyBoss.h"
#include "names/CopyMain.h"
#include "names/Equipcompose.h"
#include "names/Equiphouse.h"
#include "names/Formulachange.h"
#include "names/FriendMenu.h"
#include "names/Information.h"
#include "names/Mall.h"
#include "names/NewTask.h"
#include "names/ScriptCopy.h"
#include "names/Setting.h"
#include "names/Task.h"
#include "names/TweleReborn.h"
#include "names/UserInfo.h"
#include "names/UserInformation.h"
#include "names/WarField.h"
#include "names/gonglue.h"
#include "names/tables/GameGuideDataBase.h"
#include "names/tables/TaskNewDataBase.h"
#include "names/texts/Task.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::IsEmpty;

namespace {

// Each link of the chain is dereferenced at once, so the layer must be open and the row must have
// a cell before this is called. For a row farther down the list, go through tapIn() of the fixture
// below, which first has the table show that row.
const UI::KsControllBase& inRow(
    const GameStage& game, const char* layer, UI::Id<UI::KsTableView> list, int row, UI::ControlId id)
{
    return *game.layer(layer)->getTableViewById(list)->cellAtIndex(row)->getControllById(id);
}

} // namespace

TEST(Quests, GoOnWithPlayAndFollowOneAnother)
{
    // The numbers below belong to this player: four quests, the first ready to be taken and the
    // fourth at 0/3. Another player would need other expectations.
    GameStage game("captain");
    auto* tasks = DB::handler<DB::ITaskHandler>();
    game.open("CenterMenu");
    UI::LayerBase::showUI(UI::PageNewTask);
    game.rest();
    // An ASSERT, because the next line reads element 3 and must not run on a shorter list.
    ASSERT_EQ(tasks->getAllTask().size(), 4u);
    EXPECT_EQ(tasks->getAllTask()[3].degree, "0/3"); // the battles were won before, but no card is stronger

    // The id is kept because the quest leaves the list once its reward is taken, and row 0 then
    // holds another one.
    const unsigned taken = tasks->getAllTask()[0].taskId;
    const auto gold = game.network.session.player->number("info.gold");
    // Both taps fall before rest(), so the second comes while the first has not yet been settled.
    // Gold alone would not show a doubled request, which is why the refusals are checked as well.
    for (int tap = 0; tap < 2; ++tap)
        game.tap(inRow(game, "NewTask", NewTask::Tasks, 0, NewTask::Take));
    game.rest();
    EXPECT_THAT(game.network.refused, IsEmpty()); // the second tap asked for nothing
    EXPECT_THAT(game.screens.opened, Contains("layer Gain"));
    EXPECT_GT(game.network.session.player->number("info.gold"), gold);
    for (const DB::stTaskData& task : tasks->getAllTask())
        EXPECT_NE(task.taskId, taken);
    // Row 0 is looked up again on each pass, since taking a reward moves the list up. Status 1
    // marks a quest whose reward can be taken. The loop ends at the first row with another status,
    // and the ASSERT inside stops it if a take is refused, as the row could then stay at 1 for
    // good.
    while (tasks->getAllTask()[0].status == 1) { // also those that came in its place
        game.tap(inRow(game, "NewTask", NewTask::Tasks, 0, NewTask::Take));
        game.rest();
        ASSERT_THAT(game.network.refused, IsEmpty());
    }

    // What the player does brings them on, wherever he is.
    const auto progress = [&] {
        // Works on a copy of the list and dereferences the search result directly, so quest 3 has
        // to be in the list. The lambda returns a plain value and no reference into the copy,
        // which is gone when it returns.
        const auto all = tasks->getAllTask();
        return std::ranges::find(all, 3u, &DB::stTaskData::taskId)->degree;
    };
    // One upgrade per pass, each moving quest 3 by one step: 0/3 before the loop, then 1/3, 2/3
    // and 3/3.
    for (const char* expected : { "1/3", "2/3", "3/3" }) {
        auto* cards = DB::handler<DB::ICardInfoHandler>();
        // The last card is looked up afresh on each pass, because its index is the count minus one
        // and shifts if the upgrade uses a card up.
        const DB::CardInfo* spare = cards->getCardInfoByIndex(cards->getAllCardsCount() - 1);
        Json::Value upgrade;
        upgrade["autoId1"] = cards->GetFightCard(4)->autoId;
        upgrade["autoId2"] = spare->autoId;
        // Sent straight through the network, without a card screen. Nobody calls requestTaskList()
        // here, so the new degree has to reach the handler by itself.
        game.network.sendGameMsg("card.upgrade", upgrade, false, {});
        game.rest();
        EXPECT_EQ(progress(), expected);
    }

    // The loop writes the same field again and again, so the id that stays is that of the table's
    // last quest. With it as the only quest, done and ready to be taken, the page should be left
    // with nothing to show.
    Json::Value last(Json::arrayValue);
    for (const auto quest : TaskNewDataBase::all())
        last[0]["task_id"] = quest.id();
    last[0]["task_degree"] = "1/1";
    last[0]["status"] = 1;
    game.network.set("quests", last);
    // set() changes the list on the network's side only; the handler learns of it through this
    // request.
    tasks->requestTaskList();
    game.rest();
    game.tap(inRow(game, "NewTask", NewTask::Tasks, 0, NewTask::Take));
    game.rest();
    game.rest(); // its row leaves first
    EXPECT_TRUE(game.sees("NewTask", NewTask::Nothing));
}

TEST(DailyTasks, AreFoughtRoundByRoundAndBringACard)
{
    GameStage game;
    const auto* tasks = DB::handler<DB::ITaskHandler>();
    auto* cards = DB::handler<DB::ICardInfoHandler>();
    game.open("CenterMenu");
    UI::LayerBase::showUI(UI::PageNewTask);
    game.rest();
    game.tap("NewTask", NewTask::Daily);
    game.rest();
    // Counted before the first fight, so that the card won in the last round shows up as a
    // difference.
    const unsigned owned = cards->getAllCardsCount();
    game.tap("Task", Task::DoTask); // the first enemy appears
    game.step();
    // The line is cut around the request of the first round and restored before the check. The
    // round must count exactly once: the label shows 1/3, neither 0/3 as if it were lost nor 2/3
    // as if it were fought again.
    game.network.breaksAfter = "task.doTask";
    game.tap("Task", Task::DoTask);
    game.rest();
    game.network.restoreLine();
    game.rest();
    EXPECT_EQ(game.layer("Task")->getLabelById(Task::Round)->getContent(), "1/3");
    // Round 1 is already behind him. The two counters differ: getFinishedTaskDayCount() goes up
    // with each round, to 2 and then 3, while getFinishedTaskCount() stays 0 until the third round
    // completes the task and makes it 1.
    for (int round = 2; round <= 3; ++round) {
        EXPECT_EQ(tasks->getFinishedTaskCount(), 0u);
        game.tap("Task", Task::DoTask);
        game.tap("Task", Task::DoTask); // one round for two taps
        for (int i = 0; i < 4; ++i)
            game.rest();
        EXPECT_EQ(tasks->getFinishedTaskDayCount(), static_cast<unsigned>(round));
    }
    EXPECT_EQ(tasks->getFinishedTaskCount(), 1u);
    EXPECT_GT(cards->getAllCardsCount(), owned);
    EXPECT_TRUE(game.layer("Task")->getControllById(Task::Ground[0])->getCtrlIsVisible());
    EXPECT_THAT(game.network.refused, IsEmpty());
    // Asked before he leaves the page, while the gains are still waiting. The last line then
    // requires the Gain layer exactly when there was something to show, so the test holds with and
    // without boxes.
    const bool hasBoxes = DB::handler<DB::ICommonGainHandler>()->judgeCommonGainData();
    game.tap("Task", Task::Back);
    game.rest();
    EXPECT_TRUE(game.layer("NewTask"));
    EXPECT_EQ(game.layer("Gain") != nullptr, hasBoxes);
}

TEST(DailyTasks, AreFoughtByATouchAnywhereOneRoundAtATime)
{
    GameStage game;
    // The hook changes messages in place before the game sees them. Only the answers of
    // task.doTask are touched: the item's id and type both become 0. This is why no Gain layer may
    // appear at the end.
    game.network.spoil = [](practice::Message& message) {
        if (message.route == "task.doTask") // the enemy leaves nothing behind
            message.data["item"]["id"] = message.data["item"]["type"] = 0;
    };
    game.open("CenterMenu");
    UI::LayerBase::showUI(UI::PageNewTask);
    game.rest();
    game.tap("NewTask", NewTask::Daily);
    game.rest();
    // A touch on the field does not call the first enemy; only the button does that. So this touch
    // must leave the count at 0/3.
    game.tap("Task", Task::Field);
    EXPECT_EQ(game.layer("Task")->getLabelById(Task::Round)->getContent(), "0/3"); // nobody is there yet
    game.tap("Task", Task::DoTask);
    // Three touches must make one round in both passes. With delay 0 an answer can arrive between
    // the touches; with delay 1.0 it is due only when pass() lets the time go by, so all three
    // touches happen while the request is open.
    for (const auto& [delay, round] : { std::pair(0.0f, "1/3"), { 1.0f, "2/3" } }) {
        game.network.delay = delay;
        for (int touches = 0; touches < 3; ++touches) {
            game.tap("Task", Task::Field);
            game.network.deliver();
        }
        game.network.pass(delay);
        game.rest();
        game.rest();
        EXPECT_EQ(game.layer("Task")->getLabelById(Task::Round)->getContent(), round);
    }
    // Six touches on the field, three in each pass, but only two requests: the extra ones must not
    // even be sent.
    EXPECT_EQ(std::ranges::count(game.network.sent, "task.doTask", &RecordedNetwork::Request::route), 2);
    game.tap("Task", Task::Back);
    game.rest();
    EXPECT_FALSE(game.layer("Gain"));
}

// --- Every way leads somewhere ----------------------------------------------------------------------------

namespace {

// Shared steps for following a way. They build on one another: follow() calls showQuest(), which
// calls openPage(), and the taps go through tapIn(). GoogleTest makes a new fixture for each test,
// so each starts with a fresh stage and opens the centre menu itself before it uses the helpers.
class Ways : public testing::Test {
protected:
    // A new page, with nothing over it.
    void openPage(int page)
    {
        // The detour by the centre menu gives each page the same starting point. Without it, the
        // page would be opened from whatever was shown before, and Back could lead there instead.
        UI::LayerBase::showUI(UI::PageCenterMenu);
        game.rest();
        UI::LayerBase::showUI(page);
        game.rest();
    }
    void tapIn(const char* layer, UI::Id<UI::KsTableView> list, int row, UI::ControlId button)
    {
        // The row is shown first and given a step, so that its cell is there when inRow() asks for
        // it.
        game.layer(layer)->showTableViewCellAtIndex(list, row, false);
        game.step();
        game.tap(inRow(game, layer, list, row, button));
        game.rest();
    }
    static std::string starsOf(const TaskNewDataBase& quest)
    {
        // Builds the key under which the network keeps a battle's stars: battle 110 gives
        // "battles.110.stars".
        return "battles." + std::to_string(quest.battleId()) + ".stars";
    }
    void showQuest(const TaskNewDataBase& quest)
    {
        // A battle id of 0 means that the quest is not tied to a battle, so there are no stars to
        // reset.
        if (quest.battleId() != 0)
            game.network.set(starsOf(quest), 0); // it is still to be won
        // The whole list is replaced by this one quest, so it is sure to be in row 0, where
        // follow() taps. Status 0 keeps it unfinished, with a way to go instead of a reward to
        // take. The data must be set before the page opens and reads it.
        Json::Value quests(Json::arrayValue);
        quests[0]["task_id"] = quest.id();
        quests[0]["task_degree"] = "0/1";
        quests[0]["status"] = 0;
        game.network.set("quests", quests);
        openPage(UI::PageNewTask);
    }
    void follow(const TaskNewDataBase& quest)
    {
        showQuest(quest);
        tapIn("NewTask", NewTask::Tasks, 0, NewTask::Go);
    }
    void goFromGuide(const GameGuideDataBase& entry)
    {
        openPage(UI::PageGonglue);
        // Categories and entries count from 1 in the table but from 0 on the screen: category 2,
        // entry 3 is the button Category[1] and then row 2. All category buttons sit in row 0 of
        // the menu.
        tapIn("gonglue", gonglue::Menu, 0, gonglue::Category[entry.category() - 1]);
        tapIn("gonglue", gonglue::Entries, entry.entry() - 1, gonglue::Go);
    }

    GameStage game;
};

} // namespace

TEST_F(Ways, LeadWhereTheQuestsAndTheGuideBookSay)
{
    game.open("CenterMenu");
    // Keyed by the quest's jump kind. The lookup uses at(), so a kind that is in the table but not
    // here throws and fails the test instead of passing unnoticed.
    const std::map<int, const char*> layersOfQuests = { { 1, "CardEquipInfo" }, { 2, "CardEquipInfo" },
        { 3, "CardEquipInfo" }, { 4, "CardEquipInfo" }, { 5, "CopyMain" }, { 6, "CopyMain" },
        { 7, "CardEquipInfo" }, { 8, "Chanbai" }, { 9, "Arena" }, { 10, "AbyssUnderGround" },
        { 11, "WarField" } };
    for (const auto quest : TaskNewDataBase::all()) {
        follow(quest);
        EXPECT_TRUE(game.layer(layersOfQuests.at(quest.jumpKind()))) << quest.id();
        if (quest.battleId() == 0)
            continue;
        EXPECT_EQ(DB::handler<DB::IDuplicationHandler>()->GetCurrentShowChapterID(), quest.chapterId());
        EXPECT_NE(game.layer("CopyMain")->getLabelById(CopyMain::Title)->getContent(), "") << quest.id();
        // showQuest() had set this battle back to 0 stars. It is won again here, so that the ways
        // tried later do not find a gap in the player's progress.
        game.network.set(starsOf(quest), 3);
    }

    // The index is the entry's jump kind. Kinds start at 1, so the first element is only a filler,
    // and kinds 1 to 20 follow. A new kind in the table needs its layer added here at the same
    // position.
    const char* const layersOfGuide[] = { "", "ScriptCopy", "ScriptCopy", "Arena", "CardEquipInfo",
        "CardStrength", "CardDiscipline", "CardEvolution", "CardStarStone", "CardReincarnation", "Equiphouse",
        "Equipcompose", "NewTask", "Mall", "Mall", "CardAdvance", "CopyBoss", "TweleReborn",
        "AbyssUnderGround", "HeroChallenge", "WarField" };
    std::set<unsigned> kinds;
    for (const auto entry : GameGuideDataBase::all()) {
        goFromGuide(entry);
        EXPECT_TRUE(game.layer(layersOfGuide[entry.jumpKind()])) << entry.jumpKind();
        kinds.insert(entry.jumpKind());
    }
    // The set drops repeated kinds, so this asks that each of the 20 real ones came up at least
    // once: 21 elements less the filler.
    EXPECT_EQ(kinds.size(), std::size(layersOfGuide) - 1);
    // A closed way puts a line of text on the screen, as a later test shows. Here all ways are
    // open, so there may be none.
    EXPECT_THAT(game.screens.lines, IsEmpty());
    EXPECT_THAT(game.network.refused, IsEmpty());
}

TEST_F(Ways, LeadBackToWhereTheyBegan)
{
    game.open("CenterMenu");
    // A failed ASSERT leaves only this lambda and not the test, so the later steps still run; the
    // layer's name in the first message shows where the path broke.
    const auto back = [this](const char* layer, UI::ControlId button) {
        ASSERT_TRUE(game.layer(layer)) << layer;
        game.tap(layer, button);
        game.rest();
    };
    // Follows the first quest of that kind and stops there. If the table has none, nothing is
    // opened and the next back() reports the missing layer.
    const auto followKind = [this](unsigned jumpKind) {
        for (const auto quest : TaskNewDataBase::all())
            if (quest.jumpKind() == jumpKind)
                return follow(quest);
    };
    // Two fights in a row change nothing.
    followKind(5);
    // The battle page and the map are shown twice over, as after two fights. A single Back from
    // the map must still reach the quests and not an earlier battle or map.
    for (int fights = 0; fights < 2; ++fights)
        for (const int page : { UI::PagePVE, UI::PageCopyMain }) {
            UI::LayerBase::showUI(page);
            game.rest();
        }
    back("CopyMain", CopyMain::Back);
    EXPECT_TRUE(game.layer("NewTask"));
    followKind(9);
    // The visit to the shop lies between two stays in the arena, which must still remember
    // afterwards that it was reached from the quests.
    back("Arena", Arena::Shop);
    back("ArenaShop", ArenaShop::Back);
    back("Arena", Arena::Back);
    EXPECT_TRUE(game.layer("NewTask"));

    // The keys are pointers and are ordered as such, which is enough because the map is only
    // walked through and never searched by name. Entries that lead to a page not listed, such as
    // ScriptCopy, are passed over.
    const std::map<const char*, UI::ControlId> pagesOfGuide = { { "Arena", Arena::Back },
        { "CardStrength", CardStrength::Back }, { "CardDiscipline", CardDiscipline::Back },
        { "CardEvolution", CardEvolution::Back }, { "CardStarStone", CardStarStone::Back },
        { "CardReincarnation", CardReincarnation::Back }, { "CardAdvance", CardAdvance::Back },
        { "TweleReborn", TweleReborn::Back }, { "Equiphouse", Equiphouse::Back },
        { "Equipcompose", Equipcompose::Back }, { "NewTask", NewTask::Back }, { "Mall", Mall::Back },
        { "CopyBoss", CopyBoss::Back }, { "AbyssUnderGround", AbyssUnderGround::Back },
        { "WarField", WarField::Back } };
    std::set<std::string> left;
    for (const auto entry : GameGuideDataBase::all()) {
        goFromGuide(entry);
        for (const auto& [layer, button] : pagesOfGuide)
            if (game.layer(layer)) {
                back(layer, button);
                back("gonglue", gonglue::Back); // from its entries to its menu
                EXPECT_TRUE(game.layer("gonglue")) << layer;
                left.insert(layer);
            }
    }
    // Several entries may lead to the same page, and the set counts it once. All 15 pages must
    // have been left at least once, or a page could drop out of the guide without this test
    // noticing.
    EXPECT_EQ(left.size(), pagesOfGuide.size());
}

TEST_F(Ways, LeadBackStepByStep)
{
    game.open("CenterMenu");
    const auto back = [this](const char* layer, UI::ControlId button) {
        ASSERT_TRUE(game.layer(layer)) << layer;
        game.tap(layer, button);
        game.rest();
    };
    // The two numbers come from different tables: 10 is Equiphouse among the guide's kinds, while
    // 9 is the arena among the quests' kinds. In the guide the arena is 3, so they cannot be
    // exchanged.
    constexpr unsigned equipment = 10, arena = 9;
    for (const auto entry : GameGuideDataBase::all())
        if (entry.jumpKind() == equipment)
            goFromGuide(entry);
    back("Equiphouse", Equiphouse::FormulasTab);
    tapIn("Equiphouse", Equiphouse::Formulas, 0, Equiphouse::Combine);
    // Choosing another formula is a side step: afterwards one Back leads from Equipcompose to
    // Equiphouse and the next one to the guide, without passing Formulachange again.
    back("Equipcompose", Equipcompose::ChangeFormula);
    tapIn("Formulachange", Formulachange::Formulas, 0, Formulachange::Choose);
    back("Equipcompose", Equipcompose::Back);
    back("Equiphouse", Equiphouse::Back);
    EXPECT_TRUE(game.layer("gonglue"));

    // A quest leads him to where he was before.
    for (const auto quest : TaskNewDataBase::all())
        if (quest.jumpKind() == arena)
            showQuest(quest);
    // The path is centre menu, arena, quests, arena. Back from the second arena gives the quests,
    // and Back from there the centre menu: the first arena does not turn up again.
    openPage(UI::PageArena);
    UI::LayerBase::showUI(UI::PageNewTask);
    game.rest();
    tapIn("NewTask", NewTask::Tasks, 0, NewTask::Go);
    back("Arena", Arena::Back);
    EXPECT_TRUE(game.layer("NewTask"));
    back("NewTask", NewTask::Back);
    EXPECT_TRUE(game.layer("CenterMenu"));
}

TEST_F(Ways, LeadBackFromWhereverHeTurnedAside)
{
    game.open("CenterMenu");
    const auto tap = [this](const char* layer, UI::ControlId button) {
        ASSERT_TRUE(game.layer(layer)) << layer;
        game.tap(layer, button);
        game.rest();
    };
    // His profile lies over any page.
    openPage(UI::PageCardHouse);
    tap("UserInfo", UserInfo::Profile);
    tap("UserInformation", UserInformation::Friends);
    tap("FriendMenu", FriendMenu::Back);
    EXPECT_TRUE(game.layer("CardHouse"));
    // The tap asserts that its layer is open, so this step also proves that the profile was still
    // there after the friends were closed.
    tap("UserInformation", UserInformation::Settings);
    tap("Setting", Setting::Guidebook);
    tap("gonglue", gonglue::Back);
    tap("Setting", Setting::Back);
    EXPECT_TRUE(game.layer("CardHouse"));
    EXPECT_TRUE(game.layer("UserInformation"));

    // He has been in the mall before.
    openPage(UI::PageCenterMenu);
    // The path is centre menu, mall, cards, mall. Back must give the cards, the page he came from
    // last, and not the centre menu from the first visit.
    openPage(UI::PageMall);
    tap("BottomMenu", BottomMenu::Cards);
    tap("UserInfo", UserInfo::AddGold);
    tap("Mall", Mall::Back);
    EXPECT_TRUE(game.layer("CardHouse"));

    // Only "back" goes back, and he comes to each page once.
    openPage(UI::PageCenterMenu);
    // The first round opens cards, resolve and mall, the second cards and resolve again. A page
    // that is visited again moves to the end of the path, which leaves centre menu, mall, cards,
    // resolve. The three Backs below walk exactly that in reverse.
    for (int visits = 0; visits < 2; ++visits) {
        tap("BottomMenu", BottomMenu::Cards);
        tap("CardHouse", CardHouse::Resolve);
        if (visits == 0)
            tap("UserInfo", UserInfo::AddGold);
    }
    tap("CardResolveMenu", CardResolveMenu::Back);
    tap("CardHouse", CardHouse::Back);
    tap("Mall", Mall::Back);
    EXPECT_TRUE(game.layer("CenterMenu"));

    // He finds the tab that he left.
    constexpr struct {
        int page;
        const char* layer;
        UI::Id<UI::KsCheckButton> tab;
    } tabs[] = {
        { UI::PageMall, "Mall", Mall::TopUpTab },
        { UI::PageCardHouse, "CardHouse", CardHouse::PiecesTab },
        { UI::PageEquiphouse, "Equiphouse", Equiphouse::BagTab },
        { UI::PageInformation, "Information", Information::ReportsTab },
        { UI::PageInformation, "Information", Information::LettersTab },
        { UI::PageArenaShop, "ArenaShop", ArenaShop::ItemTab },
        { UI::PageCAchievement, "CAchievement", CAchievement::DoneTab },
        { UI::PageActivityHall, "ActivityHall", ActivityHall::NewsTab },
    };
    // Each page is left for the quests and reached again by Back, so the tab must have been
    // remembered. Information is listed with two tabs, which a page that simply opened on one
    // fixed tab could not satisfy.
    for (const auto& [page, layer, tab] : tabs) {
        openPage(page);
        tap(layer, tab);
        tap("BottomMenu", BottomMenu::Tasks);
        tap("NewTask", NewTask::Back);
        ASSERT_TRUE(game.layer(layer)) << layer;
        EXPECT_TRUE(game.layer(layer)->getCheckButtonById(tab)->getCheckState()) << layer;
    }

    // From the officers of the arena to the arena, and not round in circles.
    openPage(UI::PageCenterMenu);
    openPage(UI::PageArena);
    openPage(UI::PageArenaOfficer);
    tap("BottomMenu", BottomMenu::Cards);
    // The second visit to the arena replaces the first, so the path becomes centre menu, officers,
    // cards, arena. This is why Back from the officers ends at the centre menu and not in the
    // arena once more.
    UI::LayerBase::showUI(UI::PageArena);
    game.rest();
    tap("Arena", Arena::Back);
    tap("CardHouse", CardHouse::Back);
    tap("ArenaOfficer", ArenaOfficer::Back);
    EXPECT_TRUE(game.layer("CenterMenu"));

    // Each of the war's shops is opened on its map.
    openPage(UI::PageWarField);
    // From the shop he turns to the cards, and Back from there has to bring up the map beneath the
    // shop.
    UI::LayerBase::showUI(UI::PageWarFieldShop, 1);
    game.rest();
    tap("BottomMenu", BottomMenu::Cards);
    tap("CardHouse", CardHouse::Back);
    EXPECT_TRUE(game.layer("WarField"));
}

// The next visit to the map is a new one.
TEST_F(Ways, AreForgottenWhenThePlayerTurnsAside)
{
    game.open("CenterMenu");
    const auto shownChapter = [] {
        return DB::handler<DB::IDuplicationHandler>()->GetCurrentShowChapterID();
    };
    const TaskNewDataBase quest = TaskNewDataBase::find(1);
    // The last check tells a forgotten way from a remembered one by the chapter, 2 or 1, which
    // works only if this quest belongs to chapter 1.
    ASSERT_EQ(quest.chapterId(), 1u);
    showQuest(quest);
    game.network.set(starsOf(quest), 3);
    // Tapped directly and not through follow(), whose rest() would let the whole way finish. The
    // test needs it half done.
    game.tap(inRow(game, "NewTask", NewTask::Tasks, 0, NewTask::Go));
    game.step();
    game.network.deliver(1); // whether the chapter is open
    for (int frame = 0; frame < 3; ++frame)
        game.step(); // and the map itself waits
    // He leaves while the answer for the map is still outstanding. If the quest's aim were kept,
    // the visit below would show chapter 1 instead of 2.
    game.tap("BottomMenu", BottomMenu::Home);
    game.rest();
    openPage(UI::PageScriptCopy);
    game.tap("ScriptCopy", ScriptCopy::Tab[0]);
    game.rest();
    game.tap("ScriptCopy", ScriptCopy::Open[0]);
    game.rest();
    ASSERT_TRUE(game.layer("CopyMain"));
    EXPECT_EQ(shownChapter(), 2u); // the last one that is open
}

TEST_F(Ways, ThatAreClosedTellWhy)
{
    game.open("CenterMenu");
    // A beginner's progress: level 1, and battle 109 as the highest, one short of battle 110,
    // which ends the first chapter.
    game.network.set("info.level", 1);
    game.network.set("info.maxBattleId", 109);
    for (const auto quest : TaskNewDataBase::all())
        if (quest.jumpKind() == 6 || quest.jumpKind() >= 8) {
            // Emptied for each quest, so that the size counts the lines of this one alone: exactly
            // one explanation, and he stays with the quests.
            game.screens.lines.clear();
            follow(quest);
            EXPECT_EQ(game.screens.lines.size(), 1u) << quest.id();
            EXPECT_TRUE(game.layer("NewTask")) << quest.id();
        }
    // With 0 stars for battle 110 the first chapter is not finished, so quests of chapter 2 must
    // be turned away with the text about the closed chapter.
    game.network.set("battles.110.stars", 0); // the last one of the first chapter
    for (const auto quest : TaskNewDataBase::all())
        if (quest.chapterId() == 2)
            follow(quest);
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::TaskChapterClosed));

    openPage(UI::PageGonglue);
    tapIn("gonglue", gonglue::Menu, 0, gonglue::Category[5]);
    tapIn("gonglue", gonglue::Entries, 0, gonglue::Go); // grey, with its level below
    EXPECT_TRUE(game.layer("gonglue"));

    // The first Back goes from the entries to the menu, the second closes the guide. Both are
    // tapped without a rest between them.
    game.tap("gonglue", gonglue::Back);
    game.tap("gonglue", gonglue::Back);
    game.rest();
    EXPECT_TRUE(game.layer("UserInformation"));
}
