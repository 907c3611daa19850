/*
 * Opens the arena's smaller pages, such as reports, guards, ranks, shop, salary and ranking, and
 * checks that what they show agrees with the player's data after each tap. A fixture holds the
 * stage, the arena handler and the player, and its helpers tap and then rest. Where a test is
 * about the moment before an answer, it taps through the stage directly or sets a delay, and rests
 * later. After each test the practice server must have noted no fault.
 */
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/UIManager/Controls.h"
#include "game/base/NotifyNodeDelegate.h"
#include "names/Arena.h"
#include "names/ArenaGuard.h"
#include "names/ArenaMilitaryRank.h"
#include "names/ArenaNews.h"
#include "names/ArenaOfficer.h"
#include "names/ArenaShop.h"
#include "names/ArenaShopEquip.h"
#include "names/BattleRank.h"
#include "names/BottomMenu.h"
#include "names/CenterMenu.h"
#include "names/Gain.h"
#include "names/Information.h"
#include "names/MilitaryRankUp.h"
#include "names/RankFightInfo.h"
#include "names/tables/ArenaMallDataBase.h"
#include "names/tables/MilitaryRankDataBase.h"
#include "names/texts/Now.h"
#include "names/texts/Rank.h"
#include "names/texts/Taken.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::IsEmpty;

namespace {

// The stage is declared first, so it stands before the handlers are fetched and goes down after
// the references to them. The player is held by reference, so values read from him later are the
// present ones.
class ArenaPopUps : public testing::Test {
protected:
    GameStage game;
    DB::IArenaHandler& arena = *DB::handler<DB::IArenaHandler>();
    DB::PlayerInfo& player = *DB::handler<DB::IPlayerInfoHandler>()->GetPlayerInfo();

    // The destructor's body runs while the stage is still alive, so the check covers the whole
    // test, also one that an ASSERT has ended early.
    ~ArenaPopUps() override { EXPECT_THAT(game.network.faults, IsEmpty()); }

    UI::KsTableViewCell& row(const char* layer, UI::Id<UI::KsTableView> list, int index)
    {
        return *game.layer(layer)->getTableViewById(list)->cellAtIndex(index);
    }
    // Both forms rest after the tap. Use game.tap where the state before the answer matters.
    void tap(const char* layer, UI::ControlId id)
    {
        game.tap(layer, id);
        game.rest();
    }
    void tap(const UI::KsTableViewCell& cell, UI::ControlId id)
    {
        game.tap(*cell.getControllById(id));
        game.rest();
    }
};

} // namespace

TEST_F(ArenaPopUps, RevengeBeginsAFight)
{
    UI::LayerBase::showUI(UI::PageArena);
    game.open("Arena");
    tap("Arena", Arena::News);
    const UI::KsTableViewCell& attack = row("ArenaNews", ArenaNews::Attackers, 0);
    EXPECT_TRUE(attack.getControllById(ArenaNews::Left)->visible());
    tap(attack, ArenaNews::Revenge);
    EXPECT_TRUE(game.layer("PVE"));
}

TEST_F(ArenaPopUps, ReportsThatAreOpenTellOfTheNextAttack)
{
    Json::Value attacks = (*game.network.session.player)["attacks"];
    // One attack to begin with, so that the second row is empty until the push.
    attacks.resize(1);
    game.open("CenterMenu");
    // The first entry spells out its type, with the id converted to ControlId, and the entry in
    // bare braces takes that type over.
    for (const auto& [page, opener, reports, list] :
        { std::tuple("Arena", UI::ControlId(Arena::News), "ArenaNews", ArenaNews::Attackers),
            { "CenterMenu", CenterMenu::Reports, "Information", Information::Attackers } }) {
        SCOPED_TRACE(reports);
        game.network.set("attacks", attacks);
        UI::LayerBase::showUI(UI::UIMapInstance::shareInstance()->getPageOf(page));
        game.rest();
        tap(page, opener);
        // A missing cell counts as no second report, so the same check serves before and after the
        // attack. The layer is looked up on each call.
        const auto tellsOfTwo = [&, &reports = reports, &list = list] {
            const auto* second = game.layer(reports)->getTableViewById(list)->cellAtIndex(1);
            return second && second->visibleOnStage();
        };
        EXPECT_FALSE(tellsOfTwo());
        Json::Value more = attacks;
        more.append(attacks[0]);
        // The longer list must be on the server before the push, because the push carries only the
        // route and the reports have to come from there.
        game.network.set("attacks", more);
        game.network.push("arena.underAttack");
        game.rest();
        EXPECT_TRUE(tellsOfTwo());
    }
}

TEST_F(ArenaPopUps, LateOpponentsLeaveThePlayerWhereHeIs)
{
    game.open("CenterMenu");
    arena.requestMyArenaInfo();
    game.rest();
    UI::LayerBase::showUI(UI::PageArena);
    // Single steps instead of a rest: the page is up, but the player leaves it before things have
    // settled. The rest after his tap lets the opponents come, and they must not bring him back to
    // the arena.
    game.step();
    game.step();
    ASSERT_TRUE(game.layer("Arena"));
    game.tap("BottomMenu", BottomMenu::Tasks);
    game.rest();
    EXPECT_TRUE(arena.hasArenaData());
    EXPECT_TRUE(game.layer("NewTask"));
}

TEST_F(ArenaPopUps, NewsAreNewUntilTheyAreRead)
{
    game.open("Arena");
    // The reference is used to the end of the test, so the arena layer has to stay open; only the
    // news above it are closed.
    const UI::KsControllBase& badge = *game.layer("Arena")->getControllById(Arena::NewsBadge);
    arena.requestDefenseHistory(); // as the main menu does
    game.rest();
    EXPECT_TRUE(badge.visible());
    tap("Arena", Arena::News);
    EXPECT_FALSE(badge.visible());
    UI::LayerBase::destroyLayer("ArenaNews");
    game.rest();
    // The badge went out when the news were opened. The same request as before must light it again
    // once there is an attack that he has not read.
    game.network.push("arena.underAttack");
    arena.requestDefenseHistory();
    game.rest();
    EXPECT_TRUE(badge.visible());
}

TEST_F(ArenaPopUps, GuardsWorkAndGoFree)
{
    arena.requestMyGuards();
    game.open("ArenaGuard");
    const UI::KsTableViewCell& waits = row("ArenaGuard", ArenaGuard::Guards, 0);
    tap(waits, ArenaGuard::Send);
    EXPECT_TRUE(waits.getControllById(ArenaGuard::Working)->visible());
    tap("ArenaGuard", ArenaGuard::RemoveMode);
    // In this mode the mark gives way, although the guard was sent to work just before.
    EXPECT_FALSE(waits.getControllById(ArenaGuard::Working)->visible());
    const unsigned guards = player.getGuardsListCount();
    // Between the taps the answer is delivered and one step taken, but without a full rest. The
    // second tap thus falls on the same cell just after its guard has gone, where the next may
    // have moved up. Only one guard may be lost.
    for (int taps = 0; taps < 2; ++taps) { // the second one is not meant for the next
        game.tap(*waits.getControllById(ArenaGuard::Release));
        game.network.deliver();
        game.step();
    }
    game.rest();
    EXPECT_EQ(player.getGuardsListCount(), guards - 1);
    EXPECT_EQ(player.getGuardCount(false), guards - 1); // as the arena tells it
    // A second tap on the same button ends the mode, and the guard now in row 0 can be harvested.
    tap("ArenaGuard", ArenaGuard::RemoveMode);
    tap(row("ArenaGuard", ArenaGuard::Guards, 0), ArenaGuard::Harvest);
    EXPECT_TRUE(game.layer("Gain"));
}

TEST_F(ArenaPopUps, AGuardWhoIsSetFreeShowsWhatHeBrings)
{
    // The second row holds the guard who has something to bring, unlike the first, who waits to be
    // sent.
    constexpr int ready = 1;
    game.network.set("bag", Json::objectValue); // it is the first piece of its kind
    arena.requestMyGuards();
    game.open("ArenaGuard");
    tap("ArenaGuard", ArenaGuard::RemoveMode);
    tap(row("ArenaGuard", ArenaGuard::Guards, ready), ArenaGuard::Release);
    EXPECT_TRUE(game.layer("Gain"));
}

TEST_F(ArenaPopUps, AGiftOfARankIsTakenOnce)
{
    game.open("ArenaMilitaryRank");
    // Ranks are listed from 18 downwards, so rank 18 is in row 0 and rank 3 in row 15. The row
    // above his own is used below, so his rank must be less than 18.
    const int own = 18 - player.getMilitaryRank();
    const UI::KsTableViewCell& rank = row("ArenaMilitaryRank", ArenaMilitaryRank::Ranks, own);
    // Status 2 is a gift that can be taken, and 1 is one that has been.
    EXPECT_EQ(arena.getRankEquipList()[static_cast<std::size_t>(own)].status, 2u);
    tap(rank, ArenaMilitaryRank::Take);
    EXPECT_EQ(arena.getRankEquipList()[static_cast<std::size_t>(own)].status, 1u);
    EXPECT_EQ(rank.getLabelById(ArenaMilitaryRank::State)->getContent(), DB::text(Texts::TakenMark));
    // A tap on the cover tells why there is nothing to take: his own gift is gone already, and the
    // one a row higher belongs to a rank he has not reached.
    for (const auto& [index, why] :
        { std::pair(own, Texts::RankGiftNoMore), { own - 1, Texts::RankTooLow } }) {
        game.layer("ArenaMilitaryRank")->showTableViewCellAtIndex(ArenaMilitaryRank::Ranks, index, false);
        game.rest();
        tap(row("ArenaMilitaryRank", ArenaMilitaryRank::Ranks, index), ArenaMilitaryRank::Cover);
        EXPECT_EQ(game.screens.lines.back(), DB::text(why));
    }
}

TEST_F(ArenaPopUps, TheShopTakesHonourAndGrowsDearer)
{
    game.open("ArenaShop");
    game.layer("ArenaShop")->tablistSelected(ArenaShop::Tabs, 2);
    game.rest();
    const UI::KsTableViewCell& goods = row("ArenaShop", ArenaShop::Items, 0);
    // The second good of the first row, so it goes with index 1 of the price labels and buy
    // buttons. Its price is read before the purchase, as the next one costs a step more.
    const DB::ArenaShopData& good = *arena.onGetSpecialItemDataByIndex(1);
    const unsigned honour = player.getHonour();
    const int price = arena.onGetItemPrice(good);
    EXPECT_EQ(goods.getLabelById(ArenaShop::ItemPrice[1])->getContent(), std::to_string(price));
    tap(goods, ArenaShop::ItemBuy[1]);
    // The tap has opened a question, and only the yes sends the purchase. There is no rest until
    // the next check, so that it sees the button while the purchase is under way.
    game.screens.answer(UI::BoxYes);
    EXPECT_FALSE(goods.getControllById(ArenaShop::ItemBuy[1])->getCtrlIsEnable()); // still its doing
    game.rest();
    EXPECT_EQ(player.getHonour(), honour - static_cast<unsigned>(price));
    EXPECT_EQ(
        goods.getLabelById(ArenaShop::ItemPrice[1])->getContent(), std::to_string(price + good.priceStep()));

    tap(row("ArenaShop", ArenaShop::Items, 0), ArenaShop::ItemBuy[0]);
    game.layer("ArenaShop")->tablistSelected(ArenaShop::Tabs, 0);
    game.rest();
    tap(row("ArenaShop", ArenaShop::Equips, 0), ArenaShop::EquipBuy[2]);
    // The third button of row 0 passes its position on: the pop-up is opened with the parameter 2.
    EXPECT_THAT(game.screens.opened, Contains("layer ArenaShopEquip 2"));
}

// The button gives way to what is missing, the level first.
TEST_F(ArenaPopUps, EquipmentTellsWhyItCannotBeBought)
{
    game.open("ArenaShop");
    const struct {
        int honour, level;
        UI::ControlId shown;
        const char* line;
    } cases[] = { { 0, 60, ArenaShopEquip::ShortOfHonour, "荣誉" },
        { 90000, 1, ArenaShopEquip::ShortOfLevel, "等级" }, { 90000, 60, ArenaShopEquip::Buy, "" } };
    for (const auto& [honour, level, shown, line] : cases) {
        game.network.set("info.honour", honour);
        game.network.set("info.level", level);
        game.open("ArenaShopEquip", 0);
        // Just one of the three controls is in view: ShortOfHonour with 0 honour at level 60,
        // ShortOfLevel with 90000 at level 1, and Buy when both suffice.
        for (const UI::ControlId id :
            { ArenaShopEquip::ShortOfHonour, ArenaShopEquip::ShortOfLevel, ArenaShopEquip::Buy })
            EXPECT_EQ(game.layer("ArenaShopEquip")->getControllById(id)->visible(), id == shown) << id;
        // Lines of the round before must not satisfy the check.
        game.screens.lines.clear();
        tap("ArenaShopEquip", shown);
        EXPECT_THAT(game.screens.lines, Contains(testing::HasSubstr(line)));
        tap("ArenaShopEquip", ArenaShopEquip::Close);
    }
}

TEST_F(ArenaPopUps, OnlyTheHighestSlotPaysTheSalary)
{
    game.network.set("info.general", 13);
    for (const bool isLost : { false, true }) {
        // What was taken today is wiped, so that the salary can be drawn again in the second
        // round, where its answer is lost.
        game.network.set("today.taken", Json::arrayValue);
        game.open("ArenaOfficer");
        const unsigned gold = player.getGold();
        // A lower slot that he has also reached pays nothing; the gold must stay as it is.
        tap("ArenaOfficer", ArenaOfficer::Take[2]);
        EXPECT_EQ(player.getGold(), gold);
        // In the second round the line breaks behind the request. After it is restored the gold
        // and the marks must be the same as if the answer had come.
        game.network.breaksAfter = isLost ? "arena.generalClub" : "";
        tap("ArenaOfficer", ArenaOfficer::Take[1]);
        if (isLost)
            game.network.restoreLine();
        game.rest();
        EXPECT_GT(player.getGold(), gold);
        // Slot 0 is above his reach and stays unmarked. Drawing slot 1 marks the lower slots 2 and
        // 3 as well.
        for (int slot = 0; slot < 4; ++slot)
            EXPECT_EQ(
                game.layer("ArenaOfficer")->getControllById(ArenaOfficer::Taken[slot])->visible(), slot > 0);
        UI::LayerBase::destroyLayer("ArenaOfficer");
        game.rest();
    }
}

TEST_F(ArenaPopUps, ASalaryThatComesLateIsShownInTheArena)
{
    game.open("CenterMenu");
    UI::LayerBase::showUI(UI::PageArena);
    game.rest();
    tap("Arena", Arena::Ranks);
    tap("ArenaMilitaryRank", ArenaMilitaryRank::ShowSalary);
    const unsigned gold = player.getGold();
    const std::string salary = game.layer("ArenaOfficer")->getLabelById(ArenaOfficer::Pay[1])->getContent();
    // The player asks for his salary and goes back before the answer is in. The delay is then
    // lifted and the answer let through, so it finds him on the arena page.
    game.network.delay = 3;
    tap("ArenaOfficer", ArenaOfficer::Take[1]);
    tap("ArenaOfficer", ArenaOfficer::Back);
    game.network.delay = 0;
    game.network.pass(3);
    game.rest();
    // The gain is compared with the label of the slot, which was read while the officer page was
    // still open.
    EXPECT_EQ(std::to_string(player.getGold() - gold), salary);
    ASSERT_TRUE(game.layer("Gain"));
    EXPECT_EQ(game.layer("Gain")->getLabelById(Gain::Count)->getContent(), "X " + salary);
    EXPECT_TRUE(game.sees("Arena", Arena::Paid));
}

TEST_F(ArenaPopUps, APlayerOfTheRankingBecomesAFriend)
{
    game.open("RankFightInfo");
    EXPECT_FALSE(game.layer("RankFightInfo")->getControllById(RankFightInfo::Befriend)->getCtrlIsEnable())
        << "nobody is shown yet";
    constexpr unsigned beginner = 9010;
    // The pop-up is open already and is filled by this answer.
    DB::handler<DB::ICardInfoHandler>()->onRequestDupInfo(beginner);
    game.rest();
    EXPECT_TRUE(game.layer("RankFightInfo")->getControllById(RankFightInfo::Card[2])->visible());
    EXPECT_FALSE(game.layer("RankFightInfo")->getControllById(RankFightInfo::Card[3])->visible())
        << "three cards fight for him";
    tap("RankFightInfo", RankFightInfo::Close);
    DB::handler<DB::ICardInfoHandler>()->onRequestDupBattleRank();
    game.open("BattleRank");
    // The layer is closed and opened again between the checks, so it is looked up on each call
    // rather than kept.
    const auto isOffered = [this] {
        return game.layer("RankFightInfo")->getControllById(RankFightInfo::Befriend)->visible();
    };
    tap(row("BattleRank", BattleRank::Players, 0), BattleRank::Look);
    EXPECT_FALSE(isOffered()) << "he is a friend";
    tap("RankFightInfo", RankFightInfo::Close);
    // Row 6 is somebody who is no friend yet, unlike row 0.
    tap(row("BattleRank", BattleRank::Players, 6), BattleRank::Look);
    const UI::LayerBase& shown = *game.layer("RankFightInfo");
    // A copy of the name, because the layer it comes from is closed below.
    const std::string name = shown.getLabelById(RankFightInfo::Name)->getContent();
    EXPECT_NE(name, "");
    tap("RankFightInfo", RankFightInfo::Befriend);
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::NowFriends, name)));

    tap("RankFightInfo", RankFightInfo::Close);
    tap(row("BattleRank", BattleRank::Players, 6), BattleRank::Look);
    EXPECT_FALSE(isOffered());
}

TEST_F(ArenaPopUps, APromotionIsShownOnce)
{
    // The handler's own result is changed, not a copy, so the page finds a rise from 3 to 4
    // without any fight.
    DB::PVPResult& result = arena.getPVPResult();
    result.general = 3;
    result.newGeneral = 4;
    result.dragonCard = true;
    game.open("MilitaryRankUp");
    EXPECT_THAT(game.layer("MilitaryRankUp")->getMultiLabelById(MilitaryRankUp::Promoted)->getContent(),
        testing::HasSubstr(DB::text(DB::PlayerInfoBase::getMilitaryRankData(4).nameId())));
    EXPECT_TRUE(game.layer("Gain"));
    UI::LayerBase::showUI(UI::PageArena);
    game.rest();
    EXPECT_TRUE(game.layer("MilitaryRankUp")) << "it stays while the page changes";
    UI::LayerBase::destroyLayer("MilitaryRankUp");
    game.rest();
    // Once the page has been closed, the result no longer counts as a promotion, so it cannot be
    // shown a second time.
    EXPECT_FALSE(result.isMilitaryRankUp());
}
