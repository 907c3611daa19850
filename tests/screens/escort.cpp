/*
 * Plays escorting, the holding up of others and the ranking by tapping through their pages, and
 * compares what the pages say with the player's record on the practice server. The fixture starts
 * on the friend menu, and its helpers tap, let the game rest and carry a fight to its result page.
 * Everything runs through the shared game object, whose network keeps the session and the refused
 * requests, while the escort handler gives the client's view. Checks of double taps or slow
 * answers tap the game directly, because the helpers' rest would close the very gap they need.
 */
#include "names/texts/Escort.h"
#include "game/DBManager/interface/IEscortHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IMailHandler.h"
#include "game/GameLogic/FightScene/FightBaseLayer.h"
#include "game/UIManager/Controls.h"
#include "names/EscortDestinationMenu.h"
#include "names/EscortEnd.h"
#include "names/EscortFriendMenu.h"
#include "names/EscortInterceptMenu.h"
#include "names/EscortRank.h"
#include "names/InterceptEnd.h"
#include "names/PVE.h"
#include "names/texts/Destination.h"
#include "names/texts/Rank.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::IsEmpty;

namespace {

class Escort : public testing::Test {
protected:
    Escort()
    {
        UI::LayerBase::showUI(UI::PageEscortFriendMenu);
        game.open("EscortFriendMenu");
    }
    // Runs after each test body, even one cut short by an ASSERT, so no test has to ask for faults
    // itself. Refusals are kept apart from faults and do not fail here.
    ~Escort() override { EXPECT_THAT(game.network.faults, IsEmpty()); }

    practice::Player& player() { return *game.network.session.player; }
    std::string text(const char* layer, UI::Id<UI::KsLabelControll> label)
    {
        return game.layer(layer)->getLabelById(label)->getContent();
    }
    void tap(const char* layer, UI::ControlId id)
    {
        game.tap(layer, id);
        game.rest();
    }
    // Rows count from 0. The cell is dereferenced at once, so the row must already be in the list.
    void tapInRow(const char* layer, UI::Id<UI::KsTableView> list, int row, UI::ControlId id)
    {
        game.tap(*game.layer(layer)->getTableViewById(list)->cellAtIndex(row)->getControllById(id));
        game.rest();
    }
    // Until its result is there.
    void fight(const char* result, bool isLost = false)
    {
        // The outcome is set before the loop can tap Start. Each round does one thing and clears a
        // talk first, since the start button is looked at only when no talk lies there.
        game.network.set("fight.isLost", isLost);
        for (int rests = 0; rests < 60 && !game.layer(result); ++rests) {
            if (game.layer("EscortTalk"))
                game.TestStage::tap({ 320, 480 });
            else if (game.layer("PVE")->getControllById(PVE::Start)->visibleOnStage())
                game.tap("PVE", PVE::Start);
            game.rest();
        }
        ASSERT_TRUE(game.layer(result));
        game.rest();
    }

    // Stands before escort because members are built in order of declaration, so the handler is
    // fetched when the game exists.
    GameStage game;
    DB::IEscortHandler* escort = DB::handler<DB::IEscortHandler>();
};

} // namespace

TEST_F(Escort, FromChoiceToResult)
{
    tapInRow("EscortFriendMenu", EscortFriendMenu::Partners, 1, EscortFriendMenu::Choose);
    ASSERT_TRUE(game.layer("EscortDestinationMenu"));
    // Pays for as many refreshes as it takes to reach place 5, which the result page later names
    // as 长安.
    while (escort->GetEscortDestPlace() < 5)
        tap("EscortDestinationMenu", EscortDestinationMenu::RefreshForGold);
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::DestinationBest)));
    tap("EscortDestinationMenu", EscortDestinationMenu::Refresh); // grey by now
    EXPECT_THAT(game.network.refused, IsEmpty());

    // Both taps come before the game rests. They must cost one escort: 3 are left afterwards, just
    // as after the single tap in ALostOneIsToldAndLeadsBack.
    game.tap("EscortDestinationMenu", EscortDestinationMenu::Start);
    game.tap("EscortDestinationMenu", EscortDestinationMenu::Start);
    game.rest();
    EXPECT_EQ(player()["today.escorts"], 3);
    game.network.set("fight.robber", game.network.game.world().people[4]);
    fight("EscortEnd");
    EXPECT_EQ(text("EscortEnd", EscortEnd::Title), DB::text(Texts::EscortWon));
    EXPECT_EQ(text("EscortEnd", EscortEnd::Partner), "花弄影");
    EXPECT_EQ(text("EscortEnd", EscortEnd::Place), "长安");
    EXPECT_EQ(text("EscortEnd", EscortEnd::Robber), "铁扇公主");
    game.TestStage::tap({ 320, 850 });
    game.rest();
    EXPECT_EQ(text("EscortFriendMenu", EscortFriendMenu::LeftCount), "3");
}

TEST_F(Escort, ALostOneIsToldAndLeadsBack)
{
    tapInRow("EscortFriendMenu", EscortFriendMenu::Partners, 0, EscortFriendMenu::Choose);
    tap("EscortDestinationMenu", EscortDestinationMenu::Start);
    fight("EscortEnd", true);
    EXPECT_EQ(text("EscortEnd", EscortEnd::Title), DB::text(Texts::EscortLost));
    EXPECT_EQ(text("EscortEnd", EscortEnd::Hint), DB::text(Texts::EscortLostHint));
    game.TestStage::tap({ 320, 850 });
    game.rest();
    EXPECT_EQ(text("EscortFriendMenu", EscortFriendMenu::LeftCount), "3");
}

// The page has asked where he goes, and he leaves it and comes back.
TEST_F(Escort, ARefreshIsPaidForOnceOnASlowLine)
{
    const unsigned gold = player()["info.gold"].asUInt();
    // Neither lambda rests, for a rest would bring in what is still on its way. refresh() leaves
    // its request waiting, and answer() lets in a single step.
    const auto refresh = [this] {
        game.tap("EscortDestinationMenu", EscortDestinationMenu::RefreshForGold);
        game.pass(1);
    };
    const auto answer = [this] {
        game.network.deliver(1);
        game.pass(1);
    };
    UI::LayerBase::showUI(UI::PageEscortDestinationMenu);
    game.pass(1);
    refresh();
    // The gold is gone from the server's record before an answer is delivered, so the price can be
    // read here.
    const unsigned price = gold - player()["info.gold"].asUInt();
    ASSERT_GT(price, 0u);
    answer();
    refresh();
    game.tap("EscortDestinationMenu", EscortDestinationMenu::Back);
    game.pass(1);
    UI::LayerBase::showUI(UI::PageEscortDestinationMenu);
    game.pass(1);
    refresh();
    answer();
    refresh();
    // Four taps on the button have been made by now, yet only one price is gone.
    EXPECT_EQ(player()["info.gold"].asUInt(), gold - price);
    game.rest();
    EXPECT_FALSE(game.layer("EscortDestinationMenu")
                     ->getControllById(EscortDestinationMenu::RefreshForGold)
                     ->isLocked());
}

// It has cost one of the day.
TEST_F(Escort, BeginsAlsoForAPlayerWhoLeftThePage)
{
    tapInRow("EscortFriendMenu", EscortFriendMenu::Partners, 1, EscortFriendMenu::Choose);
    // Back is tapped with no rest after Start, and the fight must open all the same.
    for (const auto id : { EscortDestinationMenu::Start, EscortDestinationMenu::Back })
        game.tap("EscortDestinationMenu", id);
    game.rest();
    ASSERT_TRUE(game.layer("PVE"));

    // A mark shows whom they guard, wherever he stands.
    game.TestStage::tap({ 320, 480 });
    game.rest();
    auto& fight = dynamic_cast<UI::FightBaseLayer&>(*game.layer("PVE"));
    const auto place = DB::handler<DB::IFightHandler>()->getFriendFightCardPos();
    // Both are looked up by place before the drag, so the last check sees the mark change from one
    // card's root to the other's. For that, place must differ from 1.
    const UI::CardStruct &from = *fight.getCardStruct(true, place), &to = *fight.getCardStruct(true, 1);
    const engine::Node* mark = fight.getControllById(PVE::EscortMark);
    EXPECT_EQ(mark->parent(), from.getCardRoot());
    game.drag(from.getCardPosition(), to.getCardPosition());
    game.rest();
    EXPECT_EQ(mark->parent(), to.getCardRoot());
}

TEST_F(Escort, OthersAreHeldUpOnce)
{
    tap("EscortFriendMenu", EscortFriendMenu::HoldUp);
    const unsigned gold = player()["info.gold"].asUInt();
    // Copied by value, because the handler's list is expected to lose this entry and the checks
    // below still need its name and id.
    const DB::InterceptTarget target = *escort->GetInterceptTargeByIndex(1);
    tapInRow("EscortInterceptMenu", EscortInterceptMenu::Convoys, 1, EscortInterceptMenu::HoldUp);
    EXPECT_EQ(player()["info.gold"].asUInt(), gold - target.gold);
    fight("InterceptEnd");
    EXPECT_EQ(text("InterceptEnd", InterceptEnd::Target), target.getNickName());
    game.TestStage::tap({ 320, 850 });
    game.rest();
    ASSERT_TRUE(game.layer("EscortInterceptMenu"));
    for (unsigned char i = 0; i < escort->GetInterceptTargetCount(); ++i)
        EXPECT_NE(escort->GetInterceptTargeByIndex(i)->getUserGuid(), target.getUserGuid());
}

TEST_F(Escort, TheRankingPaysByMail)
{
    auto* mails = DB::handler<DB::IMailHandler>();
    const unsigned letters = mails->getMailCount(DB::ReceivedMails);
    tap("EscortFriendMenu", EscortFriendMenu::Ranking);
    int own = 0;
    // Stops at the entry marked self, so the player has to be in the ranking.
    while (!escort->GetEscortRankByIndex(static_cast<unsigned char>(own))->self)
        ++own;
    tapInRow("EscortRank", EscortRank::Ranks, own, EscortRank::Award);
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::RankGiftSent)));
    EXPECT_EQ(mails->getMailCount(DB::ReceivedMails), letters + 1);
    // The second claim must come back refused, which the fixture does not count as a fault.
    tapInRow("EscortRank", EscortRank::Ranks, own, EscortRank::Award);
    EXPECT_THAT(game.network.refused, Contains("escort.rankAward 6"));
}
