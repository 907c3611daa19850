#pragma once

#include "game/DBManager/common/ShownAhead.h"
#include "game/DBManager/dbHandlers/FightRoad.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/base/EntryAt.h"

#include <chrono>
#include <optional>

namespace DB {

// The gifts and the activity hall lie in ActivityHandler.cpp, the hero challenge and the abyss palace in
// Challenges.cpp, the war of the two camps in WarField.cpp.
class ActivityHandler : public IActivityHandler {
public:
    bool requestActivityList() override { return request("activity.interface"); }
    unsigned short getAllActivityCount() const override
    {
        return static_cast<unsigned short>(activities_.size());
    }
    const std::vector<ActivityInfo>& getActivityVec() const override { return activities_; }
    const ActivityInfo* getActivityInfo(unsigned short index) const override
    {
        return Base::entryAt(activities_, index);
    }
    ActivityInterfaceDataBase getActivityInterfaceData(unsigned activityId) const override
    {
        return ActivityInterfaceDataBase::find(activityId);
    }

    bool requestActivityCheese() override { return request("activity.cheeseStatus"); }
    bool requestActivityCheeseGet() override { return request("activity.getCheese"); }
    bool getIsOpen() const override { return cheese_.isOpen; }
    void setIsOpen(bool open) override { cheese_.isOpen = open; }
    bool getIsGet() const override { return cheese_.isTaken; }
    void setIsGet(bool taken) override { cheese_.isTaken = taken; }
    unsigned getFreedomTime() const override { return cheese_.nextTime; }
    void setFreedomTime(unsigned time) override { cheese_.nextTime = time; }
    unsigned getLeftTime() const override { return cheese_.leftTime; }
    void setLeftTime(unsigned seconds) override { cheese_.leftTime = seconds; }
    unsigned short getAddStrength() const override { return cheese_.strength; }
    void setAddStrength(unsigned short strength) override { cheese_.strength = strength; }

    bool requestHunderedReward() override { return request("user.dayLoginRewardShow"); }
    bool requestHunderedRewardGet(int day, int getType) override
    {
        return request("user.dayLoginRewardGet", { { "day", day }, { "getType", getType } });
    }
    bool isOpenHunderedPrize() const override { return hundredDays_.isOpen; }
    unsigned char getDiffDay() const override { return hundredDays_.day; }
    bool onBoolGetFlag() const override { return hundredDays_.isTaken; }
    void setBoolGetFlag(bool taken) override { hundredDays_.isTaken.show(taken); }
    const std::vector<unsigned>& getGiftList() const override { return hundredDays_.states; }
    bool getHunderedRewardIsHaveGain() override;

    bool requestDailyFirstPayInfo() override { return request("user.dayFirstPayActivityShow"); }
    bool requestDailyFirstPayGift() override { return request("user.dayFirstPayActivityGet"); }
    const DailyFirstPayInfo& getDailyFirstPayInfo() const override { return firstPay_; }
    const std::vector<DailyFirstPayPrize>& getDailyFirstPayPrizeInfo() const override
    {
        return firstPayPrizes_;
    }

    bool requestHeroChallenge() override { return request("activity.challengeEnter"); }
    const HeroChallengeInfo& getHeroChallenge() const override { return challenge_.hero; }
    bool requestChallengeBoss(int bossIndex) override
    {
        return request("activity.challengeBossView", { { "bossIndex", bossIndex } });
    }
    const ChallengeBossInfo& getChallengeBoss() const override { return challenge_.boss; }
    float getHeroChallengeTime() const override { return challenge_.coolDown; }
    void setHeroChallengeTime(float seconds) override { challenge_.coolDown = seconds; }
    bool requestHeroChallengeFight(int bossIndex) override
    {
        return request("activity.activityChallengeGetFighter", { { "bossIndex", bossIndex } });
    }
    bool requestHeroChallengeStar() override { return request("activity.activityChallengeFightStart"); }
    bool requestHeroChallengeResult() override
    {
        return requestOfFight("activity.activityChallengeFightResultCalc");
    }
    FightResultPrize& getChallengeResult() override { return challenge_.result; }

    bool requestAbyssUnderGround() override { return request("palace.check"); }
    const AbyssUnderInfo& getAbyssUnder() const override { return abyss_.state; }
    const std::vector<int>& getAbyssBuffType() const override { return abyss_.buffIds; }
    const std::vector<AbyssBuffInfo>& getAbyssBuffInfo() const override { return abyss_.offeredBuffs; }
    bool requestAbyssBuff(unsigned char buffIndex) override
    {
        return request("palace.getbuff", { { "buffIndex", static_cast<int>(buffIndex) } });
    }
    bool requestAbyssRelive() override { return request("palace.relive"); }
    bool requestAbyssUnderGroundDiff(int difficulty) override
    {
        return request("palace.getFighter", { { "diff", difficulty } });
    }
    bool requestAbyssUnderGroundFight() override { return requestOfFight("palace.start"); }
    bool requestAbyssUnderGroundResult() override { return requestOfFight("palace.calc"); }
    FightResultPrize& getAbyssUnderResult() override { return abyss_.result; }
    bool requestAbyssRanking(int operation) override
    {
        return request("palace.rank", { { "oper", operation } });
    }
    const std::vector<abyssRankingPlayerInfo>& getAbyssRankingPlayerInfo() const override
    {
        return abyss_.ranking;
    }
    const AbyssRankPersonInfo& getAbyssRankPersonInf() const override { return abyss_.ownRank; }
    bool requestAbyssMopUp(int floor) override { return request("palace.clean", { { "floor", floor } }); }
    const AbyssCleanResult* onGetAbyssResultByIndex(unsigned short index) const override
    {
        return Base::entryAt(sweep_.floors, index);
    }
    const std::vector<unsigned>& getAbyssPrizeCountNum() const override { return sweep_.prizeCounts; }
    unsigned getAbyssCleanFloorNum() const override { return sweep_.lastFloor; }
    void clearVecAbyssResult() override { sweep_.floors.clear(); }

    bool requestWarFieldInfo() override { return request("activity.teambattle_enter"); }
    const EnterWarFieldInfo& getEnterWarFieldInfo() const override { return war_.state; }
    const EnterWarFieldPlayerInfo& getEnterWarFieldPlayerInfo() const override { return war_.player; }
    std::vector<WarFieldTowersInfo>& getWarFieldTowersInfo() override { return war_.forts; }
    bool requestChooseTeam(unsigned char team) override
    {
        return request("activity.teambattle_choose", { { "team", static_cast<int>(team) } });
    }
    bool requestWarFieldDefend(int fortId) override
    {
        return request("activity.teambattle_defence", { { "fort_id", fortId } });
    }
    bool requestWarFieldFighterExploit() override { return request("activity.teambattle_sync_exploit"); }
    bool requestWarFieldKickout() override { return request("activity.teambattle_kickout"); }

    bool requestWarFieldFighterOpinion(int fortId) override
    {
        return request("activity.teambattle_getFighter_check", { { "fort_id", fortId } });
    }
    bool requestWarFieldFight(int fortId) override
    {
        return request("activity.teambattle_getFighter", { { "fort_id", fortId } });
    }
    bool requestWarFieldStar() override { return requestOfFight("activity.teambattle_fightStart"); }
    bool requestWarFieldResult() override { return requestOfFight("activity.teambattle_fightResultCalc"); }
    bool requestWarFieldHeroFight() override { return request("activity.teambattle_hero_getFighter"); }
    bool requestWarFieldHeroStar() override { return request("activity.teambattle_hero_fightStart"); }
    bool requestWarFieldHeorResult() override
    {
        return requestOfFight("activity.teambattle_hero_fightResultCalc");
    }
    const WarFieldEnemyInfo& getWarFieldEnemyInfo() const override { return war_.enemy; }
    const WarFieldResult& getWarFieldResult() const override { return war_.result; }
    int getWarFieldFightType() const override { return war_.fightType; }
    void setWarFieldFightType(int type) override { war_.fightType = type; }
    int getWarFieldPostion() const override { return war_.fortId; }
    void setWarFieldPostion(int fortId) override { war_.fortId = fortId; }
    double getWarFieldGetPrizeTime() const override { return war_.prizeTime; }
    void setWarFieldGetPrizeTime(double seconds) override { war_.prizeTime = seconds; }

    bool requestWarFieldHeroRanking(int team) override
    {
        return request("activity.teambattle_rank", { { "team", team } });
    }
    const std::vector<WarFieldRankingPlayerInfo>& getWarFieldRankingPlayerInfo() const override
    {
        return war_.ranking;
    }
    const WarFieldSelfInfo& getWarFieldSelfInfo() const override { return war_.ownRank; }

    bool requestWarFieldShop(int shopId) override
    {
        return request("activity.teambattle_shop_show", { { "shop_id", shopId } });
    }
    bool requestWarFieldBuyShop(int autoId) override
    {
        return request("activity.teambattle_shop_buy", { { "autoId", autoId } });
    }
    const std::vector<WarFieldShopInfo>& getWarFieldShopInfo() const override { return war_.goods; }
    unsigned getWarFieldShopNum() const override { return static_cast<unsigned>(war_.goods.size()); }
    WarFieldShopInfo onGetGoodsByIndex(unsigned short index) const override
    {
        return index < war_.goods.size() ? war_.goods[index] : WarFieldShopInfo();
    }

    bool requestWarFieldEffect1() override { return request("activity.teambattle_effects1"); }
    bool requestWarFieldEffect2() override { return request("activity.teambattle_effects2"); }
    bool getPlayEffect() const override { return war_.playsDefence; }
    void setPlayeEffect(bool play) override { war_.playsDefence = play; }
    bool getPlayHeroEffect() const override { return war_.playsHero; }
    void setPlayHeroEffect(bool play) override { war_.playsHero = play; }

private:
    void registerProtocalPair() override;
    void registerChallenges();
    void registerWarField();
    void reset() override;
    void update(float seconds) override;
    void onGamePause() override { leftAt_ = std::chrono::system_clock::now(); }
    void onGameResume() override;
    bool requestOfFight(const char* route) const
    {
        return request(route, { { "battleId", currentBattleId() } });
    }

    bool onSvrRecvActivityList(unsigned code, Json::Value* answer);
    bool onSvrRecvActivityCheese(unsigned code, Json::Value* answer);
    bool onSvrRecvActivityCheeseGet(unsigned code, Json::Value* answer);
    bool onSvrRecvHunderedReward(unsigned code, Json::Value* answer);
    bool onSvrRecvHunderedRewardGet(unsigned code, Json::Value* answer);
    bool onSvrDailyFirstPayInfo(unsigned code, Json::Value* answer);

    // The fighters of each type of fight; all of them start alike.
    template <FightType type> bool onSvrFighters(unsigned code, Json::Value* answer)
    {
        return takeFighters(type, code, answer);
    }
    bool onSvrStart(unsigned code, Json::Value* answer) { return takeFightStart(code, answer); }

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
        double prizeTime = 0;
        std::vector<WarFieldRankingPlayerInfo> ranking;
        WarFieldSelfInfo ownRank;
        std::vector<WarFieldShopInfo> goods;
        bool playsDefence = false, playsHero = false;
    };
    War war_;
    std::optional<std::chrono::system_clock::time_point> leftAt_; // for the background
};

} // namespace DB
