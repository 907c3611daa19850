/*
 * Serves several activities from one object: the public methods send requests to the server or
 * read and set the state that earlier answers left. That state is grouped by activity in private
 * structs, so reset can empty a whole group at once. A fight runs in a fixed order: ask for the
 * fighters, start, then ask for the result, with the id of the current battle sent along where the
 * route takes it. Getters that return references or pointers show the handler's own data, which
 * the next answer or a reset can change.
 */
#pragma once

#include "game/DBManager/common/ShownAhead.h"
#include "game/DBManager/dbHandlers/FightRoad.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/base/EntryAt.h"
#include "names/tables/ActivityInterfaceDataBase.h"

#include <chrono>
#include <optional>

namespace DB {

// The gifts and the activity hall lie in ActivityHandler.cpp, the hero challenge and the abyss palace in
// Challenges.cpp, the war of the two camps in WarField.cpp.
class ActivityHandler : public IActivityHandler {
public:
    void requestActivityList() override { query("activity.interface"); }
    unsigned short getAllActivityCount() const override
    {
        return static_cast<unsigned short>(activities_.size());
    }
    const std::vector<ActivityInfo>& getActivityVec() const override { return activities_; }
    // The pointer leads into activities_, so it must not be kept beyond the next list from the
    // server.
    const ActivityInfo* getActivityInfo(unsigned short index) const override
    {
        return Base::entryAt(activities_, index);
    }
    ActivityInterfaceDataBase getActivityInterfaceData(unsigned activityId) const override
    {
        return ActivityInterfaceDataBase::find(activityId);
    }

    void requestActivityCheese() override { query("activity.cheeseStatus"); }
    void requestActivityCheeseGet() override { request("activity.getCheese"); }
    bool getIsOpen() const override { return cheese_.isOpen; }
    // The setters of the cheese change this copy alone and send nothing to the server; the next
    // status answer may overwrite them.
    void setIsOpen(bool open) override { cheese_.isOpen = open; }
    bool getIsGet() const override { return cheese_.isTaken; }
    void setIsGet(bool taken) override { cheese_.isTaken = taken; }
    // Returns the nextTime of the last status answer or setter; update does not count it or
    // leftTime down, so a caller that shows a clock has to do the counting.
    unsigned getFreedomTime() const override { return cheese_.nextTime; }
    void setFreedomTime(unsigned time) override { cheese_.nextTime = time; }
    unsigned getLeftTime() const override { return cheese_.leftTime; }
    void setLeftTime(unsigned seconds) override { cheese_.leftTime = seconds; }
    unsigned short getAddStrength() const override { return cheese_.strength; }
    void setAddStrength(unsigned short strength) override { cheese_.strength = strength; }

    void requestHunderedReward() override { query("user.dayLoginRewardShow"); }
    void requestHunderedRewardGet(int day, int getType) override
    {
        request("user.dayLoginRewardGet", { { "day", day }, { "getType", getType } });
    }
    bool isOpenHunderedPrize() const override { return hundredDays_.isOpen; }
    unsigned char getDiffDay() const override { return hundredDays_.day; }
    bool onBoolGetFlag() const override { return hundredDays_.isTaken; }
    // Shows the reward as taken before the server has answered; the answer to
    // requestHunderedRewardGet then confirms this or takes it back.
    void setBoolGetFlag(bool taken) override { hundredDays_.isTaken.show(taken); }
    const std::vector<unsigned>& getGiftList() const override { return hundredDays_.states; }
    // Not const, because it stores its result in hasGain for the time when there are no states.
    bool getHunderedRewardIsHaveGain() override;

    void requestDailyFirstPayInfo() override { query("user.dayFirstPayActivityShow"); }
    void requestDailyFirstPayGift() override { request("user.dayFirstPayActivityGet"); }
    const DailyFirstPayInfo& getDailyFirstPayInfo() const override { return firstPay_; }
    const std::vector<DailyFirstPayPrize>& getDailyFirstPayPrizeInfo() const override
    {
        return firstPayPrizes_;
    }

    void requestHeroChallenge() override { query("activity.challengeEnter"); }
    const HeroChallengeInfo& getHeroChallenge() const override { return challenge_.hero; }
    void requestChallengeBoss(int bossIndex) override
    {
        query("activity.challengeBossView", { { "bossIndex", bossIndex } });
    }
    const ChallengeBossInfo& getChallengeBoss() const override { return challenge_.boss; }
    // Seconds left; update lowers them with the frames and onGameResume by the time in the
    // background.
    float getHeroChallengeTime() const override { return challenge_.coolDown; }
    // 30 set here is 29.5 after an update of half a second; a negative value becomes 0 at the next
    // update.
    void setHeroChallengeTime(float seconds) override { challenge_.coolDown = seconds; }
    void requestHeroChallengeFight(int bossIndex) override
    {
        insist("activity.activityChallengeGetFighter", { { "bossIndex", bossIndex } });
    }
    void requestHeroChallengeStar() override { insist("activity.activityChallengeFightStart"); }
    void requestHeroChallengeResult() override { queryResult("activity.activityChallengeFightResultCalc"); }
    // Given out for writing too: the reference stays valid as long as the handler, but onSvrStart
    // empties what it refers to.
    FightResultPrize& getChallengeResult() override { return challenge_.result; }

    void requestAbyssUnderGround() override { query("palace.check"); }
    const AbyssUnderInfo& getAbyssUnder() const override { return abyss_.state; }
    const std::vector<int>& getAbyssBuffType() const override { return abyss_.buffIds; }
    const std::vector<AbyssBuffInfo>& getAbyssBuffInfo() const override { return abyss_.offeredBuffs; }
    // The index is widened to int, so that it goes out as a number and not as a character.
    void requestAbyssBuff(unsigned char buffIndex) override
    {
        request("palace.getbuff", { { "buffIndex", static_cast<int>(buffIndex) } });
    }
    void requestAbyssRelive() override { request("palace.relive"); }
    void requestAbyssUnderGroundDiff(int difficulty) override
    {
        insist("palace.getFighter", { { "diff", difficulty } });
    }
    void requestAbyssUnderGroundFight() override { requestOfFight("palace.start"); }
    void requestAbyssUnderGroundResult() override { queryResult("palace.calc"); }
    FightResultPrize& getAbyssUnderResult() override { return abyss_.result; }
    // The operation decides the way it is sent: 1 only looks and goes as a query, any other value
    // goes as a request. Both use the same route, with the operation under oper.
    void requestAbyssRanking(int operation) override
    {
        constexpr int look = 1;
        operation == look ? query("palace.rank", { { "oper", operation } })
                          : request("palace.rank", { { "oper", operation } });
    }
    const std::vector<abyssRankingPlayerInfo>& getAbyssRankingPlayerInfo() const override
    {
        return abyss_.ranking;
    }
    const AbyssRankPersonInfo& getAbyssRankPersonInf() const override { return abyss_.ownRank; }
    void requestAbyssMopUp(int floor) override { request("palace.clean", { { "floor", floor } }); }
    // Points into the floors of the last sweep, so clearVecAbyssResult ends the pointer.
    const AbyssCleanResult* onGetAbyssResultByIndex(unsigned short index) const override
    {
        return Base::entryAt(sweep_.floors, index);
    }
    const std::vector<unsigned>& getAbyssPrizeCountNum() const override { return sweep_.prizeCounts; }
    unsigned getAbyssCleanFloorNum() const override { return sweep_.lastFloor; }
    // Prize counts and last floor stay; just the floors are dropped.
    void clearVecAbyssResult() override { sweep_.floors.clear(); }

    void requestWarFieldInfo() override { query("activity.teambattle_enter"); }
    const EnterWarFieldInfo& getEnterWarFieldInfo() const override { return war_.state; }
    const EnterWarFieldPlayerInfo& getEnterWarFieldPlayerInfo() const override { return war_.player; }
    // Not const: callers can change the forts in place, and later calls give out the changed ones.
    std::vector<WarFieldTowersInfo>& getWarFieldTowersInfo() override { return war_.forts; }
    void requestChooseTeam(unsigned char team) override;
    void requestWarFieldDefend(int fortId) override
    {
        request("activity.teambattle_defence", { { "fort_id", fortId } });
    }
    void requestWarFieldFighterExploit() override { query("activity.teambattle_sync_exploit"); }
    void requestWarFieldKickout() override { request("activity.teambattle_kickout"); }

    void requestWarFieldFighterOpinion(int fortId) override
    {
        query("activity.teambattle_getFighter_check", { { "fort_id", fortId } });
    }
    void requestWarFieldFight(int fortId) override
    {
        insist("activity.teambattle_getFighter", { { "fort_id", fortId } });
    }
    void requestWarFieldStar() override { requestOfFight("activity.teambattle_fightStart"); }
    void requestWarFieldResult() override { queryResult("activity.teambattle_fightResultCalc"); }
    // The hero fight sends no battle id at its start, unlike requestWarFieldStar, but does when it
    // asks for the result.
    void requestWarFieldHeroFight() override { insist("activity.teambattle_hero_getFighter"); }
    void requestWarFieldHeroStar() override { insist("activity.teambattle_hero_fightStart"); }
    void requestWarFieldHeorResult() override { queryResult("activity.teambattle_hero_fightResultCalc"); }
    const WarFieldEnemyInfo& getWarFieldEnemyInfo() const override { return war_.enemy; }
    const WarFieldResult& getWarFieldResult() const override { return war_.result; }
    int getWarFieldFightType() const override { return war_.fightType; }
    void setWarFieldFightType(int type) override { war_.fightType = type; }
    int getWarFieldPostion() const override { return war_.fortId; }
    // Just notes the fort; the fort requests above take their fortId as an argument and do not
    // look here.
    void setWarFieldPostion(int fortId) override { war_.fortId = fortId; }
    double getWarFieldGetPrizeTime() const override { return war_.prizeTime; }
    // A value above 0 starts the count upwards, so 1 becomes 1.5 after half a second; 0 stops it.
    void setWarFieldGetPrizeTime(double seconds) override { war_.prizeTime = seconds; }

    void requestWarFieldHeroRanking(int team) override
    {
        query("activity.teambattle_rank", { { "team", team } });
    }
    const std::vector<WarFieldRankingPlayerInfo>& getWarFieldRankingPlayerInfo() const override
    {
        return war_.ranking;
    }
    const WarFieldSelfInfo& getWarFieldSelfInfo() const override { return war_.ownRank; }

    void requestWarFieldShop(int shopId) override
    {
        query("activity.teambattle_shop_show", { { "shop_id", shopId } });
    }
    void requestWarFieldBuyShop(int autoId) override
    {
        request("activity.teambattle_shop_buy", { { "autoId", autoId } });
    }
    const std::vector<WarFieldShopInfo>& getWarFieldShopInfo() const override { return war_.goods; }
    unsigned getWarFieldShopNum() const override { return static_cast<unsigned>(war_.goods.size()); }
    // Returns a copy, so it stays good when the goods change; an index past the end gives a
    // default-made good instead of failing.
    WarFieldShopInfo onGetGoodsByIndex(unsigned short index) const override
    {
        return index < war_.goods.size() ? war_.goods[index] : WarFieldShopInfo();
    }

    void requestWarFieldEffect1() override { request("activity.teambattle_effects1"); }
    void requestWarFieldEffect2() override { request("activity.teambattle_effects2"); }
    bool getPlayEffect() const override { return war_.playsDefence; }
    void setPlayeEffect(bool play) override { war_.playsDefence = play; }
    bool getPlayHeroEffect() const override { return war_.playsHero; }
    void setPlayHeroEffect(bool play) override { war_.playsHero = play; }

private:
    void registerProtocalPair() override;
    void registerChallenges();
    void registerWarField();
    void reset() override;
    void askAnew() override;
    void update(float seconds) override;
    // Notes the moment of leaving, from which onGameResume works out the missed seconds; a second
    // pause before it would start the count anew.
    void onGamePause() override { leftAt_ = std::chrono::system_clock::now(); }
    void onGameResume() override;
    // The id is read at the moment of the call, so a fight has to be the current one before its
    // start is requested.
    void requestOfFight(const char* route) const { insist(route, { { "battleId", currentBattleId() } }); }
    // Asks for the result of the current battle; a call after another fight has begun would name
    // that one.
    void queryResult(const char* route) const { query(route, { { "battleId", currentBattleId() } }); }

    bool onSvrRecvActivityList(unsigned code, Json::Value* answer);
    bool onSvrRecvActivityCheese(unsigned code, Json::Value* answer);
    bool onSvrRecvActivityCheeseGet(unsigned code, Json::Value* answer);
    bool onSvrRecvHunderedReward(unsigned code, Json::Value* answer);
    bool onSvrRecvHunderedRewardGet(unsigned code, Json::Value* answer);
    bool onSvrDailyFirstPayInfo(unsigned code, Json::Value* answer);

    // The fighters of each type of fight; all of them start alike.
    template <FightType type> bool onSvrFighters(unsigned code, Json::Value* answer)
    {
        // The type is a template argument because a method that receives answers has just code and
        // answer as parameters; each type thus gets a function of its own that can be registered.
        return takeFighters(type, code, answer);
    }
    // Its result may be late, and that of the last fight is not shown for it.
    bool onSvrStart(unsigned code, Json::Value* answer)
    {
        // All three results go, since nothing here says which type of fight starts, and this
        // happens whatever the code is.
        challenge_.result.init();
        abyss_.result.init();
        war_.result = {};
        return takeFightStart(code, answer);
    }

    bool onSveHeroChallenge(unsigned code, Json::Value* answer);
    bool onSveChallengeBoss(unsigned code, Json::Value* answer);
    bool onSvrHeroChallengeResult(unsigned code, Json::Value* answer);
    bool onSvrAbyssUnderGround(unsigned code, Json::Value* answer);
    bool onSvrAbyssUnderGroundResult(unsigned code, Json::Value* answer);
    bool onSvrAbyssRandking(unsigned code, Json::Value* answer);
    bool onSvrAbyssMopUp(unsigned code, Json::Value* answer);

    bool onSvrWarFieldInfo(unsigned code, Json::Value* answer);
    bool onSvrChooseTeam(unsigned code, Json::Value* answer);
    bool onSvrWarFieldDefend(unsigned code, Json::Value* answer);
    bool onWarFieldFighterOpinion(unsigned code, Json::Value* answer);
    bool onSvrWarFieldResult(unsigned code, Json::Value* answer);
    bool onSvrWarFieldExploit(unsigned code, Json::Value* answer);
    bool onSvrWarFieldHeroRanking(unsigned code, Json::Value* answer);
    bool onSvrWarFieldShop(unsigned code, Json::Value* answer);
    bool onSvrWarFieldEffect1(unsigned code, Json::Value* answer);
    void readWarPlayer(const Fields& answer);
    void readForts(const Fields& answer);

    std::vector<ActivityInfo> activities_;
    // State of the cheese as last told by the server or set by a caller; strength comes with the
    // answer to taking it, the rest with the status.
    struct Cheese {
        bool isOpen = false, isTaken = false;
        std::uint32_t nextTime = 0, leftTime = 0;
        std::uint16_t strength = 0;
    };
    Cheese cheese_;
    struct HundredDays {
        std::uint8_t day = 0;
        ShownAhead<bool> isTaken; // the reward of the last day
        bool isOpen = false, hasGain = false;
        // The numbers under history in the answer; a 2 among them is a reward that can be taken.
        std::vector<unsigned> states;
    };
    HundredDays hundredDays_;
    DailyFirstPayInfo firstPay_;
    std::vector<DailyFirstPayPrize> firstPayPrizes_;

    struct Challenge {
        HeroChallengeInfo hero;
        ChallengeBossInfo boss;
        float coolDown = 0;
        FightResultPrize result;
    };
    Challenge challenge_;
    // Emptied as a whole by reset, while onSvrStart empties just the result and keeps the state,
    // the buffs and the ranking.
    struct Abyss {
        AbyssUnderInfo state;
        std::vector<int> buffIds;
        std::vector<AbyssBuffInfo> offeredBuffs;
        FightResultPrize result;
        std::vector<abyssRankingPlayerInfo> ranking;
        AbyssRankPersonInfo ownRank;
    };
    Abyss abyss_;
    struct Sweep {
        std::vector<AbyssCleanResult> floors;
        std::vector<unsigned> prizeCounts;
        unsigned lastFloor = 0;
    };
    Sweep sweep_;

    struct War {
        EnterWarFieldInfo state;
        EnterWarFieldPlayerInfo player;
        std::vector<WarFieldTowersInfo> forts;
        WarFieldEnemyInfo enemy;
        WarFieldResult result;
        int fightType = 0, fortId = 0;
        std::uint8_t askedTeam = 0;
        double prizeTime = 0;
        std::vector<WarFieldRankingPlayerInfo> ranking;
        WarFieldSelfInfo ownRank;
        std::vector<WarFieldShopInfo> goods;
        // Sending the effect requests does not touch these flags; callers can set them through
        // setPlayeEffect and setPlayHeroEffect.
        bool playsDefence = false, playsHero = false;
    };
    War war_;
    // Empty while the game is in front, which lets onGameResume tell a real return from a resume
    // without a pause.
    std::optional<std::chrono::system_clock::time_point> leftAt_; // for the background
};

} // namespace DB
