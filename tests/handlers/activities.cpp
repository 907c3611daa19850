/*
 * Checks how answers of the server become handler state, bus messages and new requests, for
 * sweeps, rewards, forts, the dragon, escorts, achievements and the gamble. The tests mainly feed
 * written JSON through answer and then compare the returned messages, the getters and the recorded
 * network. Code 0 is a success and 7 a refusal, which must not pass for one. The last test plays
 * against a practice server instead, where a request has to be delivered before its list can be
 * read.
 */
#include "tests/handlers/HandlerTest.h"
#include "tests/standins/PracticeNetwork.h"

#include "game/DBManager/interface/IAchivementHandler.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IDragonCityHandler.h"
#include "game/DBManager/interface/IEscortHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/ILotteryHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "names/tables/EscortDestDataBase.h"

#include <algorithm>

namespace {

class Activities : public HandlerTest {
protected:
    DB::IActivityHandler& activities = get<DB::IActivityHandler>();
};

} // namespace

TEST_F(Activities, TheFirstFloorCarriesTheGoldOfASweep)
{
    // The message carries the gold and the experience of the whole sweep, here 30 and 9. The gold
    // is also booked on the first floor, so that a sum over the floors gives it once.
    EXPECT_EQ(answer("palace.clean", R"({"addCoin": 30, "addExp": 9, "data": [
        {"floor": 4, "reData": {"other": [{"id": 1, "num": 2}, {"id": 0, "num": 5}]}},
        {"floor": 5, "reData": {}}]})"),
        Texts{ "4351 30 9" });
    EXPECT_EQ(activities.onGetAbyssResultByIndex(0)->coin, 30);
    // The entry with id 0 is no thing and is dropped, so one of the two remains.
    EXPECT_EQ(activities.onGetAbyssResultByIndex(0)->others.size(), 1u);
    EXPECT_EQ(activities.onGetAbyssResultByIndex(1)->coin, 0);
    EXPECT_EQ(activities.onGetAbyssResultByIndex(2), nullptr);
    EXPECT_EQ(activities.getAbyssPrizeCountNum(), (std::vector<unsigned>{ 2, 0 }));
    // This is the number of the floor that was reached, not how many were swept: floors 4 and 5
    // give 5, not 2.
    EXPECT_EQ(activities.getAbyssCleanFloorNum(), 5u);

    // A refused sweep is no sweep; one without floors still has its gold.
    answer("palace.clean", "{}", 7);
    EXPECT_NE(activities.onGetAbyssResultByIndex(1), nullptr);
    // Without a list of floors one result is still made to hold the gold, and the second floor of
    // the earlier sweep is gone.
    EXPECT_EQ(answer("palace.clean", R"({"addCoin": 8})"), Texts{ "4351 8 0" });
    EXPECT_EQ(activities.onGetAbyssResultByIndex(0)->coin, 8);
    EXPECT_EQ(activities.onGetAbyssResultByIndex(1), nullptr);
}

TEST_F(Activities, ARefusedRewardIsNotTaken)
{
    answer("user.dayLoginRewardShow", R"({"isOpen": true, "getFlag": false})");
    for (const unsigned code : { 7, 0 }) {
        // The flag is already up while the answer is under way, so a refusal has to take it down
        // again: after code 7 it reads false, after code 0 it stays true.
        activities.setBoolGetFlag(true); // with the request
        answer("user.dayLoginRewardGet", R"({"history": [1]})", code);
        EXPECT_EQ(activities.onBoolGetFlag(), code == 0);
    }
}

TEST_F(Activities, OnlyAnOpenFortIsAttacked)
{
    answer("activity.teambattle_enter", R"({"towers": [{"fort_id": 3, "team": 1, "name": "北门"},
        {"fort_id": 4, "team": 1, "name": "南门"}]})");
    const char* const route = "activity.teambattle_getFighter_check";
    // Code 1004 has a bus message of its own and puts no line on the screen. Another code, such as
    // 7, shows one line, and neither of them touches the two forts.
    EXPECT_EQ(answer(route, "{}", 1004)[0], "4371");
    EXPECT_TRUE(screens.lines.empty());
    answer(route, "{}", 7);
    EXPECT_EQ(screens.lines.size(), 1u);
    ASSERT_EQ(activities.getWarFieldTowersInfo().size(), 2u);

    // The answer brings the present forts along: fort 4 is not in it and goes, fort 3 changes to
    // team 2. The name is not sent again and has to be kept from the first answer.
    EXPECT_EQ(answer(route, R"({"check": false, "towers": [{"fort_id": 3, "team": 2}]})"), Texts{ "4370 0" });
    ASSERT_EQ(activities.getWarFieldTowersInfo().size(), 1u);
    EXPECT_EQ(activities.getWarFieldTowersInfo()[0].team, 2);
    EXPECT_EQ(activities.getWarFieldTowersInfo()[0].name, "北门");
}

TEST_F(Activities, TimesRunInTheirDirections)
{
    activities.setHeroChallengeTime(2);
    activities.setWarFieldGetPrizeTime(2);
    pass(1.5F);
    // The challenge time runs down and stops at 0: 2 - 1.5 leaves 0.5, and the next 1.5 does not
    // make it negative. The prize time runs up, from 2 to 3.5. These values are exact in binary,
    // so they can be compared for equality.
    EXPECT_EQ(activities.getHeroChallengeTime(), 0.5F);
    EXPECT_EQ(activities.getWarFieldGetPrizeTime(), 3.5);
    pass(1.5F);
    EXPECT_EQ(activities.getHeroChallengeTime(), 0);
}

TEST_F(Activities, TheDragonIsFoughtTogether)
{
    auto& dragon = get<DB::IDragonCityHandler>();
    get<DB::ISystemInfoHandler>().setServerTime(1000);
    // The result is a point in server time, 1000 + 120, and not the time that is left.
    EXPECT_EQ(dragon.startJoinFightCountDown(), 1120);
    // Throws away what is waiting on the bus, so that the first message below belongs to the
    // refused application.
    posted();
    EXPECT_EQ(answer("dragon.apply", "{}", 7)[0], "4202");
    EXPECT_FALSE(dragon.getDragonCitySignUpState());
    // The player's own application was refused, yet this push signs him up, and the index data has
    // to agree with the state.
    answer("consortia.notice", R"({"content": "", "over": false, "apply": true})"); // by the leader
    EXPECT_TRUE(dragon.getDragonCitySignUpState());
    EXPECT_EQ(dragon.getDragonCityIndexData().apply, 1);
    // The boss is taken from the entry at pos 4 with 900 hp, not from the first of the list.
    // Joining also sets the fight type, which is kept by another handler.
    answer("dragon.join", R"({"data": [{"hp": 5, "id": 1, "pos": 0}, {"hp": 900, "id": 2, "pos": 4}]})");
    EXPECT_EQ(dragon.getDragonCityBossData().hp, 900u);
    EXPECT_EQ(get<DB::IFightHandler>().getFightType(), DB::DragonCityFight);
    // Sixty characters have to reach the screen whole, without being cut.
    const std::string news(60, 'x');
    answer("dragon.succeed", "{\"content\": \"" + news + "\"}");
    EXPECT_EQ(screens.lines.back(), news);
}

TEST_F(Activities, AnEscortNeedsADestination)
{
    auto& escort = get<DB::IEscortHandler>();
    // No place is known yet, so nothing may be sent. After the refresh below, the same call goes
    // out with place 2.
    escort.requestGetEscortFighter();
    EXPECT_TRUE(network.sent.empty());
    EXPECT_EQ(answer("escort.refresh", R"({"place": 2})"), Texts{ "3324" });
    escort.requestGetEscortFighter();
    EXPECT_EQ(network.last(), R"(escort.getFighter {"fUid":0,"place":2,"pos":255,"userId":0})");
    EXPECT_EQ(escort.GetEscortDestCount(), EscortDestDataBase::all().size());
    EXPECT_EQ(escort.GetEscortDestById(2)->battles.size(), 1u);
    EXPECT_EQ(escort.GetEscortDestByIndex(escort.GetEscortDestCount()), nullptr);

    // The empty entry in the middle is left out, which moves player 8 from index 2 to index 1.
    // Index 2 is then past the end: choosing it fails and leaves the earlier choice as it was.
    answer("escort.holdupSel", R"([{"userId": 7}, {}, {"userId": 8}])");
    EXPECT_TRUE(escort.SetCurSelectInterceptTargeIndex(1));
    EXPECT_FALSE(escort.SetCurSelectInterceptTargeIndex(2));
    EXPECT_EQ(escort.GetCurSelectInterceptTarget()->getUserGuid(), 8u);
    // Empty names are skipped, and card 99 adds nothing to the cards.
    answer("escort.resultCalc", R"({"exp": 5, "names": ["甲", "", "乙"], "card": [99]})");
    EXPECT_EQ(escort.GetEscortCalcuResult().names, (Texts{ "甲", "乙" }));
    EXPECT_TRUE(escort.GetEscortCalcuResult().cards.empty());
}

TEST_F(Activities, AnAchievementGivesItsPrizeOnce)
{
    auto& achievements = get<DB::IAchivementHandler>();
    // Two of the three are still to do, as the last one has its prize already. The achieved one
    // comes first among them although it was sent second, so index 0 can be taken, index 1 is not
    // achieved and index 2 does not exist.
    EXPECT_EQ(answer("achiev.queryAchivementList", R"({"achiveList": [{"id": 2, "nobel": 1},
        {"id": 1, "nobel": 2, "achieve": true}, {"id": 1, "nobel": 1, "achieve": true, "receive": true}]})"),
        Texts{ "14 1" });
    EXPECT_EQ(achievements.getTodoAchiveCount(), 2u);
    EXPECT_FALSE(achievements.requestTakePrize(1));
    EXPECT_FALSE(achievements.requestTakePrize(2));
    EXPECT_TRUE(achievements.requestTakePrize(0));
    EXPECT_EQ(network.last(), R"(achiev.playerReceiveAchievement {"id":1,"nobel":2,"type1":1})");

    const char* const take = "achiev.playerReceiveAchievement";
    const char* const prize = R"({"addCoin": 5, "other": [{"id": 1, "num": 2}]})";
    EXPECT_EQ(answer(take, "{}", 7)[0], "12");
    EXPECT_EQ(achievements.getTodoAchiveCount(), 2u);
    EXPECT_EQ(answer(take, prize), Texts{ "11" });
    EXPECT_EQ(achievements.getTodoAchiveCount(), 1u);
    // Both nobel 1 and nobel 2 of id 1 have given their prizes by now, but they count as one
    // finished achievement.
    EXPECT_EQ(achievements.getOverAchiveCount(), 1u);
    // The same answer once more must change nothing: the prize still holds one thing, not two, and
    // the counts stay.
    answer(take, prize);
    EXPECT_EQ(achievements.getPrizeInfo().others.size(), 1u);
    EXPECT_EQ(achievements.getOverAchiveCount(), 1u);

    network.sent.clear();
    // The push only says that something was achieved; the handler asks for the whole list again to
    // learn the rest.
    EXPECT_EQ(answer("achiev.playerGoodAchievement", R"({"id": 2, "nobel": 1})"), Texts{ "14 1" });
    EXPECT_EQ(network.last(), "achiev.queryAchivementList null");
}

TEST_F(Activities, AchievementsAreAskedForAtTheStart)
{
    DB::DBHandlerManager::getInstance()->onEnterGame(true);
    Texts asked;
    // Ten steps of 2.1 make 21 seconds of game time, in which requests that are spread over the
    // start can go out one after the other. Each list has to turn up once, neither forgotten nor
    // repeated.
    for (int i = 0; i < 10; ++i) {
        pass(2.1f);
        if (network.sent.empty())
            continue;
        asked.push_back(network.sent.back().route);
        answer(asked.back());
    }
    EXPECT_EQ(std::ranges::count(asked, "achiev.queryAchivementList"), 1);
    EXPECT_EQ(std::ranges::count(asked, "achiev.queryHistoryAchivementList"), 1);
}

TEST_F(Activities, TheGambleKeepsItsWinners)
{
    auto& lottery = get<DB::ILotteryHandler>();
    answer("activity.gambling", R"({"gambling": {"spareCount": 3}, "gamblings": [{"userRole": "甲"}]})");
    // The new winner is added behind the one from the list, so he has index 1, and his prize comes
    // from the field price. The refused gamble after it changes neither the 2 spare tries nor the
    // winners.
    answer("activity.startGambling", R"({"gambling": {"spareCount": 2, "price": 50, "userRole": "乙"}})");
    answer("activity.startGambling", "{}", 7);
    EXPECT_EQ(lottery.getGamblingData().spareCount, 2);
    ASSERT_EQ(lottery.getGamblingRoleInfoCount(), 2u);
    EXPECT_EQ(lottery.getGamblingRoleInfoById(1)->prize, 50);
    EXPECT_EQ(lottery.getGamblingRoleInfoById(-1), nullptr);
}

TEST_F(Activities, EveryListOfTheServerArrives)
{
    PracticeNetwork server;
    server.enter("emperor");
    auto& arena = get<DB::IArenaHandler>();
    auto& dragon = get<DB::IDragonCityHandler>();
    auto& escort = get<DB::IEscortHandler>();
    auto& achievements = get<DB::IAchivementHandler>();
    auto& lottery = get<DB::ILotteryHandler>();
    dragon.requestDragonCityIndex(); // the hunt begins, and somebody strikes
    // One entry of damage gives the damage ranking below something to show.
    server.set("hunt.damage.9101", 5);
    struct List {
        const char* name;
        std::function<void()> request;
        std::function<std::size_t()> size;
    };
    // Each entry pairs a request with the getter that its answer has to fill. The getter is called
    // only after the delivery, so it has to be a function and not a value taken here.
    const List lists[] = {
        { "activities", [&] { return activities.requestActivityList(); },
            [&] { return activities.getAllActivityCount(); } },
        { "hundred days", [&] { return activities.requestHunderedReward(); },
            [&] { return activities.getGiftList().size(); } },
        { "first pay", [&] { return activities.requestDailyFirstPayInfo(); },
            [&] { return activities.getDailyFirstPayPrizeInfo().size(); } },
        { "abyss buffs", [&] { return activities.requestAbyssUnderGround(); },
            [&] { return activities.getAbyssBuffInfo().size(); } },
        { "abyss ranking", [&] { return activities.requestAbyssRanking(1); },
            [&] { return activities.getAbyssRankingPlayerInfo().size(); } },
        { "forts", [&] { return activities.requestWarFieldInfo(); },
            [&] { return activities.getWarFieldTowersInfo().size(); } },
        { "war heroes", [&] { return activities.requestWarFieldHeroRanking(1); },
            [&] { return activities.getWarFieldRankingPlayerInfo().size(); } },
        { "war shop", [&] { return activities.requestWarFieldShop(1); },
            [&] { return activities.getWarFieldShopNum(); } },
        { "opponents", [&] { return arena.requestArenaChallengeList(false, false); },
            [&] { return arena.getRecommendAdversaryCount(); } },
        { "attackers", [&] { return arena.requestDefenseHistory(); },
            [&] { return arena.getAttackerCount(); } },
        { "arena ranking", [&] { return arena.requestArenaRankingList(); },
            [&] { return arena.getArenaRankingListCount(); } },
        { "hero ranking", [&] { return arena.requestHeroRankingList(); },
            [&] { return arena.getHeroRankingListCount(); } },
        { "rank awards", [&] { return arena.requestRankEquipList(); },
            [&] { return arena.getRankEquipList().size(); } },
        { "damage ranking", [&] { return dragon.requestDragonCityDPSRank(); },
            [&] { return dragon.getDragonCityDPSRankData().size(); } },
        { "helpers", [&] { return escort.requestEscortFriendList(); },
            [&] { return escort.GetEscortFriendCount(); } },
        { "targets", [&] { return escort.requestInterceptTargetList(); },
            [&] { return escort.GetInterceptTargetCount(); } },
        { "escort ranking", [&] { return escort.requestEscortRankList(); },
            [&] { return escort.GetEscortRankCount(); } },
        { "achievements", [&] { return achievements.requestAchivementList(); },
            [&] { return achievements.getTodoAchiveCount(); } },
        { "winners", [&] { return lottery.requestGambling(); },
            [&] { return lottery.getGamblingRoleInfoCount(); } },
    };
    for (const List& list : lists) {
        list.request();
        server.deliver();
        // A failed expectation does not end the loop, so one run names every list that stayed
        // empty.
        EXPECT_GT(list.size(), 0u) << list.name;
    }
}
