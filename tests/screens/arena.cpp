/*
 * Plays the arena from the list of opponents to the end of a duel and back, and checks what it
 * costs the player in duels and gold. The tests set the rank, the fight's result, delays and
 * broken lines on the practice server, act through taps, and compare the page with the handler's
 * data and the server's count of duels. Duels after the first are reached through the end page,
 * which a lost fight leaves open, so the steps within a test build on each other.
 */
#include "names/Arena.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/icons/ArenaCommon.h"
#include "game/UIManager/Controls.h"
#include "names/ArenaMaster.h"
#include "names/ArenaNews.h"
#include "names/PVE.h"
#include "names/PVPend.h"
#include "names/texts/Code.h"
#include "names/texts/Guards.h"
#include "names/texts/Master.h"
#include "names/texts/Revenge.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

#include <set>

// PVE must be open already. The ASSERT at the end leaves only this function, so a caller goes on
// even when the end page is missing.
static void lose(GameStage& game)
{
    game.network.set("fight.isLost", true);
    game.tap("PVE", PVE::Start);
    game.rest();
    game.tap("PVE", PVE::SkipFight);
    // The end page may need several rests to come; ten are the limit, so that a missing page fails
    // the test instead of hanging it.
    for (int rests = 0; rests < 10 && !game.layer("PVPend"); ++rests)
        game.rest();
    ASSERT_TRUE(game.layer("PVPend"));
}

TEST(Arena, ChallengesAnAdversary)
{
    GameStage game;
    game.open("Arena");
    auto* arena = DB::handler<DB::IArenaHandler>();
    const unsigned count = arena->getRecommendAdversaryCount();
    // The duel is fought with the second in the list, so one opponent is not enough.
    ASSERT_GT(count, 1u);
    const UI::KsTableView* list = game.layer("Arena")->getTableViewById(Arena::Adversaries);
    const UI::KsTableViewCell* second = list->cellAtIndex(1);
    ASSERT_TRUE(second);
    EXPECT_EQ(second->getLabelById(Arena::Name)->getContent(), arena->getAdversaryByIndex(1)->getNickName());

    const unsigned challenged = arena->getAdversaryByIndex(1)->getUserGuid();
    game.tap(*second->getControllById(Arena::Fight));
    game.rest();
    EXPECT_EQ(arena->getPvpGuid(), challenged);
    EXPECT_TRUE(game.layer("PVE"));
}

// Also to the first players, around whom there are few. Whoever is second meets the first all the same.
TEST(Arena, OtherAdversariesComeForTheirPrice)
{
    GameStage game;
    auto& arena = *DB::handler<DB::IArenaHandler>();
    // A set, so a player who is offered twice counts once; this is what makes the sum of two lists
    // tell how many differ.
    const auto offered = [&] {
        std::set<unsigned> players;
        for (unsigned i = 0; i < arena.getRecommendAdversaryCount(); ++i)
            players.insert(arena.getAdversaryByIndex(i)->getUserGuid());
        return players;
    };
    game.open("CenterMenu");
    for (const int rank : { 1, 2, 3, 15, 60, 500 }) {
        SCOPED_TRACE(rank);
        game.network.set("info.rank", rank);
        // The list is asked for anew, because the rank has just changed on the server.
        arena.requestArenaChallengeList(false, true);
        UI::LayerBase::showUI(UI::PageArena);
        game.rest();
        std::set<unsigned> players = offered();
        constexpr int last = 10; // the row below them
        // The row is scrolled to first, so that its cell is there to be asked for.
        game.layer("Arena")->showTableViewCellAtIndex(Arena::Adversaries, last, false);
        game.rest();
        const auto& others = *game.layer("Arena")->getTableViewById(Arena::Adversaries)->cellAtIndex(last);
        const std::string price = others.getLabelById(Arena::RefreshPrice)->getContent();
        const unsigned gold = DB::player().getGold();
        game.tap(*others.getControllById(Arena::Refresh));
        game.rest();
        EXPECT_EQ(std::to_string(gold - DB::player().getGold()), price);
        players.merge(offered());
        // Two lists of ten without a common player make 20. At rank 2 the first player is in both
        // lists, as nobody else stands above, so 19 remain.
        EXPECT_EQ(players.size(), rank == 2 ? 19u : 20u);
        // The first row holds somebody of a better rank, except at rank 1, where both sides of the
        // comparison are false.
        EXPECT_EQ(arena.getAdversaryByIndex(0)->getArenaRank() < rank, rank > 1);
        // Back to the menu, so that the next round enters the arena page again with its new rank.
        UI::LayerBase::showUI(UI::PageCenterMenu);
        game.rest();
    }
}

// However fast the answer comes.
TEST(Arena, ALostDuelIsFoughtAgainForOneChallenge)
{
    GameStage game;
    game.open("Arena");
    const auto duels = [&game] { return game.network.session.player->number("today.duels"); };
    const auto before = duels();
    const UI::KsTableView* list = game.layer("Arena")->getTableViewById(Arena::Adversaries);
    game.tap(*list->cellAtIndex(0)->getControllById(Arena::Fight));
    game.rest();
    lose(game);
    // The line breaks once this request has been dealt with, so the duel is counted while the game
    // hears nothing of it. The end page has to stay until the line is back.
    game.network.breaksAfter = "arena.getFighter"; // it is paid for
    game.tap("PVPend", PVPend::Again);
    game.pass(8);
    EXPECT_TRUE(game.layer("PVPend"));
    game.network.restoreLine();
    game.rest();
    game.rest();
    EXPECT_FALSE(game.layer("PVPend"));
    // One for the first duel and one for the second. Asking again after the broken line must not
    // cost a third.
    EXPECT_EQ(duels(), before - 2);
    lose(game);
    EXPECT_THAT(game.network.faults, testing::IsEmpty());

    // With no duels left, the button may only say so. The lines are cleared first, because
    // ElementsAre allows no other line beside the expected one.
    game.network.set("today.duels", 0);
    game.screens.lines.clear();
    game.tap("PVPend", PVPend::Again);
    game.rest();
    EXPECT_THAT(game.screens.lines, testing::ElementsAre(DB::text(Texts::CodeNoneLeft)));
}

// However slow the answer is.
TEST(Arena, RevengeIsFreeAndTheNextDuelIsNot)
{
    GameStage game;
    game.open("Arena");
    const auto duels = [&game] { return game.network.session.player->number("today.duels"); };
    const auto before = duels();
    game.tap("Arena", Arena::News);
    game.rest();
    const UI::KsTableView& attackers = *game.layer("ArenaNews")->getTableViewById(ArenaNews::Attackers);
    game.tap(*attackers.cellAtIndex(0)->getControllById(ArenaNews::Revenge));
    game.rest();
    EXPECT_THAT(game.screens.lines, testing::ElementsAre(DB::text(Texts::RevengeStart)));
    lose(game);
    EXPECT_EQ(duels(), before);

    // The answer is still out while game.pass(6) runs, so the end page must stay open;
    // network.pass(7) then lets it in.
    game.network.delay = 7;
    game.tap("PVPend", PVPend::Again);
    game.pass(6);
    EXPECT_TRUE(game.layer("PVPend"));
    game.network.pass(7);
    game.rest();
    // The revenge cost nothing, so the second duel is the only one that counts. The single line is
    // still the one from the start of the revenge, which an ordinary duel must not repeat.
    EXPECT_EQ(duels(), before - 1);
    EXPECT_EQ(game.screens.lines.size(), 1u);
    game.network.delay = 0;
    lose(game);
}

// The page shows it at once, and so does the next visit after a cut line that has lost the news.
TEST(Arena, WhoeverLosesHisPlaceMeetsTheOpponentsOfHisNewOne)
{
    GameStage game;
    game.open("CenterMenu");
    const auto visit = [&game](int page) {
        UI::LayerBase::showUI(page);
        game.rest();
    };
    // Index 9 is the last of the ten opponents. His rank moves with the player's own, 1400 for
    // 1500 and 2800 for 3000, so an old list would show at once.
    const auto expectPlace = [&game](const char* place, int worst) {
        EXPECT_EQ(game.layer("Arena")->getLabelById(Arena::Place)->getContent(), place);
        EXPECT_EQ(DB::handler<DB::IArenaHandler>()->getAdversaryByIndex(9)->getArenaRank(), worst);
    };
    visit(UI::PageArena);
    game.network.set("info.rank", 1500);
    game.network.push("arena.underAttack");
    game.rest();
    expectPlace("1500", 1400);

    visit(UI::PageCenterMenu);
    game.network.breakLine();
    // The rank changes while the line is down and no push tells of it. The page can only be right
    // if the game asks again.
    game.network.set("info.rank", 3000);
    game.network.restoreLine();
    game.rest();
    visit(UI::PageArena);
    expectPlace("3000", 2800);
}

TEST(Arena, ShowsWhoHoldsThePlayer)
{
    GameStage game("captain");
    DB::handler<DB::IArenaHandler>()->requestMyArenaInfo(); // as every way to the page does
    game.open("Arena");
    game.tap("Arena", Arena::ShowMaster);
    game.rest();
    game.tap("ArenaMaster", ArenaMaster::Look);
    game.rest();
    EXPECT_TRUE(game.layer("OtherPlayer"));
}

TEST(Arena, TellsWhoseGuardAPlayerIsOrHowManyHeHas)
{
    GameStage game;
    game.open("Arena");
    auto* label = game.layer("Arena")->getLabelById(Arena::MasterName);
    DB::handler<DB::IPlayerInfoHandler>()->GetPlayerInfo()->updateMaster(Json::Value(Json::objectValue));
    const std::string guards = DB::text(Texts::GuardsOf) + "：", master = DB::text(Texts::MasterOf) + "：";
    // Guards go before a master: with one guard and a master the label counts guards, with none it
    // names the master. With neither it is hidden, and its text is then not compared.
    const struct {
        const char* player;
        bool isShown;
        std::string line;
    } cases[] = {
        { R"({"general": 1, "slaveNum": 1, "masterName": "甲"})", true, guards + "1/1" },
        { R"({"general": 1, "slaveNum": 0, "masterName": "甲"})", true, master + "甲" },
        { R"({"general": 1})", false, "" },
    };
    for (const auto& [player, isShown, line] : cases) {
        Json::Value json;
        Json::Reader().parse(player, json);
        UI::ArenaCommon::loadMasterGuardsInfo(DB::ArenaPlayerInfoBase(json), label);
        EXPECT_EQ(label->getCtrlIsVisible(), isShown) << player;
        if (isShown) {
            EXPECT_EQ(label->getContent(), line);
        }
    }
}
