/*
 * Takes gifts of many kinds, from login days, codes, levels and recharges to month cards, and
 * checks that each is given once and shown as it stands. The usual path is to set the server's
 * state, open a page, tap its button and rest, then compare handler data, pop-ups and the button.
 * Many tests disturb that path: the server refuses, answers late, or loses the line after it has
 * given. The game must then neither offer a gift again nor show one as taken that was refused.
 */
#include "engine/base/Files.h"
#include "game/DBManager/interface/IAchivementHandler.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IMonthCardHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/IUpgradeGiftHandler.h"
#include "game/UIManager/Controls.h"
#include "names/ActivityCheese.h"
#include "names/ActivityHall.h"
#include "names/ActivityLotteries.h"
#include "names/ArenaGuard.h"
#include "names/ArenaMilitaryRank.h"
#include "names/CAchievement.h"
#include "names/CardSkill.h"
#include "names/DailyFirstPay.h"
#include "names/FirstPay.h"
#include "names/Gain.h"
#include "names/GoldPoll.h"
#include "names/HunderdDays.h"
#include "names/LevelAward.h"
#include "names/LoginAward.h"
#include "names/MonthCard.h"
#include "names/NewServerGain.h"
#include "names/Vip.h"
#include "names/VipEveryday.h"
#include "names/VipTip.h"
#include "names/tables/DaysRewardDataBase.h"
#include "names/texts/Gift.h"
#include "names/texts/Month.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

#include <filesystem>

using testing::Contains;
using testing::IsEmpty;

// In the page itself, or in the first row of its list that shows it.
static UI::KsControllBase& buttonOf(UI::LayerBase& layer, UI::Id<UI::KsTableView> list, UI::ControlId id)
{
    // An empty list id means that the button belongs to the page itself; the tables of tests below
    // pass {} for it.
    if (!list)
        return *layer.getControllById(id);
    // Rows without a cell on stage, or whose button is hidden or disabled, are passed over. The
    // search has no upper bound, so the caller must make sure that some row offers the button.
    for (int row = 0;; ++row)
        if (UI::KsTableViewCell* cell = layer.getTableViewById(list)->cellAtIndex(row);
            cell && cell->isOnStage())
            if (UI::KsControllBase* button = cell->getControllById(id);
                button && button->visible() && button->getCtrlIsEnable())
                return *button;
}

// Days on which he came. He has taken their gifts, but for one and the great one behind the last.
static Json::Value hundredDays(int count, int untaken)
{
    // With (101, 100) the days 1 to 99 are taken, while 100 and the great 101 are ready. With (20,
    // 20) only day 20 is ready, since 101 has not been reached.
    constexpr int taken = 1, ready = 2, great = 101;
    Json::Value days(Json::arrayValue);
    for (int number = 1; number <= count; ++number) {
        Json::Value& day = days.append(Json::objectValue);
        day["day"] = number;
        day["state"] = number == untaken || number == great ? ready : taken;
    }
    return days;
}

TEST(Awards, EachOfTheFirstSevenDaysHasAGift)
{
    GameStage game;
    game.open("CenterMenu");
    auto* players = DB::handler<DB::IPlayerInfoHandler>();
    constexpr int days = 7;
    std::vector<std::string> gifts;
    for (int day = 1; day <= days; ++day) {
        SCOPED_TRACE(day);
        // The names of the gifts of all seven days are gathered, because the preview at the end
        // must show one of them.
        for (const DB::Thing& gift :
            DB::thingsOf(DaysRewardDataBase::find(static_cast<unsigned>(day)).gifts()))
            gifts.push_back(nameOf(gift));
        game.open("LoginAward");
        const auto* list = game.layer("LoginAward")->getTableViewById(LoginAward::Days);
        // The row is scrolled into view before its cell is asked for. The button is looked up on
        // each call, so the check after taking does not rely on an old cell.
        const auto take = [&](int of) -> UI::KsControllBase& {
            game.layer("LoginAward")->showTableViewCellAtIndex(LoginAward::Days, of - 1, false);
            game.rest();
            return *list->cellAtIndex(of - 1)->getControllById(LoginAward::Take);
        };
        // Tomorrow's gift must not be ready yet. On day 7 the first condition is false, so no
        // eighth row is asked for.
        EXPECT_FALSE(day < days && take(day + 1).getCtrlIsEnable());
        const unsigned gold = players->GetPlayerInfo()->getGold();
        game.tap(take(day));
        game.rest();
        // The gold grows with the day, 500 on the first, 1500 on the third and 3500 on the
        // seventh.
        EXPECT_EQ(players->GetPlayerInfo()->getGold(), gold + 500 * static_cast<unsigned>(day));
        EXPECT_FALSE(take(day).getCtrlIsEnable());
        ASSERT_TRUE(game.layer("Gain"));
        game.layer("Gain")->close();
        game.layer("LoginAward")->close();
        game.network.set("day", 0); // and the next one comes
        game.rest();
    }
    EXPECT_FALSE(players->getLoginRewardIsHave());
    game.open("LoginAward");
    game.tap("LoginAward", LoginAward::Preview);
    game.rest();
    EXPECT_THAT(gifts, Contains(game.layer("CardSkill")->getLabelById(CardSkill::AwardName)->getContent()));
    EXPECT_THAT(game.network.faults, IsEmpty());
}

// He hears why, and can try again.
TEST(Awards, AHeroWhoComesOnceMoreIsShownAsHeCame)
{
    GameStage game;
    game.open("CenterMenu");
    Json::Value gift;
    gift["code"] = "AGAIN";
    gift["things"][0u][0u] = 1;
    // The code gives the hero who is his captain, so the player surely owns him already.
    gift["things"][0u][1u] = DB::handler<DB::ICardInfoHandler>()->GetCaptainCard()->getBaseId();
    gift["things"][0u][2u] = 1;
    game.network.set("codes[0]", gift);
    DB::handler<DB::ISystemInfoHandler>()->requestExChangeCdkey("AGAIN");
    game.rest();
    game.open("Gain");
    // The pop-up has to show the newcomer at level 1, not the level of the one he already has.
    EXPECT_EQ(game.layer("Gain")->getLabelById(Gain::Level)->getContent(), "1");
}

TEST(Awards, AGiftCodeWhoseAnswerWasLostIsNotGoneForNothing)
{
    GameStage game;
    game.open("CenterMenu");
    // The line breaks behind the request, so the code is used up while its answer is lost. After
    // the line is back the player must be told so.
    game.network.breaksAfter = "user.keyRewardGet";
    DB::handler<DB::ISystemInfoHandler>()->requestExChangeCdkey("HELLO-HEROES");
    game.network.restoreLine();
    game.rest();
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::GiftAnswerLost)));
}

TEST(Awards, ARefusedGiftIsNotShownAsTaken)
{
    const struct {
        const char* layer;
        UI::Id<UI::KsTableView> list;
        UI::ControlId take;
    } gifts[] = {
        { "LoginAward", LoginAward::Days, LoginAward::Take },
        { "HunderdDays", HunderdDays::Days, HunderdDays::Take },
        { "HunderdDays", {}, HunderdDays::TakeGreat },
        { "FirstPay", {}, FirstPay::Take },
        { "DailyFirstPay", {}, DailyFirstPay::Take },
        { "GoldPoll", {}, GoldPoll::Take },
        { "ActivityCheese", {}, ActivityCheese::Take },
        { "Vip", Vip::Levels, Vip::Take },
        { "VipEveryday", VipEveryday::Levels, VipEveryday::Take },
        { "LevelAward", LevelAward::Levels, LevelAward::Take },
        { "CAchievement", CAchievement::ToDo, CAchievement::Take },
        { "ActivityLotteries", {}, ActivityLotteries::Start },
    };
    GameStage game;
    // Both settings make gifts available that the account may have had: the daily first recharge,
    // and for the hundred days one ordinary gift and the great one.
    game.network.set("info.day_firstPay", 0);
    game.network.set("hundredDays", hundredDays(101, 100));
    game.open("CenterMenu");
    for (const auto& [layer, list, take] : gifts) {
        SCOPED_TRACE(layer);
        game.open(layer);
        UI::KsControllBase& button = buttonOf(*game.layer(layer), list, take);
        game.screens.lines.clear();
        // The next request is refused with code 5, whose text must appear. The field falls back to
        // 0 when it has been used, which proves below that the tap did send something.
        game.network.refusal = 5;
        game.tap(button);
        game.rest();
        EXPECT_EQ(game.network.refusal, 0U); // it was asked for
        EXPECT_THAT(game.screens.lines, Contains(DB::getServerReturnString(5)));
        EXPECT_FALSE(game.layer("Gain"));
        // The button must be back as it was, visible and enabled, so that he can try again.
        EXPECT_TRUE(button.visible() && button.getCtrlIsEnable());
        UI::LayerBase::destroyLayer(layer);
        game.rest();
    }
}

// The server has given it, but the line broke before the game heard of it.
TEST(Awards, AGiftIsNotOfferedAgainAfterItsAnswerWasLost)
{
    GameStage game;
    game.open("CenterMenu");
    // The line breaks straight after the tap, before the game has rested. The page is closed at
    // the end, so callers look at the handlers to learn whether the gift counts as taken.
    const auto loseAnswer = [&](const char* layer, UI::KsControllBase& button) {
        game.tap(button);
        game.network.breakLine();
        game.network.restoreLine();
        game.rest();
        UI::LayerBase::destroyLayer(layer);
        game.rest();
    };
    game.open("GoldPoll");
    loseAnswer("GoldPoll", *game.layer("GoldPoll")->getControllById(GoldPoll::Take));
    // Only full hundreds are paid out, so less than 100 left means that the pool was emptied.
    EXPECT_LT(DB::handler<DB::IPlayerInfoHandler>()->getCurGoldPool(), 100);

    game.open("CAchievement");
    const auto* achievements = DB::handler<DB::IAchivementHandler>();
    const unsigned toTake = achievements->getCanTakePrizeAchiveCount();
    loseAnswer("CAchievement", buttonOf(*game.layer("CAchievement"), CAchievement::ToDo, CAchievement::Take));
    EXPECT_EQ(achievements->getCanTakePrizeAchiveCount(), toTake - 1);

    game.open("ActivityHall");
    loseAnswer(
        "ActivityHall", buttonOf(*game.layer("ActivityHall"), ActivityHall::Daily, ActivityHall::Take));
    EXPECT_TRUE(DB::handler<DB::IActivityHandler>()->getIsGet());

    unsigned char before = 0, after = 0;
    auto* levels = DB::handler<DB::IUpgradeGiftHandler>();
    // The number of gifts that wait comes back through the pointer; one fewer must wait
    // afterwards.
    levels->isHaveGiftToReceive(&before);
    game.open("LevelAward");
    loseAnswer("LevelAward", buttonOf(*game.layer("LevelAward"), LevelAward::Levels, LevelAward::Take));
    levels->isHaveGiftToReceive(&after);
    EXPECT_EQ(after, before - 1);

    // The guards are asked for here, because the loop opens their page and needs a row that can be
    // sent to work.
    DB::handler<DB::IArenaHandler>()->requestMyGuards();
    game.rest();
    for (const auto& [layer, list, take] : { std::tuple("Vip", Vip::Levels, Vip::Take),
             { "VipEveryday", VipEveryday::Levels, VipEveryday::Take },
             { "ArenaGuard", ArenaGuard::Guards, ArenaGuard::Send }, { "FirstPay", {}, FirstPay::Take },
             { "ArenaMilitaryRank", ArenaMilitaryRank::Ranks, ArenaMilitaryRank::Take } }) {
        game.open(layer);
        // A counted reference keeps the button alive even if its page closes or drops the cell, so
        // it can still be asked afterwards.
        const engine::RefPtr<UI::KsControllBase> button = &buttonOf(*game.layer(layer), list, take);
        game.tap(*button);
        game.network.breakLine();
        game.pass(1);
        // While the line is down the gift still has to be on offer, since the game cannot know yet
        // what became of it.
        EXPECT_TRUE(button->visibleOnStage() && button->getCtrlIsEnable()) << layer;
        game.network.restoreLine();
        game.rest();
        // A locked button is accepted only when its page has closed. On an open page it would stay
        // stuck after the line is back.
        EXPECT_FALSE(button->isLocked() && game.layer(layer)) << layer;
        EXPECT_FALSE(button->visibleOnStage() && button->getCtrlIsEnable()) << layer;
        UI::LayerBase::destroyLayer(layer);
    }
}

TEST(Awards, GiftsOfTheDayAreInViewAlsoWhenTheirFirstAnswerWasLost)
{
    GameStage game;
    game.network.set("hundredDays", hundredDays(20, 20));
    // The menu opens the login gifts by itself only as long as they are not marked as shown.
    DB::handler<DB::MenuMemory>()->state.hasShownLoginAward = false;
    const auto open = [&game](const char* layer) {
        // With a delay of 1 the first answer is still out when the line breaks, and is lost. The
        // delay is lifted before the line returns, so what is asked again is answered without it.
        game.network.delay = 1;
        game.open(layer);
        game.network.breakLine();
        game.network.delay = 0;
        game.network.restoreLine();
        game.rest();
    };
    open("CenterMenu");
    EXPECT_TRUE(game.layer("LoginAward"));
    open("HunderdDays");
    // Index 19 is day 20, the only one ready. Far down the list it is on stage only if the page
    // has scrolled there after the second answer.
    const auto* today = game.layer("HunderdDays")->getTableViewById(HunderdDays::Days)->cellAtIndex(19);
    EXPECT_TRUE(today && today->getControllById(HunderdDays::Take)->visibleOnStage());
}

TEST(Awards, TheGiftOfTheDayOpensOverNobodyWhoChats)
{
    GameStage game;
    DB::handler<DB::MenuMemory>()->state.hasShownLoginAward = false;
    game.network.isDead = true;
    game.open("CenterMenu");
    game.open("Chat");
    // The chat is open before the line breaks and returns, so what the menu asks for anew finds
    // the player there.
    game.network.breakLine();
    game.network.restoreLine();
    game.rest();
    EXPECT_FALSE(game.layer("LoginAward"));
}

// Each player on a device reads it once.
TEST(Awards, BehindTheLoginGiftsATipTellsOfPrivileges)
{
    // This must happen before the stage is built, so that the game starts without what an earlier
    // run has noted.
    std::filesystem::remove(engine::files::writableFolder() + "flags.txt"); // a new device
    GameStage game("captain");
    game.network.set("info.vipLevel", 0);
    game.open("CenterMenu");
    const auto closeGifts = [&game] {
        game.open("LoginAward");
        game.tap("LoginAward", LoginAward::Close);
        game.rest();
    };
    closeGifts();
    ASSERT_TRUE(game.layer("VipTip"));
    game.tap("VipTip", VipTip::Privileges);
    game.rest();
    ASSERT_TRUE(game.layer("Vip"));
    // Both go before the second round, so that a tip found then could only be a new one.
    for (const char* layer : { "Vip", "VipTip" })
        UI::LayerBase::destroyLayer(layer);
    closeGifts();
    EXPECT_FALSE(game.layer("VipTip"));
}

TEST(Awards, GiftsOfANewServerAreShownOneByOne)
{
    GameStage game;
    game.open("CenterMenu");
    game.network.push("user.userRewardShowNext");
    game.rest();
    // Two gifts come one after the other. Only the second is marked for later, and the tap on Next
    // behind it closes the page.
    for (const bool isForTomorrow : { false, true }) {
        ASSERT_TRUE(game.layer("NewServerGain"));
        EXPECT_EQ(game.sees("NewServerGain", NewServerGain::Later), isForTomorrow);
        game.tap("NewServerGain", NewServerGain::Next);
        game.rest();
    }
    EXPECT_FALSE(game.layer("NewServerGain"));
}

TEST(Awards, AMonthCardIsPaidForOnce)
{
    GameStage game;
    // No days left on the card, otherwise the first purchase would be refused like the second one
    // below.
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
    // The first purchase may have left lines of its own; only the refusal of the second is of
    // interest.
    game.screens.lines.clear();
    buy();
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::MonthCardHeld)));
    game.tap("MonthCard", MonthCard::Close);
    game.rest();
    EXPECT_FALSE(game.layer("MonthCard"));
    EXPECT_THAT(game.network.faults, IsEmpty());
}

// He taps after each answer, leaves the page and comes back.
TEST(Awards, AMonthCardIsPaidForOnceOnASlowLine)
{
    GameStage game;
    game.network.set("mall.monthDays", 0);
    game.open("CenterMenu");
    game.open("MonthCard");
    UI::LayerBase::destroyLayer("MonthCard");
    game.rest();
    // Requests are counted where they are sent, so a second payment is noticed even before any
    // answer to it.
    const auto payments = [&] {
        return std::ranges::count(game.network.sent, "mall.recharge", &RecordedNetwork::Request::route);
    };
    // Over a real line, too, an answer comes when the messages of its frame are out.
    unsigned arriving = 0;
    engine::Timer line;
    // Runs within each frame and hands over what is due. The exchange sets the number back to 0,
    // so each message is delivered once. The timer is declared after the counter and the stage and
    // therefore ends before them.
    line.everyFrame([&](float) { game.network.deliver(std::exchange(arriving, 0)); });
    // Six taps in each of two visits make twelve, and the count must be 1 after each. The second
    // visit has a new layer, so a lock on the button alone would not be enough.
    for (int visit = 0; visit < 2; ++visit) {
        UI::LayerBase::showLayer("MonthCard");
        game.pass(1);
        for (int taps = 0; taps < 6; ++taps) {
            const auto* list = game.layer("MonthCard")->getTableViewById(MonthCard::Cards);
            game.tap(*list->cellAtIndex(0)->getControllById(MonthCard::Buy));
            game.pass(1);
            EXPECT_EQ(payments(), 1);
            // The first tap of all gets no answer in its frame, so the second one falls while the
            // payment is still open.
            if (taps > 0 || visit > 0)
                arriving = 1;
            game.pass(1);
        }
        UI::LayerBase::destroyLayer("MonthCard");
        game.pass(1);
    }
    game.rest();
    EXPECT_EQ(payments(), 1);
}

// The card is there, but the line breaks before the page has heard of it.
TEST(Awards, AMonthCardIsPaidForOnceWhenTheLineBreaksBehindIt)
{
    GameStage game;
    game.network.set("mall.monthDays", 0);
    game.open("CenterMenu");
    game.open("MonthCard");
    const auto buy = [&] {
        const auto* list = game.layer("MonthCard")->getTableViewById(MonthCard::Cards);
        game.tap(*list->cellAtIndex(0)->getControllById(MonthCard::Buy));
        // A single frame instead of a rest, so that the test decides when answers come in.
        game.pass(1);
    };
    game.network.delay = 1;
    buy();
    game.network.pass(1);
    game.network.deliver();
    game.pass(1);
    game.network.breakLine();
    game.pass(1);
    game.network.restoreLine();
    // The card was paid for before the line broke. Taps on the restored line must not add a second
    // payment.
    for (int taps = 0; taps < 3; ++taps)
        buy();
    EXPECT_EQ(game.network.payments.size(), 1u);
}

TEST(Awards, EachOfTheHundredDaysAndEachRechargeHasAGift)
{
    GameStage game;
    game.open("CenterMenu");
    const auto tapAndClose = [&](const char* layer, const UI::KsControllBase& button) {
        game.tap(button);
        game.rest();
        // An ASSERT leaves only this lambda, which therefore returns nothing, and the test goes on
        // behind it.
        ASSERT_TRUE(game.layer("Gain")) << layer;
        game.layer("Gain")->close();
        game.rest();
    };
    // Day 1 and the great gift are ready, all between them taken, so row 0 holds the button.
    game.network.set("hundredDays", hundredDays(101, 1));
    game.open("HunderdDays");
    // The cell is asked for on each call, since the list may have been filled anew after the gift
    // was taken.
    const auto firstDay = [&]() -> UI::KsTableViewCell& {
        return *game.layer("HunderdDays")->getTableViewById(HunderdDays::Days)->cellAtIndex(0);
    };
    tapAndClose("HunderdDays", *firstDay().getControllById(HunderdDays::Take));
    EXPECT_FALSE(firstDay().getControllById(HunderdDays::Take)->visible());
    tapAndClose("HunderdDays", *game.layer("HunderdDays")->getControllById(HunderdDays::TakeGreat));
    EXPECT_FALSE(game.sees("HunderdDays", HunderdDays::TakeGreat));
    game.tap("HunderdDays", HunderdDays::Close);
    game.rest();

    game.open("FirstPay");
    tapAndClose("FirstPay", *game.layer("FirstPay")->getControllById(FirstPay::Take));
    game.tap("FirstPay", FirstPay::Close);
    game.rest();

    // Marks today's first recharge as not yet rewarded, so that the button of the daily page is
    // ready.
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
    // Whole division cuts to full hundreds: of 1234 in the pool 1200 are paid and 34 stay. The
    // pool must hold at least 100, or there would be nothing to take.
    const int gathered = players->getCurGoldPool() / 100 * 100;
    ASSERT_GE(gathered, 100);
    game.tap("GoldPoll", GoldPoll::Take);
    game.rest();
    EXPECT_EQ(players->GetPlayerInfo()->getGold(), gold + static_cast<unsigned>(gathered));
    EXPECT_LT(players->getCurGoldPool(), 100);
    // What is left is below 100, so the button is disabled until more has gathered.
    EXPECT_FALSE(game.layer("GoldPoll")->getControllById(GoldPoll::Take)->getCtrlIsEnable());
    EXPECT_THAT(game.network.faults, IsEmpty());
}

TEST(Awards, FreeStaminaIsTakenInTheHallOrByItself)
{
    GameStage game;
    auto* players = DB::handler<DB::IPlayerInfoHandler>();
    // The page is opened once and closed again before the stamina is taken in the hall. Opened
    // anew, it must know of that and offer only the next time.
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
    for (const int hours : { 5, 11 }) { // past midnight, and to the next noon
        // The extra second puts the clock behind the full hour rather than on it.
        game.network.clock.pass(hours * 60 * 60 + 1);
        // Moving the practice clock does not tell the game, so the new time is handed to its
        // handler after each jump. The page stays open meanwhile and has to bring the button back
        // by itself.
        DB::handler<DB::ISystemInfoHandler>()->setServerTime(
            static_cast<unsigned long long>(practice::now()));
        game.rest();
    }
    EXPECT_TRUE(game.layer("ActivityCheese")->getControllById(ActivityCheese::Take)->visible());
    EXPECT_THAT(game.network.faults, IsEmpty());
}
