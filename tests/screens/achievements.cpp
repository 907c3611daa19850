#include "game/DBManager/interface/IAchivementHandler.h"
#include "game/UIManager/Controls.h"
#include "names/Activity.h"
#include "names/CAchievement.h"
#include "names/VarnUI.h"
#include "names/texts/Achievement.h"
#include "names/texts/Activity.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

using testing::Contains;

namespace {

const UI::KsControllBase& inRow(
    const GameStage& game, const char* layer, UI::Id<UI::KsTableView> list, int row, UI::ControlId id)
{
    return *game.layer(layer)->getTableViewById(list)->cellAtIndex(row)->getControllById(id);
}

} // namespace

TEST(Achievements, PrizesAreTakenOneByOneAndAllAtOnce)
{
    GameStage game;
    const auto* achievements = DB::handler<DB::IAchivementHandler>();
    game.open("CAchievement");
    const auto tap = [&](int row, UI::ControlId id) {
        game.tap(inRow(game, "CAchievement", CAchievement::ToDo, row, id));
        game.rest();
    };
    ASSERT_EQ(achievements->getTodoAchiveCount(), 3u);
    tap(2, CAchievement::TakeLater);
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::AchievementNotYet)));

    tap(0, CAchievement::Take);
    EXPECT_TRUE(game.layer("Gain"));
    EXPECT_EQ(achievements->getTodoAchiveCount(), 2u);
    UI::LayerBase::destroyLayer("Gain");
    game.rest();

    game.tap("CAchievement", CAchievement::TakeAll);
    game.rest();
    EXPECT_EQ(achievements->getTodoAchiveCount(), 1u);
    EXPECT_EQ(achievements->getOverAchiveCount(), 2u);
    EXPECT_FALSE(game.layer("CAchievement")->getControllById(CAchievement::TakeAll)->getCtrlIsEnable());
}

TEST(Activities, OpenFromTheirLevelOn)
{
    GameStage game;
    const auto tap = [&](int row) {
        game.tap(inRow(game, "Activity", Activity::Activities, row, Activity::Open));
        game.rest();
    };
    game.network.set("info.level", 29);
    game.open("Activity");
    tap(1);
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::ActivityNeedLevel, 30)));
    EXPECT_TRUE(game.layer("Activity"));
    tap(0);
    EXPECT_TRUE(game.layer("AbyssUnderGround"));
}
