/*
 * Checks how the player's data follow the server's pushes and how everything that depends on time
 * goes on between them. Time moves in three ways: pass() lets a frame with some seconds go by,
 * setServerTime puts the game's clock to a new value, and a replaced system clock plays the sleep
 * of the computer. Messages wait until posted() delivers them, so a test calls it after each step
 * whose effect it wants to see. The rest covers rewards, system messages and full bags.
 */
#include "tests/handlers/HandlerTest.h"

#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/GameLogic/gates/BagInstance.h"

#include <sys/syscall.h>
#include <unistd.h>

#include <ctime>

// The computer's own clock, which runs on while it sleeps.
static std::time_t slept = 0;
// This definition takes the place of the C library's for the whole program, so code that reads the
// clock through it sees the added sleep.
extern "C" int clock_gettime(clockid_t clock, timespec* time) noexcept
{
    // The kernel is asked directly, because a call by name would come back to this function.
    const auto result = static_cast<int>(syscall(SYS_clock_gettime, clock, time));
    // Only the calendar clock jumps. The monotonic one keeps its pace, as it does on Linux while
    // the computer sleeps.
    if (clock == CLOCK_REALTIME)
        time->tv_sec += slept;
    return result;
}

namespace {

class Player : public HandlerTest {
protected:
    DB::IPlayerInfoHandler& player = get<DB::IPlayerInfoHandler>();
    // The reference goes to the handler's own object, which is emptied and not replaced when the
    // player leaves, so a test may still read it after that.
    DB::PlayerInfo& info = *player.GetPlayerInfo();
};

} // namespace

TEST_F(Player, APushChangesWhatItNames)
{
    get<DB::IGuideHander>().setCurrentStep(7);
    answer("player.updateInfo", R"({"userId": 42, "gold": 5, "strength": 9, "level": 3})");
    EXPECT_EQ(info.getLevel(), 0); // a level comes with its experience

    // The gold has changed from 5, and the first message carries this old value; the plain 3100
    // follows once for the whole push. Strength and guide step are not named and stay as they
    // were.
    EXPECT_EQ(answer("player.updateInfo", R"({"gold": 8})"), (Texts{ "3100 1 5", "3100" }));
    EXPECT_EQ(info.getGold(), 8u);
    EXPECT_EQ(info.getStrength(), 9u);
    EXPECT_EQ(get<DB::IGuideHander>().onGetCurrentStep(), 7);

    EXPECT_EQ(answer("player.updateInfo", R"({"totalPower": 100})"), (Texts{ "3105 0 100", "3100" }));
}

TEST_F(Player, NothingIsLeftForTheNextAccount)
{
    // The list of gifts is static and so belongs to no single player object. It has to be emptied
    // on its own when the player leaves.
    answer("player.updateInfo", R"({"userId": 42, "gold": 5, "slaves": [{"userId": 6}], "vipGiftList": [1, 2],
        "master": {"userId": 7}, "isSlave": true, "endTime": 4000000000})");
    EXPECT_EQ(info.getGuardsListCount(), 1u);
    EXPECT_NE(info.getMaster(), nullptr);
    DB::DBHandlerManager::getInstance()->onExitGame();
    EXPECT_EQ(player.getSelfGuid(), 0u);
    EXPECT_EQ(info.getGuardsListCount(), 0u);
    EXPECT_EQ(info.getMaster(), nullptr);
    EXPECT_TRUE(DB::PlayerInfo::m_vipGiftList.empty());
}

TEST_F(Player, TheFirstSynchronisationGreetsNobody)
{
    const char* const route = "player.synGeneralAttributeChanges";
    // The first value only sets the starting point. A later rise from 2 to 3 posts both numbers
    // and greets the player, while the fall to 1 adds no line.
    answer(route, R"({"combinationStar": 2})");
    EXPECT_TRUE(screens.lines.empty());
    EXPECT_EQ(answer(route, R"({"combinationStar": 3})"), (Texts{ "3108 2 3", "3100" }));
    EXPECT_EQ(screens.lines, Texts{ "恭喜您达成3星阵容" });
    answer(route, R"({"combinationStar": 1})");
    EXPECT_EQ(screens.lines.size(), 1u);
}

TEST_F(Player, RegainsStaminaEveryFiveMinutes)
{
    answer("player.updateInfo", R"({"strength": 8, "strength_limit": 10})");
    // The next point is due at 1060 and the clock stands at 1000, which gives the 60 seconds
    // checked below.
    player.setNextStrengthRecoverTimePoint(1060);
    get<DB::ISystemInfoHandler>().setServerTime(1000);
    posted();
    EXPECT_EQ(player.getStrengLeftSeconds(), 60);

    pass(59.5f);
    EXPECT_EQ(posted(), Texts{ "3104 1 0" });
    // Half a second fills up the 60; the short frame after it makes sure that the point in time is
    // really passed in spite of rounding.
    pass(0.5f);
    pass(0.1f);
    EXPECT_EQ(posted().back(), "3103");
    EXPECT_EQ(info.getStrength(), 9u);
    // From 9 the next point takes the full 300 seconds and reaches the limit of 10. After that
    // there is nothing to count down, and the message reports 0.
    pass(300);
    pass(0.1f);
    EXPECT_EQ(info.getStrength(), 10u);
    posted();
    pass(0.1f);
    EXPECT_EQ(posted(), Texts{ "3104 0" });

    // A refused purchase says why and is not shown as done.
    EXPECT_EQ(answer("player.strengthBuy", R"({"leftNum": 0, "needCoin": 20})", 5),
        Texts{ "30 player.strengthBuy 5" });
    EXPECT_EQ(screens.lines.size(), 1u);
    // The price is taken over even from a refused answer, so that the page can show it.
    EXPECT_EQ(player.getStrengthLeftNeedCoinNum(), 20);
}

// No frame passes while the game is in the background; its clock is put forward afterwards.
TEST_F(Player, RegainsStaminaWhileAway)
{
    auto& system = get<DB::ISystemInfoHandler>();
    struct Case {
        unsigned away, strength, secondsLeft;
    };
    constexpr unsigned start = 100000, limit = 40;
    for (const Case& each :
        { Case{ 50, 8, 10 }, Case{ 61, 9, 299 }, Case{ 7200, 32, 60 }, Case{ 90000, limit, 300 } }) {
        answer("player.updateInfo", R"({"strength": 8, "strength_limit": 40})");
        player.setNextStrengthRecoverTimePoint(start + 60);
        // The clock goes back to the start in every round, and the message is delivered before it
        // is put forward, so that the handler sees both times and not just the later one.
        system.setServerTime(start);
        posted();
        system.setServerTime(start + each.away);
        posted();
        EXPECT_EQ(info.getStrength(), each.strength) << each.away;
        pass(0);
        EXPECT_EQ(player.getStrengLeftSeconds(), static_cast<int>(each.secondsLeft)) << each.away;
    }
    // Full for long, then spent: the time before does not count.
    system.setServerTime(start + 200000);
    posted();
    pass(0);
    // Spending starts the count anew: 301 seconds later there is exactly one point more, 11. If
    // the long time at the limit counted, it would be filled up at once.
    answer("player.updateInfo", R"({"strength": 10})");
    pass(0);
    system.setServerTime(start + 200000 + 301);
    posted();
    EXPECT_EQ(info.getStrength(), 11u);
    // The line was gone, too: the server says what he has by now, and then how late it is.
    notifyMsg(NET::ConnectionUpAgain, nullptr, static_cast<unsigned>(NET::GameConnection));
    posted();
    answer("player.updateInfo", R"({"strength": 20})");
    // The clock goes forward by 2699 seconds, enough for at least eight points. The 20 sent after
    // the line came back already contains them, so nothing may be added.
    system.setServerTime(start + 203000);
    posted();
    EXPECT_EQ(info.getStrength(), 20u);
}

TEST_F(Player, KeepsPoolRewardsAndPlaces)
{
    player.setCurGoldPool(1234);
    // growGold counts in hundreds: 7 makes 700, and the 34 left over from 1234 stay, which gives
    // 734. Taking the gold empties the pool altogether, the 34 included.
    answer("user.getGrowGold", R"({"growGold": 7})");
    EXPECT_EQ(player.getCurGoldPool(), 734);
    answer("user.acceptGrowGold", R"({"getGold": 700})");
    EXPECT_EQ(player.getCurGoldPool(), 0);

    answer("user.daysRewardShow",
        R"({"data": [{"day": 1, "getFlag": true}, {"day": 2, "todayGetFlag": true}]})");
    EXPECT_TRUE(player.getLoginRewardIsHave());
    // Day 2 stands at index 1 and is marked as taken, so nothing is left for today. Index 2 lies
    // past the end and gives null.
    EXPECT_EQ(answer("user.daysRewardGet", R"({"today": 2})"), Texts{ "4312 2" });
    EXPECT_FALSE(player.getLoginRewardIsHave());
    EXPECT_TRUE(player.onGetLoginRewardByIndex(1)->taken);
    EXPECT_EQ(player.onGetLoginRewardByIndex(2), nullptr);

    info.setVipLevel(3);
    answer("user.acceptVipGift", R"({"vipLevel": 2})");
    EXPECT_EQ(DB::PlayerInfo::m_vipGiftList, std::vector{ 2u });
    // The answer names no level, so the gift is noted for the player's own, 3.
    answer("user.acceptVipEveryDayGift", "{}");
    EXPECT_EQ(info.getVipEveryDayGift(), 3u);

    const DB::StateProvince province = player.getStateTable().front().provinces.front();
    const std::string place = player.getProvinceAndCity(province.id, province.cities.front().id);
    EXPECT_EQ(
        place, player.getProvinceName(province.id) + "  " + player.getCityName(province.cities.front().id));
    // An unknown province gives an empty text, even though the city is a real one.
    EXPECT_EQ(player.getProvinceAndCity(250, province.cities.front().id), "");
}

TEST_F(Player, TheServersClockRunsOn)
{
    auto& system = get<DB::ISystemInfoHandler>();
    system.setServerTime(1000);
    // Fractions of a second add up: after 0.4 and 0.8 the clock still shows 1000, after 1.2 it
    // shows 1001.
    for (const unsigned long long time : { 1000, 1000, 1001 }) {
        pass(0.4f);
        EXPECT_EQ(system.getServerTime(), time);
    }
    EXPECT_EQ(system.getLeftSeconds(1011), 10u);
    // A time that has passed gives 0. The result is unsigned, so a plain subtraction would wrap
    // round to a huge number.
    EXPECT_EQ(system.getLeftSeconds(5), 0u);
    // Meanwhile the computer may have slept, and the line be gone or not.
    const auto asked = [this] {
        return std::ranges::count(network.sent, "sys.synSysTime", &RecordedNetwork::Request::route);
    };
    system.setServerTime(1'800'014'400);
    notifyMsg(NET::ConnectionUpAgain, nullptr, static_cast<unsigned>(NET::GameConnection));
    posted();
    EXPECT_EQ(asked(), 1);
    // Two jumps with two frames each bring a single question, so the frames after a jump do not
    // ask again and again.
    for (const std::time_t seconds : { 50, 3600 }) {
        slept += seconds;
        pass(0);
        pass(0);
    }
    EXPECT_EQ(asked(), 2);
    // In the background no frame passes, and nothing can be asked.
    constexpr std::time_t hour = 3600;
    const auto before = system.getServerTime();
    DB::DBHandlerManager::getInstance()->onGamePause();
    slept += hour;
    DB::DBHandlerManager::getInstance()->onGameResume();
    // The clock has to catch up by itself on coming back, before any answer. It may be more than
    // an hour, because real time goes on during the test.
    EXPECT_GE(system.getServerTime(), before + hour);
}

// Not all games ask the server in the same second.
TEST_F(Player, HearsOfANewDayWithinHalfAMinute)
{
    // The evening is noon in UTC and midnight comes four hours later, at 16:00 UTC, so days begin
    // here by the time of UTC+8.
    constexpr unsigned long long evening = 1'800'014'400, midnight = evening + 4 * 60 * 60, latest = 30;
    constexpr unsigned long long nextDay = midnight + 24 * 60 * 60;
    // At midnight itself nothing is posted yet; the message comes by 30 seconds later at the
    // latest. When the clock is set back to the evening and passes the same midnight again, that
    // day has been announced and is not announced twice.
    const struct {
        unsigned long long time;
        int days; // that begin
    } clock[] = { { evening, 0 }, { midnight, 0 }, { midnight + latest, 1 }, { nextDay, 0 },
        { nextDay + latest, 1 }, { evening, 0 }, { midnight + latest, 0 } }; // set back
    for (const auto& [time, days] : clock) {
        // Only the messages of a new day are counted, since setting the clock may post others as
        // well.
        get<DB::ISystemInfoHandler>().setServerTime(time);
        EXPECT_EQ(std::ranges::count(posted(), std::to_string(DB::DayBegan)), days) << time;
    }
}

TEST_F(Player, HearsTheServersMessages)
{
    const auto tell = [this](int type) {
        return answer("sys.sysNotice",
            R"({"context": "news", "color": 2, "team": 1, "type": )" + std::to_string(type) + "}");
    };
    auto& system = get<DB::ISystemInfoHandler>();
    EXPECT_EQ(tell(1), Texts{ "3600" });
    EXPECT_EQ(system.GetFirstSystemMsg()->text, "news");
    EXPECT_EQ(tell(4), Texts{ "3603" });
    EXPECT_EQ(system.GetChatMsgCount(), 1);

    // News of the war are for those who may fight in it.
    answer("player.updateInfo", R"({"level": 33, "exp": 0})");
    // Level 33 is one too low and hears nothing at all; level 34 gets the message with its team
    // number and the line on the screen.
    EXPECT_EQ(tell(5), Texts());
    answer("player.updateInfo", R"({"level": 34, "exp": 0})");
    EXPECT_EQ(tell(5), Texts{ "4374 1" });
    EXPECT_EQ(screens.lines, Texts{ "news" });

    // 51 messages are moved to the old ones, one more than are kept, so the number stops at 50.
    for (int i = 0; i < 51; ++i) {
        tell(2);
        system.moveNewToOld();
    }
    EXPECT_EQ(system.GetParadeMsgOldCount(), 50);
}

TEST_F(Player, IsToldOfOneFullBagAtATime)
{
    constexpr unsigned cardBagFull = 32, equipBagFull = 33;
    const UI::BagInstance& bags = *UI::BagInstance::shareInstance();
    // The numbers are places still free, so 0 means full. Without an argument the check only
    // answers; with true it also shows a box.
    answer("player.updateInfo", R"({"cardBpCount": 0, "equipBpCount": 0})");
    EXPECT_TRUE(bags.checkPlayerBagIsFull());
    EXPECT_TRUE(screens.boxes.empty());
    EXPECT_TRUE(bags.checkPlayerBagIsFull(true));
    // Both bags are full, but a single box comes up and names the card bag first. The equipment is
    // mentioned only once there is room for cards.
    ASSERT_EQ(screens.boxes.size(), 1u);
    EXPECT_EQ(screens.boxes[0].msgId, cardBagFull);

    answer("player.updateInfo", R"({"cardBpCount": 1})");
    EXPECT_TRUE(bags.checkPlayerBagIsFull(true));
    EXPECT_EQ(screens.boxes.back().msgId, equipBagFull);
    answer("player.updateInfo", R"({"equipBpCount": 1})");
    EXPECT_FALSE(bags.checkPlayerBagIsFull(true));
}
