/*
 * Checks the campaign and what hangs on it: opening and winning battles, stories, stamina, sweeps,
 * gains, daily tasks and daily activities. Answers and pushes go in as JSON, and the tests read
 * the handlers, the recorded requests and the opened screens. The handler remembers the battle,
 * chapter and difficulty chosen last, so the order of the calls matters, above all where an answer
 * comes after the player has chosen something else.
 */
#include "tests/handlers/HandlerTest.h"

#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IDailyActiveValueHandler.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/ITaskHandler.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/EquipDataBase.h"

namespace {

class Campaign : public HandlerTest {
protected:
    // Runs after the members below have their initial values, so the handler is bound and both
    // numbers are 0 before they are filled in.
    Campaign() { campaign.GetFirstBattleData(chapter, battle); }

    DB::IDuplicationHandler& campaign = get<DB::IDuplicationHandler>();
    unsigned chapter = 0, battle = 0;
};

} // namespace

TEST_F(Campaign, OpensBattleByBattle)
{
    ASSERT_NE(battle, 0u);
    EXPECT_FALSE(campaign.CanEnterBattle(chapter, battle));
    EXPECT_EQ(campaign.onGetBattleGameData(chapter, battle)->overTime, -1);
    EXPECT_GT(campaign.GetBattleStrengthCost(chapter, battle, 1), 0);

    // The data holds one list for each difficulty; the second one is empty here and must do no
    // harm.
    const std::string states =
        Base::format("{\"chapter\": %d, \"easy\": 1, \"data\": [[{\"battle\": %d, \"diff\": 1, "
                     "\"open\": 1, \"level\": 2, \"leftNum\": 3}], []]}",
            chapter, battle);
    EXPECT_EQ(answer("dup.getBattle", states), Texts{ "3501 " + std::to_string(chapter) });
    EXPECT_TRUE(campaign.CanEnterBattle(chapter, battle));
    // A result of 1 means that the box can be opened, and 2 that it has been.
    EXPECT_EQ(campaign.CanReceiveChapterPrize(chapter, 1), 1);

    // A won battle keeps its best stars and leads to the next one.
    campaign.SetCurChallengeBattleInfo(chapter, battle, 1);
    campaign.onUpdateCurrentChallengeBattle(true, 1, 2, 0, 0);
    EXPECT_EQ(campaign.onGetBattleGameData(chapter, battle)->stars, 2);
    ASSERT_TRUE(campaign.onCheckNextDupIsExist());
    const unsigned next = campaign.onGetNextDupBattle().battleId;
    answer("dup.newOpen", Base::format("[{\"chapter\": %d, \"battle\": %d, \"diff\": 1}]", chapter, next));
    EXPECT_TRUE(campaign.CanEnterBattle(chapter, next));

    // Only an opened box counts as taken, and only one that exists.
    const std::string box = "{\"chapter\": " + std::to_string(chapter) + ", \"addCoin\": 9, \"diff\": ";
    answer("dup.getChapterPrize", box + "1}", 8);
    EXPECT_EQ(campaign.CanReceiveChapterPrize(chapter, 1), 1);
    EXPECT_EQ(answer("dup.getChapterPrize", box + "1}"), Texts{ "3505 1" });
    EXPECT_EQ(campaign.CanReceiveChapterPrize(chapter, 1), 2);
    answer("dup.getChapterPrize", box + "250}");
}

// The line was cut at the end of the fight, and the player went on meanwhile.
TEST_F(Campaign, ALateVictoryCountsForItsOwnBattle)
{
    campaign.SetCurChallengeBattleInfo(chapter, battle, 1);
    // The next battle is reckoned from the current one, so the current one has to be set first.
    const DB::ChallengeBattleInfo next = campaign.onGetNextDupBattle();
    answer("dup.getBattle",
        Base::format(
            "{\"chapter\": %d, \"data\": [[{\"battle\": %d, \"diff\": 1, \"open\": 1}]]}", chapter, battle));
    answer("fight.start", R"({"result": 1, "battleId": "b1", "curWave": 1, "maxWave": 1})");
    // The choice moves on while the first fight is still without a result. The result below names
    // its own battle, so its 3 stars must go there, and the next battle stays open but unwon.
    campaign.SetCurChallengeBattleInfo(next.chapterId, next.battleId, 1);
    answer("dup.newOpen",
        Base::format("[{\"chapter\": %d, \"battle\": %d, \"diff\": 1}]", next.chapterId, next.battleId));
    answer("fight.resultCalc", Base::format("{\"battleId\": %d, \"level\": 3}", battle));
    const auto& battles = campaign.getBattleGameData();
    EXPECT_TRUE(battles.at(battle).isPass);
    EXPECT_EQ(battles.at(battle).stars, 3);
    EXPECT_TRUE(battles.at(next.battleId).open);
    EXPECT_FALSE(battles.at(next.battleId).isPass);
    EXPECT_EQ(battles.at(next.battleId).stars, 0);
}

// Special battles are asked for again: the next one stands on the map already.
TEST_F(Campaign, LearnsWhatASpecialVictoryOpened)
{
    answer("dup.getBattle",
        R"({"chapter": 1010, "data": [[{"battle": 10101, "diff": 201, "open": 1}, {"battle": 10102, "diff": 201}]]})");
    network.sent.clear();
    // For an ordinary battle this push is enough to open it. Here the handler sends dup.getBattle
    // to fetch the states of the chapter.
    answer("dup.newOpen", R"([{"chapter": 1010, "battle": 10102, "diff": 201}])");
    ASSERT_EQ(network.sent.size(), 1u);
    EXPECT_EQ(network.sent[0].route, "dup.getBattle");

    // The attempts of the next day, too.
    campaign.onSetOpenScriptDiff(DB::specialDifficulty);
    // Showing the chapter asks once more even though its states are known, which makes the second
    // request.
    campaign.SetCurrentShowChapterID(1010);
    EXPECT_EQ(network.sent.size(), 2u);
}

// A late answer is no answer for the difficulty that the player chose meanwhile.
TEST_F(Campaign, StoriesAreKeptByTheirDifficulty)
{
    campaign.onRequestDupScriptInfo(2);
    campaign.onSetOpenScriptDiff(1);
    // The answer names no difficulty, so it is filed under 2, which was asked for, and not under
    // 1, which is chosen now.
    answer("dup.playInfo", R"({"plays": [{"id": 7}, {"id": 6, "status": 1}]})");
    EXPECT_FALSE(campaign.isHaveScriptInfo(1));
    ASSERT_TRUE(campaign.isHaveScriptInfo(2));
    // A newly opened story makes the stored list for its difficulty out of date, so that list is
    // dropped.
    answer("dup.newOpenPlay", R"({"play": 7, "diff": 2})");
    EXPECT_FALSE(campaign.isHaveScriptInfo(2)); // it has to be asked for again
}

TEST_F(Campaign, CountsStaminaAndItsPrice)
{
    answer(
        "player.updateInfo", R"({"level": 1, "exp": 0, "strength": 10, "strength_limit": 100, "gold": 74})");
    unsigned missing = 0;
    EXPECT_FALSE(campaign.onCheckStrength(11, missing));
    // What is missing is counted up to the limit and not up to the cost: 100 - 10 = 90, though a
    // single point would be enough for the battle.
    EXPECT_EQ(missing, 90u);
    EXPECT_FALSE(campaign.onCheckBuyStrengthByGold());
    // With 74 gold the purchase is refused, and 75 is just enough. The update names only the gold,
    // and the other values stay.
    answer("player.updateInfo", R"({"gold": 75})");
    EXPECT_TRUE(campaign.onCheckBuyStrengthByGold());
    answer("player.updateInfo", R"({"strength": 120})");
    EXPECT_TRUE(campaign.onCheckStrength(11, missing));
    // The stamina of 120 lies above the limit of 100. The difference must end at 0, as an unsigned
    // number would wrap round to a huge one.
    EXPECT_EQ(missing, 0u);
}

TEST_F(Campaign, ARefusedSweepIsNoSweep)
{
    EXPECT_EQ(
        answer("dup.cleanOut",
            R"({"leftNum": 1, "list": [{"addCoin": 5}, {"addCoin": 6, "other": [{"id": 1, "num": 2}]}]})"),
        Texts{ "3510" });
    EXPECT_EQ(campaign.onGetPveResultNum(), 2);
    // Counts the kinds of things in each round, not their number: two pieces of id 1 make 1. Gold
    // does not count, so the first round has 0.
    EXPECT_EQ(campaign.getDupPaziCountNum(), (std::vector<unsigned>{ 0, 1 }));
    answer("dup.cleanOut", "{}", 6);
    EXPECT_EQ(campaign.onGetPveResultNum(), 2);
}

TEST_F(Campaign, GainsOfOneKindAddUp)
{
    const auto [hero, sword] = std::pair(CardBaseDataBase::all()[0].id(), EquipDataBase::all()[0].id());
    const auto notice = Base::format(
        "{\"data\": [{\"type\": 1, \"id\": %d, \"num\": 2}, {\"type\": 1, \"id\": %d, \"num\": 3}, "
        "{\"type\": 2, \"id\": %d, \"num\": 1}, {\"type\": 6, \"id\": 9, \"num\": 1}]}",
        hero, hero, sword);
    answer("gain.notice", notice);
    const DB::CommonGain& gain = get<DB::ICommonGainHandler>().getCommonGain();
    // Four entries become two things: the hero's 2 and 3 are joined to 5, the sword stands alone,
    // and the entry of type 6 is not listed.
    ASSERT_EQ(gain.things.size(), 2u);
    EXPECT_EQ(gain.things[0].kind, DB::ThingKind::Card);
    EXPECT_EQ(gain.things[0].count, 5u);
    EXPECT_EQ(gain.things[1].kind, DB::ThingKind::Equip);
    EXPECT_EQ(screens.opened, Texts{ "layer Gain" });
}

TEST_F(Campaign, DailyTasksLieInTheirSlots)
{
    auto& tasks = get<DB::ITaskHandler>();
    // Without a task to do, nothing may be sent.
    tasks.requestDoTask();
    EXPECT_TRUE(network.sent.empty());
    answer("task.getTaskInfo", R"({"nextNo": 3, "nextNum": 2, "over": 1, "all": 5, "data": [
        {"no": 2, "type": 1, "status": 1}, {"no": 3, "type": 1}, {"no": 4, "type": 3}, {"no": 5, "type": 3}]})");
    // Tasks are found by slot and not by their no: task 3 lies in slot 2 and task 4 in slot 8.
    // Slot 3 is empty, while slot 6 already has its type 2 before a task is sent for it.
    EXPECT_EQ(tasks.getToDoTaskIndex(), 2);
    EXPECT_EQ(tasks.getToDoTaskInfo()->rounds.size(), 1u); // one step was played before
    EXPECT_EQ(tasks.getTaskInfo(3), nullptr);
    EXPECT_EQ(tasks.getTaskInfo(6)->type, 2);
    EXPECT_EQ(tasks.getTaskInfo(8)->no, 4);

    // The item belongs to the task that was being done, so it becomes the last round of slot 2 and
    // finishes it. The new task goes to slot 6 by its type.
    answer("task.doTask",
        R"({"item": {"addExp": 7}, "last": {"id": 9, "type": 2}, "newtask": {"type": 2, "no": 8}})");
    EXPECT_EQ(tasks.getTaskInfo(2)->status, DB::Task::finished);
    EXPECT_EQ(tasks.getTaskInfo(2)->rounds.back().addExp, 7u);
    EXPECT_EQ(tasks.getTaskInfo(6)->no, 8);
    EXPECT_EQ(tasks.getFinishedTaskCount(), 2u);
}

TEST_F(Campaign, DailyActivitiesFollowTheTable)
{
    auto& daily = get<DB::IDailyActiveValueHandler>();
    EXPECT_EQ(answer("user.activeInfo", R"({"activeInfo": [{"cid": 2, "count": 3}, {"cid": 99, "count": 1}],
        "everyDayActivitesExpList": [2], "everyDayActivitiesAwardList": [1]})"),
        (Texts{ "4316", "4320" }));
    // The table decides which seven activities exist, so the unknown cid 99 adds none. Those that
    // the answer leaves out are still there, which is why not everything is finished.
    EXPECT_EQ(daily.getAllDailyActiveValueCount(), 7);
    EXPECT_EQ(daily.getDailyActiveValueInfo(2)->count, 3u);
    EXPECT_TRUE(daily.getDailyActiveValueInfo(2)->expTaken);
    EXPECT_EQ(daily.getDailyActiveValueInfo(8), nullptr);
    EXPECT_FALSE(daily.isAllItemFinished());
}
