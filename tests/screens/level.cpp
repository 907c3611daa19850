#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/UIManager/Controls.h"
#include "names/LevelAward.h"
#include "names/Levelup.h"
#include "names/PropLinks.h"
#include "names/texts/Gift.h"
#include "names/texts/Link.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::IsEmpty;

// A closed battle is only told of, an open one is the campaign's next.
TEST(PropLinks, LeadToAnOpenBattle)
{
    constexpr int card = 1001002;
    GameStage game;
    const auto tapGo = [&] {
        game.open("PropLinks", card, 1);
        UI::KsTableViewCell* row =
            game.layer("PropLinks")->getTableViewById(PropLinks::Links)->cellAtIndex(0);
        ASSERT_TRUE(row);
        game.tap(*row->getControllById(PropLinks::Go));
        game.rest();
    };
    game.network.set("linksOpen", 0);
    tapGo();
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::LinkClosed)));
    game.tap("PropLinks", PropLinks::Close);
    game.rest();
    game.network.set("linksOpen", 1);
    tapGo();
    EXPECT_TRUE(game.layer("CopyMain"));
    EXPECT_EQ(DB::handler<DB::IDuplicationHandler>()->GetCurrentShowChapterID(), 1u);
    EXPECT_THAT(game.network.faults, IsEmpty());
}

TEST(Levelup, ShowsWhatGrewAndHandsOverToTheNewRank)
{
    GameStage game;
    game.network.push("player.levelUp");
    auto& players = *DB::handler<DB::IPlayerInfoHandler>();
    const int level = players.getLevelUpInfo().newLevel;
    DB::PVPResult& duel = DB::handler<DB::IArenaHandler>()->getPVPResult();
    duel.general = 3;
    duel.newGeneral = 4;
    game.open("Levelup");
    game.rest();
    const UI::LayerBase& layer = *game.layer("Levelup");
    EXPECT_THAT(layer.getLabelById(Levelup::Level)->getContent(), testing::HasSubstr(std::to_string(level)));
    EXPECT_FALSE(layer.getControllById(Levelup::Bag)->visible()); // as large as before
    EXPECT_TRUE(layer.getControllById(Levelup::Ready)->visible());
    game.TestStage::tap({ 320, 100 });
    game.rest();
    EXPECT_FALSE(game.layer("Levelup"));
    EXPECT_TRUE(game.layer("MilitaryRankUp"));
    EXPECT_EQ(players.getLevelUpInfo().newLevel, 0);
}

TEST(LevelAward, AGiftIsTakenOnce)
{
    GameStage game;
    game.open("LevelAward");
    const auto tapTake = [&] {
        const UI::KsTableViewCell* page =
            game.layer("LevelAward")->getTableViewById(LevelAward::Levels)->cellAtIndex(1);
        ASSERT_TRUE(page);
        game.tap(*page->getControllById(LevelAward::Take));
        game.rest();
    };
    tapTake();
    ASSERT_TRUE(game.layer("Gain"));
    game.layer("Gain")->close();
    game.rest();
    tapTake();
    EXPECT_FALSE(game.layer("Gain"));
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::GiftTakenAlready)));
    EXPECT_THAT(game.network.faults, IsEmpty());
}
