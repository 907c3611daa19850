/*
 * Checks how achievement prizes are claimed and how activities open by level. Each test first
 * changes what the practice server holds for the player, then opens a page, taps controls inside
 * table rows and rests before it looks at the handler, the pop-ups and the lines shown. Server
 * data has to be set before the page opens or asks for it, since the page is judged by what it was
 * told.
 */
#include "game/DBManager/interface/IAchivementHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/UIManager/Controls.h"
#include "names/Activity.h"
#include "names/CAchievement.h"
#include "names/Gain.h"
#include "names/texts/Achievement.h"
#include "names/texts/Activity.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

using testing::Contains;

namespace {

// Each step is dereferenced without a check, so the layer must be open and the row must have a
// cell.
const UI::KsControllBase& inRow(
    const GameStage& game, const char* layer, UI::Id<UI::KsTableView> list, int row, UI::ControlId id)
{
    return *game.layer(layer)->getTableViewById(list)->cellAtIndex(row)->getControllById(id);
}

} // namespace

TEST(Achievements, PrizesAreTakenOneByOneAndAllAtOnce)
{
    GameStage game;
    Json::Value reached = (*game.network.session.player)["achieved"];
    // Only 1_1 and 2_1 stay unclaimed: one for the single tap and one for the button that takes
    // all, hence all - 1 and then all - 2 below.
    for (const std::string& name : reached.getMemberNames())
        reached[name]["isTaken"] = name != "1_1" && name != "2_1";
    game.network.set("achieved", reached);
    auto* achievements = DB::handler<DB::IAchivementHandler>();
    achievements->requestAchivementHistoryList();
    game.open("CAchievement");
    const auto tap = [&](int row, UI::ControlId id) {
        game.tap(inRow(game, "CAchievement", CAchievement::ToDo, row, id));
        game.rest();
    };
    const unsigned all = achievements->getTodoAchiveCount(), done = achievements->getOverAchiveCount();
    // Row 2 is tapped next, which takes at least three entries.
    ASSERT_GE(all, 3u);
    tap(2, CAchievement::TakeLater);
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::AchievementNotYet)));

    const DB::PlayerInfo& player = DB::player();
    const unsigned gold = player.getGold();
    tap(0, CAchievement::Take);
    ASSERT_TRUE(game.layer("Gain"));
    EXPECT_EQ(game.layer("Gain")->getLabelById(Gain::Count)->getContent(),
        "X " + std::to_string(player.getGold() - gold));
    EXPECT_EQ(achievements->getTodoAchiveCount(), all - 1);
    UI::LayerBase::destroyLayer("Gain");
    game.rest();

    // The answer is held back while the player changes the page, and pass(1) lets it in
    // afterwards. The delay is reset before that, so requests that follow are not held up.
    game.network.delay = 1;
    game.tap("CAchievement", CAchievement::TakeAll);
    UI::LayerBase::showUI(UI::PageActivity);
    game.rest();
    game.network.delay = 0;
    game.network.pass(1); // the answer finds him there
    game.rest();
    EXPECT_EQ(achievements->getTodoAchiveCount(), all - 2);
    EXPECT_EQ(achievements->getOverAchiveCount(), done + 2);
    UI::LayerBase::showUI(UI::PageCAchievement);
    game.rest();
    EXPECT_FALSE(game.layer("CAchievement")->getControllById(CAchievement::TakeAll)->getCtrlIsEnable());
}

TEST(Activities, OpenFromTheirLevelOn)
{
    GameStage game;
    const auto tap = [&](int row) {
        game.tap(inRow(game, "Activity", Activity::Activities, row, Activity::Open));
        game.rest();
    };
    // One level short of the 30 that the line for row 1 names, yet enough for row 0.
    game.network.set("info.level", 29);
    game.open("Activity");
    tap(1);
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::ActivityNeedLevel, 30)));
    EXPECT_TRUE(game.layer("Activity"));
    tap(0);
    EXPECT_TRUE(game.layer("AbyssUnderGround"));
}
