#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/ITaskHandler.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UIManager/Controls.h"
#include "names/NewTask.h"
#include "names/Tables.h"
#include "names/Task.h"
#include "names/texts/Need.h"
#include "names/texts/Task.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::IsEmpty;

namespace {

const UI::KsControllBase& inRow(
    const GameStage& game, const char* layer, UI::Id<UI::KsTableView> list, int row, UI::ControlId id)
{
    return *game.layer(layer)->getTableViewById(list)->cellAtIndex(row)->getControllById(id);
}

} // namespace

TEST(Quests, GoOnWithPlayAndFollowOneAnother)
{
    GameStage game("captain");
    auto* tasks = DB::handler<DB::ITaskHandler>();
    game.open("CenterMenu");
    UI::LayerBase::showUI(UI::PageNewTask);
    game.rest();
    ASSERT_EQ(tasks->getAllTask().size(), 4u);
    EXPECT_EQ(tasks->getAllTask()[3].degree, "0/3"); // the battles were won before, but no card is stronger

    const unsigned taken = tasks->getAllTask()[0].taskId;
    const auto gold = game.network.session.player->number("info.gold");
    for (int tap = 0; tap < 2; ++tap)
        game.tap(inRow(game, "NewTask", NewTask::Tasks, 0, NewTask::Take));
    game.rest();
    EXPECT_THAT(game.network.refused, IsEmpty()); // the second tap asked for nothing
    EXPECT_THAT(game.screens.opened, Contains("layer Gain"));
    EXPECT_GT(game.network.session.player->number("info.gold"), gold);
    for (const DB::stTaskData& task : tasks->getAllTask())
        EXPECT_NE(task.taskId, taken);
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
    const unsigned owned = cards->getAllCardsCount();
    game.tap("Task", Task::DoTask); // the first enemy appears
    game.step();
    for (int round = 1; round <= 3; ++round) {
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
    const bool hasBoxes = DB::handler<DB::ICommonGainHandler>()->judgeCommonGainData();
    game.tap("Task", Task::Back);
    game.rest();
    EXPECT_TRUE(game.layer("NewTask"));
    EXPECT_EQ(game.layer("Gain") != nullptr, hasBoxes);
}

// --- Every way leads somewhere ----------------------------------------------------------------------------

TEST(Quests, LeadToWhereTheyAreDone)
{
    const std::map<int, const char*> layersByKind = { { 1, "CardEquipInfo" }, { 2, "CardEquipInfo" },
        { 3, "CardEquipInfo" }, { 4, "CardEquipInfo" }, { 5, "CopyMain" }, { 6, "CopyMain" },
        { 7, "CardEquipInfo" }, { 8, "Chanbai" }, { 9, "Arena" }, { 10, "AbyssUnderGround" },
        { 11, "WarField" } };
    GameStage game;
    game.open("CenterMenu");
    const auto go = [&](const TaskNewDataBase& task) {
        Json::Value quest;
        quest["task_id"] = task.id();
        quest["task_degree"] = "0/1";
        quest["status"] = 0;
        Json::Value quests(Json::arrayValue);
        quests.append(quest);
        game.network.set("quests", quests);
        UI::LayerBase::showUI(UI::PageCenterMenu); // closes what is open
        game.rest();
        UI::LayerBase::showUI(UI::PageNewTask);
        game.rest();
        game.tap(inRow(game, "NewTask", NewTask::Tasks, 0, NewTask::Go));
        game.rest();
    };
    for (const auto task : TaskNewDataBase::all()) {
        const std::string stars = "battles." + std::to_string(task.battleId()) + ".stars";
        if (task.battleId() != 0)
            game.network.set(stars, 0); // it is still to be won
        go(task);
        EXPECT_TRUE(game.layer(layersByKind.at(task.jumpKind()))) << task.id();
        if (task.battleId() != 0)
            game.network.set(stars, 3);
    }

    game.network.set("info.level", 1);
    game.network.set("info.maxBattleId", 109);
    for (const auto task : TaskNewDataBase::all())
        if (task.jumpKind() == 6 || task.jumpKind() >= 8) {
            game.screens.lines.clear();
            go(task);
            EXPECT_EQ(game.screens.lines.size(), 1u) << task.id();
            EXPECT_TRUE(game.layer("NewTask")) << task.id();
        }
}
