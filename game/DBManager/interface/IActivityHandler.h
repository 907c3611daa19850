/*
 * Gives the screens one abstract access to several separate timed events, each with its own block
 * of calls. The request methods return nothing, so what they bring has to be read afterwards
 * through the getters of the same block. Many getters hand out references instead of copies, so a
 * later change in the handler can show through a reference that a screen still holds. Countdowns,
 * flags and a few selections also have setters, which makes them state shared with the code
 * outside.
 */
#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/ActivityRecords.h"
#include "game/DBManager/interface/WarFieldRecords.h"
#include "names/Tables.h"

namespace DB {

// The timed events: the activity hall, free stamina, login and payment rewards, the hero challenge, the abyss
// palace and the war of the two camps.
class IActivityHandler : public IDBHandler {
public:
    // Static, so the name can be read from the type alone, without a handler object.
    static constexpr const char* handlerName = "activity";

    virtual void requestActivityList() = 0;
    virtual unsigned short getAllActivityCount() const = 0;
    virtual const std::vector<ActivityInfo>& getActivityVec() const = 0;
    // The index is narrowed to an unsigned short, so 65536 would arrive as 0. Stay below
    // getAllActivityCount.
    virtual const ActivityInfo* getActivityInfo(unsigned short index) const = 0;
    // Takes the activity's id, while getActivityInfo takes a position in the list. Both are
    // unsigned numbers, so the compiler does not catch a mix-up.
    virtual ActivityInterfaceDataBase getActivityInterfaceData(unsigned activityId) const = 0;

    // Free stamina.
    virtual void requestActivityCheese() = 0;
    virtual void requestActivityCheeseGet() = 0;
    virtual bool getIsOpen() const = 0;
    virtual void setIsOpen(bool open) = 0;
    virtual bool getIsGet() const = 0;
    virtual void setIsGet(bool taken) = 0;
    virtual unsigned getFreedomTime() const = 0;
    virtual void setFreedomTime(unsigned time) = 0;
    virtual unsigned getLeftTime() const = 0;
    // The value is unsigned, so whoever counts it down must stop at 0: taking 1 from 0 would store
    // 4294967295.
    virtual void setLeftTime(unsigned seconds) = 0;
    virtual unsigned short getAddStrength() const = 0;
    virtual void setAddStrength(unsigned short strength) = 0;

    // Rewards for the first hundred days.
    virtual void requestHunderedReward() = 0;
    virtual void requestHunderedRewardGet(int day, int getType) = 0;
    virtual bool isOpenHunderedPrize() const = 0;
    virtual unsigned char getDiffDay() const = 0;
    virtual bool onBoolGetFlag() const = 0;
    virtual void setBoolGetFlag(bool taken) = 0;
    // With the states 0, 2, 2 the second and third entries can be taken and the first cannot.
    virtual const std::vector<unsigned>& getGiftList() const = 0; // a state for each day; 2 can be taken
    virtual bool getHunderedRewardIsHaveGain() = 0;

    // The reward for the first payment of a day.
    virtual void requestDailyFirstPayInfo() = 0;
    virtual void requestDailyFirstPayGift() = 0;
    virtual const DailyFirstPayInfo& getDailyFirstPayInfo() const = 0;
    virtual const std::vector<DailyFirstPayPrize>& getDailyFirstPayPrizeInfo() const = 0;

    // The hero challenge and its bosses.
    virtual void requestHeroChallenge() = 0;
    virtual const HeroChallengeInfo& getHeroChallenge() const = 0;
    virtual void requestChallengeBoss(int bossIndex) = 0;
    virtual const ChallengeBossInfo& getChallengeBoss() const = 0;
    virtual float getHeroChallengeTime() const = 0; // cool-down, in seconds
    // Unlike the unsigned stamina time, this float can drop below zero, so test for "not above 0"
    // and not for exactly 0.
    virtual void setHeroChallengeTime(float seconds) = 0;
    virtual void requestHeroChallengeFight(int bossIndex) = 0;
    virtual void requestHeroChallengeStar() = 0;
    // Neither this call nor requestHeroChallengeStar names a boss; only requestHeroChallengeFight
    // does, so it has to come first.
    virtual void requestHeroChallengeResult() = 0;
    // A non-const reference: whoever edits the prize through it edits the handler's record. Copy
    // it to keep it beyond the next fight.
    virtual FightResultPrize& getChallengeResult() = 0;

    // The abyss palace.
    virtual void requestAbyssUnderGround() = 0;
    virtual const AbyssUnderInfo& getAbyssUnder() const = 0;
    virtual const std::vector<int>& getAbyssBuffType() const = 0;
    virtual const std::vector<AbyssBuffInfo>& getAbyssBuffInfo() const = 0;
    virtual void requestAbyssBuff(unsigned char buffIndex) = 0;
    virtual void requestAbyssRelive() = 0;
    virtual void requestAbyssUnderGroundDiff(int difficulty) = 0;
    // Takes no difficulty; that is passed separately, through requestAbyssUnderGroundDiff.
    virtual void requestAbyssUnderGroundFight() = 0;
    virtual void requestAbyssUnderGroundResult() = 0;
    virtual FightResultPrize& getAbyssUnderResult() = 0;
    virtual void requestAbyssRanking(int operation) = 0; // 1 asks, 2 takes the prize
    virtual const std::vector<abyssRankingPlayerInfo>& getAbyssRankingPlayerInfo() const = 0;
    virtual const AbyssRankPersonInfo& getAbyssRankPersonInf() const = 0;
    virtual void requestAbyssMopUp(int floor) = 0;
    // Do not keep this pointer across clearVecAbyssResult or another mop-up, since nothing here
    // promises that the entry outlives them.
    virtual const AbyssCleanResult* onGetAbyssResultByIndex(unsigned short index) const = 0;
    virtual const std::vector<unsigned>& getAbyssPrizeCountNum() const = 0;
    virtual unsigned getAbyssCleanFloorNum() const = 0;
    virtual void clearVecAbyssResult() = 0;

    // The war of the two camps: the map and its forts.
    virtual void requestWarFieldInfo() = 0;
    virtual const EnterWarFieldInfo& getEnterWarFieldInfo() const = 0;
    virtual const EnterWarFieldPlayerInfo& getEnterWarFieldPlayerInfo() const = 0;
    // The forts can be changed in place through this reference, and other readers of the list then
    // see the change.
    virtual std::vector<WarFieldTowersInfo>& getWarFieldTowersInfo() = 0;
    virtual void requestChooseTeam(unsigned char team) = 0;
    virtual void requestWarFieldDefend(int fortId) = 0;
    virtual void requestWarFieldFighterExploit() = 0;
    virtual void requestWarFieldKickout() = 0;

    // Its fights: the check, the fighters, the start, the result.
    virtual void requestWarFieldFighterOpinion(int fortId) = 0;
    virtual void requestWarFieldFight(int fortId) = 0;
    virtual void requestWarFieldStar() = 0;
    virtual void requestWarFieldResult() = 0;
    virtual void requestWarFieldHeroFight() = 0;
    // The hero fight has its own start and result calls, and none of its three requests takes a
    // fort, unlike requestWarFieldFight. Do not mix calls of the two sequences.
    virtual void requestWarFieldHeroStar() = 0;
    virtual void requestWarFieldHeorResult() = 0;
    virtual const WarFieldEnemyInfo& getWarFieldEnemyInfo() const = 0;
    virtual const WarFieldResult& getWarFieldResult() const = 0;
    virtual int getWarFieldFightType() const = 0; // 1 against the boss
    virtual void setWarFieldFightType(int type) = 0;
    virtual int getWarFieldPostion() const = 0;
    virtual void setWarFieldPostion(int fortId) = 0;
    virtual double getWarFieldGetPrizeTime() const = 0; // counts up while positive
    // Writing 0 leaves the clock at rest; a value above 0, such as 5, lets it run on from there.
    virtual void setWarFieldGetPrizeTime(double seconds) = 0;

    virtual void requestWarFieldHeroRanking(int team) = 0;
    virtual const std::vector<WarFieldRankingPlayerInfo>& getWarFieldRankingPlayerInfo() const = 0;
    virtual const WarFieldSelfInfo& getWarFieldSelfInfo() const = 0;

    virtual void requestWarFieldShop(int shopId) = 0;
    // Takes the id of one offer, whereas requestWarFieldShop takes the id of a shop. Both are
    // plain ints and easily swapped.
    virtual void requestWarFieldBuyShop(int autoId) = 0;
    virtual const std::vector<WarFieldShopInfo>& getWarFieldShopInfo() const = 0;
    virtual unsigned getWarFieldShopNum() const = 0;
    // Returns a copy and not a pointer, so there is no null to test: compare the index with
    // getWarFieldShopNum to tell a real offer from the empty one.
    virtual WarFieldShopInfo onGetGoodsByIndex(unsigned short index) const = 0; // empty past the end

    // Effects that the map page plays once.
    virtual void requestWarFieldEffect1() = 0;
    virtual void requestWarFieldEffect2() = 0;
    virtual bool getPlayEffect() const = 0;
    // The page has to write false once the effect has been played, because reading the flag
    // through the const getter does not promise to reset it.
    virtual void setPlayeEffect(bool play) = 0;
    virtual bool getPlayHeroEffect() const = 0;
    virtual void setPlayHeroEffect(bool play) = 0;
};

} // namespace DB
