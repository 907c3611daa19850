/*
 * Plays through what a player meets as he advances: the way to something he lacks, the news of a
 * new level, a duel and a gift. A test puts data in place with game.network.set(), then a push, a
 * tap or an opening makes the game act on it, and rest() lets everything settle before the layers
 * are read. What the player is told in passing is found in game.screens.lines. Layers opened by
 * one step stay for the next, so some tests close them by hand.
 */
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/UIManager/Controls.h"
#include "names/Arena.h"
#include "names/CardEquipInfo.h"
#include "names/CenterMenu.h"
#include "names/GoldPoll.h"
#include "names/LevelAward.h"
#include "names/Levelup.h"
#include "names/PVE.h"
#include "names/PVPend.h"
#include "names/PropLinks.h"
#include "names/UserInformation.h"
#include "names/texts/Arena.h"
#include "names/texts/Gift.h"
#include "names/texts/Link.h"
#include "names/texts/Rank.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::IsEmpty;

// A closed battle is only told of, an open one is the campaign's next.
TEST(PropLinks, LeadToAnOpenBattleOrAShop)
{
    constexpr int card = 1001002, formula = 1111021;
    GameStage game;
    // A failed ASSERT leaves just this lambda and not the test, but it keeps a missing row from
    // being used.
    const auto tapGo = [&] {
        game.open("PropLinks", card, 1);
        UI::KsTableViewCell* row =
            game.layer("PropLinks")->getTableViewById(PropLinks::Links)->cellAtIndex(0);
        ASSERT_TRUE(row);
        game.tap(*row->getControllById(PropLinks::Go));
        game.rest();
    };
    // Without stars on this battle the first link counts as closed and he is only told so; one
    // star, set below, opens it and the same tap leads to the campaign.
    game.network.set("battles.102.stars", 0);
    tapGo();
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::LinkClosed)));
    // The refusal leaves the window open, so it is closed before tapGo opens it again.
    game.tap("PropLinks", PropLinks::Close);
    game.rest();
    game.network.set("battles.102.stars", 1);
    tapGo();
    EXPECT_TRUE(game.layer("CopyMain"));
    EXPECT_EQ(DB::handler<DB::IDuplicationHandler>()->GetCurrentShowChapterID(), 1u);
    game.open("PropLinks", formula, 2);
    game.tap("PropLinks", PropLinks::ShopGo);
    game.rest();
    EXPECT_TRUE(game.layer("ArenaShop"));
    EXPECT_THAT(game.network.faults, IsEmpty());
}

// After two levels at once it speaks of each, and with the last one of all that the bag has grown.
TEST(Levelup, ShowsWhatGrewAndHandsOverToTheNewRank)
{
    GameStage game;
    // Changes the message on its way to the game. It is replaced by a function that does nothing
    // right after the push, so later messages arrive as they were sent.
    game.network.spoil = [](practice::Message& told) { told.data["oriBpCount"] = 8; };
    game.network.push("player.levelUp");
    game.network.spoil = [](practice::Message&) {};
    auto& players = *DB::handler<DB::IPlayerInfoHandler>();
    // Copied, because the info is back at 0 once the window has shown everything.
    const int level = players.getLevelUpInfo().newLevel;
    DB::PVPResult& duel = DB::handler<DB::IArenaHandler>()->getPVPResult();
    // The new rank differs from the old one, which is what makes the rank window follow at the
    // end.
    duel.general = 3;
    duel.newGeneral = 4;
    game.open("Levelup");
    game.rest();
    const UI::LayerBase& layer = *game.layer("Levelup");
    // A reference to the label's own text: it reads level - 1 now and level after the tap, without
    // being fetched again.
    const std::string& told = layer.getLabelById(Levelup::Level)->getContent();
    EXPECT_THAT(told, testing::HasSubstr(std::to_string(level - 1)));
    EXPECT_FALSE(layer.getControllById(Levelup::Bag)->visible());
    game.TestStage::tap({ 320, 100 });
    game.rest();
    // The first tap goes on to the second level and must not close the window, whose label and
    // controls are still used below.
    ASSERT_TRUE(game.layer("Levelup"));
    EXPECT_THAT(told, testing::HasSubstr(std::to_string(level)));
    EXPECT_TRUE(layer.getControllById(Levelup::Bag)->visible());
    EXPECT_TRUE(layer.getControllById(Levelup::Ready)->visible());
    game.TestStage::tap({ 320, 100 });
    game.rest();
    EXPECT_FALSE(game.layer("Levelup"));
    EXPECT_TRUE(game.layer("MilitaryRankUp"));
    EXPECT_EQ(players.getLevelUpInfo().newLevel, 0);
}

// A higher level, a gift code or a payment.
TEST(Levelup, ShowsOnThePageThatIsOpen)
{
    GameStage game;
    game.network.set("info.level", 3);
    game.open("CenterMenu");
    // Each case names a page, the value that changes under it and the control that has to look
    // different afterwards.
    const struct {
        const char *layer, *path;
        int before, after;
        UI::ControlId changes;
    } cases[] = {
        { "CenterMenu", "info.level", 3, 60, CenterMenu::Lock[1] },
        { "CardEquipInfo", "info.level", 3, 60, CardEquipInfo::Lock[1] },
        { "CardEquipInfo", "info.level", 3, 60, CardEquipInfo::FormationClosed },
        { "UserInformation", "info.level", 3, 60, UserInformation::Lock[1] },
        { "UserInformation", "info.gold", 100, 200, UserInformation::Gold },
        { "GoldPoll", "info.vipLevel", 3, 4, GoldPoll::Vip },
        { "GoldPoll", "info.vipLevel", 3, 4, GoldPoll::Rate },
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.layer);
        // Returns copies of visibility and text, so the first look does not change with the
        // control. A lock that vanishes and a label with a new number both count as a difference.
        const auto look = [&] {
            game.rest();
            const UI::KsControllBase& control = *game.layer(each.layer)->getControllById(each.changes);
            const auto* label = dynamic_cast<const UI::KsLabelControll*>(&control);
            return std::pair(control.visible(), label ? label->getContent() : "");
        };
        // Set before the page opens, since an earlier case may have left the level at 60 and the
        // page would then show no change.
        game.network.set(each.path, each.before);
        game.open(each.layer);
        const auto before = look();
        game.network.set(each.path, each.after);
        game.network.push("player.levelUp");
        EXPECT_NE(look(), before);
        // A window that came up with the push would lie over the page of the next case. CenterMenu
        // stays, as the page beneath the others.
        if (game.layer("Levelup"))
            UI::LayerBase::destroyLayer("Levelup");
        if (std::string(each.layer) != "CenterMenu")
            UI::LayerBase::destroyLayer(each.layer);
        game.rest();
    }
}

// Also when he wants another fight before he has seen it.
TEST(Levelup, FollowsADuel)
{
    GameStage game("captain");
    // With this value the first victory speaks of one more fight and the second is the last.
    game.network.set("today.duels", 2);
    UI::LayerBase::showUI(UI::PageArena);
    game.open("Arena");
    const UI::KsTableView& list = *game.layer("Arena")->getTableViewById(Arena::Adversaries);
    game.tap(*list.cellAtIndex(0)->getControllById(Arena::Fight));
    game.rest();
    game.network.set("info.exp", 10203); // one is missing
    const auto fight = [&](const std::string& result) {
        game.network.set("fight.isLost", false);
        game.tap("PVE", PVE::Start);
        game.rest();
        game.tap("PVE", PVE::SkipFight);
        // The end of a fight may take several rests. The limit turns a result that never comes
        // into a failure instead of an endless loop.
        for (int rests = 0; rests < 10 && !game.layer("PVPend"); ++rests)
            game.rest();
        ASSERT_TRUE(game.layer("PVPend"));
        game.TestStage::tap({ 320, 480 }); // tells everything at once
        game.rest();
        EXPECT_EQ(game.layer("PVPend")->getLabelById(PVPend::Result)->getContent(), result);
    };
    fight(DB::text(Texts::ArenaWonMore, 1));
    const DB::PVPResult& result = DB::handler<DB::IArenaHandler>()->getPVPResult();
    // Put into words before he goes on, because result refers to the game's own record, which the
    // next duel may change.
    const std::string gift = DB::text(Texts::RankGiftGold, result.rank, result.gold);
    game.tap("PVPend", PVPend::Again);
    game.rest();
    EXPECT_THAT(game.screens.lines, Contains(gift));
    for (int rests = 0; rests < 10 && !game.layer("PVE"); ++rests)
        game.rest();
    game.rest();
    fight(DB::text(Texts::ArenaWonLast));
    game.TestStage::tap({ 320, 480 });
    game.rest();
    ASSERT_TRUE(game.layer("Arena"));
    // The news of the level has waited through the second fight and now lies over the arena.
    ASSERT_TRUE(game.layer("Levelup"));
    EXPECT_THAT(game.layer("Levelup")->getLabelById(Levelup::Level)->getContent(), testing::HasSubstr("21"));
    EXPECT_THAT(game.network.faults, IsEmpty());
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
    // Holds the answer back, so the second tap falls into the wait for the first and must not ask
    // again.
    game.network.delay = 2;
    tapTake();
    tapTake();
    // Counts this route alone, as opening the page may have sent other requests.
    EXPECT_EQ(
        std::ranges::count(game.network.sent, "user.acceptUpgradeGift", &RecordedNetwork::Request::route), 1);
    game.network.pass(2);
    game.rest();
    ASSERT_TRUE(game.layer("Gain"));
    game.layer("Gain")->close();
    game.rest();
    // Now the answer has come and the button can be tapped again, but the gift is gone: he is told
    // so and no second Gain opens.
    tapTake();
    EXPECT_FALSE(game.layer("Gain"));
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::GiftTakenAlready)));
    EXPECT_THAT(game.network.faults, IsEmpty());
}
