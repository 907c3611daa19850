#include "game/DBManager/interface/IMonthCardHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/UIManager/Controls.h"
#include "names/ActivityCheese.h"
#include "names/ActivityHall.h"
#include "names/DailyFirstPay.h"
#include "names/FirstPay.h"
#include "names/GoldPoll.h"
#include "names/HunderdDays.h"
#include "names/LoginAward.h"
#include "names/MonthCard.h"
#include "names/texts/Month.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::IsEmpty;

TEST(Awards, TheGiftOfADayIsTakenOnce)
{
    GameStage game;
    game.open("CenterMenu");
    game.open("LoginAward");
    auto* players = DB::handler<DB::IPlayerInfoHandler>();
    const auto take = [&](int day) -> UI::KsControllBase& {
        auto* list = game.layer("LoginAward")->getTableViewById(LoginAward::Days);
        return *list->cellAtIndex(day - 1)->getControllById(LoginAward::Take);
    };
    const unsigned gold = players->GetPlayerInfo()->getGold();
    EXPECT_FALSE(take(2).getCtrlIsEnable());
    game.tap(take(1));
    game.rest();
    EXPECT_EQ(players->GetPlayerInfo()->getGold(), gold + 500);
    EXPECT_FALSE(take(1).getCtrlIsEnable());
    ASSERT_TRUE(game.layer("Gain"));
    game.layer("Gain")->close();
    game.rest();

    game.tap("LoginAward", LoginAward::Preview);
    game.rest();
    EXPECT_TRUE(game.layer("CardSkill"));
    EXPECT_THAT(game.network.faults, IsEmpty());
}

TEST(Awards, AMonthCardIsPaidForOnce)
{
    GameStage game;
    game.network.set("mall.monthDays", 0);
    game.open("CenterMenu");
    game.open("MonthCard");
    const auto buy = [&] {
        auto* list = game.layer("MonthCard")->getTableViewById(MonthCard::Cards);
        game.tap(*list->cellAtIndex(0)->getControllById(MonthCard::Buy));
        game.rest();
    };
    buy();
    game.rest();
    EXPECT_EQ(DB::handler<DB::IMonthCardHandler>()->getMonthCardData().at(0).leftDays, 30U);
    game.screens.lines.clear();
    buy();
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::MonthCardBought)));
    game.tap("MonthCard", MonthCard::Close);
    game.rest();
    EXPECT_FALSE(game.layer("MonthCard"));
    EXPECT_THAT(game.network.faults, IsEmpty());
}

TEST(Awards, EachOfTheHundredDaysAndEachRechargeHasAGift)
{
    GameStage game;
    game.open("CenterMenu");
    const auto tapAndClose = [&](const char* layer, const UI::KsControllBase& button) {
        game.tap(button);
        game.rest();
        ASSERT_TRUE(game.layer("Gain")) << layer;
        game.layer("Gain")->close();
        game.rest();
    };
    game.open("HunderdDays");
    const auto firstDay = [&]() -> UI::KsTableViewCell& {
        return *game.layer("HunderdDays")->getTableViewById(HunderdDays::Days)->cellAtIndex(0);
    };
    tapAndClose("HunderdDays", *firstDay().getControllById(HunderdDays::Take));
    EXPECT_FALSE(firstDay().getControllById(HunderdDays::Take)->visible());
    game.tap("HunderdDays", HunderdDays::Close);
    game.rest();

    game.open("FirstPay");
    tapAndClose("FirstPay", *game.layer("FirstPay")->getControllById(FirstPay::Take));
    game.tap("FirstPay", FirstPay::Close);
    game.rest();

    game.network.set("info.day_firstPay", 0);
    game.open("DailyFirstPay");
    tapAndClose("DailyFirstPay", *game.layer("DailyFirstPay")->getControllById(DailyFirstPay::Take));
    EXPECT_TRUE(game.layer("DailyFirstPay")->getControllById(DailyFirstPay::TakeLater)->visible());
    EXPECT_THAT(game.network.faults, IsEmpty());
}

TEST(Awards, TheGoldPoolIsEmptiedOnce)
{
    GameStage game;
    game.open("CenterMenu");
    game.open("GoldPoll");
    auto* players = DB::handler<DB::IPlayerInfoHandler>();
    const unsigned gold = players->GetPlayerInfo()->getGold();
    const int gathered = players->getCurGoldPool() / 100 * 100;
    ASSERT_GE(gathered, 100);
    game.tap("GoldPoll", GoldPoll::Take);
    game.rest();
    EXPECT_EQ(players->GetPlayerInfo()->getGold(), gold + static_cast<unsigned>(gathered));
    EXPECT_LT(players->getCurGoldPool(), 100);
    EXPECT_FALSE(game.layer("GoldPoll")->getControllById(GoldPoll::Take)->getCtrlIsEnable());
    EXPECT_THAT(game.network.faults, IsEmpty());
}

TEST(Awards, FreeStaminaIsTakenInTheHallOrByItself)
{
    GameStage game;
    auto* players = DB::handler<DB::IPlayerInfoHandler>();
    game.open("ActivityCheese");
    game.open("ActivityHall");
    const unsigned stamina = players->GetPlayerInfo()->getStrength();
    const UI::KsTableViewCell& row =
        *game.layer("ActivityHall")->getTableViewById(ActivityHall::Daily)->cellAtIndex(0);
    UI::LayerBase::destroyLayer("ActivityCheese");
    game.rest();
    game.tap(*row.getControllById(ActivityHall::Take));
    game.rest();
    EXPECT_EQ(players->GetPlayerInfo()->getStrength(), stamina + 50);
    EXPECT_FALSE(row.getControllById(ActivityHall::Take)->visible());
    game.open("ActivityCheese");
    EXPECT_TRUE(game.layer("ActivityCheese")->getControllById(ActivityCheese::TakeLater)->visible());
    EXPECT_THAT(game.network.faults, IsEmpty());
}
