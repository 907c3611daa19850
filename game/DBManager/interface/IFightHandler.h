#pragma once

#include "game/DBManager/common/Battle/BattleDataBase.h"
#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/FightRecords.h"
#include "game/DBManager/interface/PrizeRecords.h"

namespace DB {

// The fight that is being prepared or played, of any type: both line-ups, the records of the wave, and the
// result. The features whose fights these are hand their answers over with the fight type.
class IFightHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "fight";

    virtual int getFightType() const = 0;
    virtual void setFightType(int type) = 0;
    virtual void initFightData() = 0;
    virtual bool isInFightState() const = 0;
    virtual void setInFightState(bool fighting) = 0;
    virtual const std::string& getBattleId() const = 0;
    virtual void clearBattleId() = 0;

    // The road of a fight.
    virtual void requestFighterInfo(unsigned char buy) = 0;
    virtual bool onSvrGetFighters(unsigned code, Json::Value* data) = 0;
    virtual void requestChangeFightOrder(FightOrder& order) = 0;
    virtual void requestStartFight(bool) = 0;
    virtual bool onSvrFightStart(unsigned code, Json::Value* data) = 0;
    virtual void requestReliveCard(unsigned cardId) = 0;
    virtual void requestReliveAllCard() = 0;
    virtual void requestJumpOverFight() = 0;
    virtual void requestFightResultCalc() = 0;
    virtual bool isResultAwaited() const = 0; // also while it waits for the line

    // The records of the wave, in order. Null behind the last.
    virtual bool isBattleDataReady() const = 0;
    virtual void setBattleDataIsReady(bool ready) = 0;
    virtual BattleDataBase* getFirstBattle() = 0;
    virtual BattleDataBase* getNextBattle() = 0;
    virtual bool popBattleData(BattleDataBase* first) = 0;
    virtual void clearBattleDataList() = 0;
    virtual void getBattleWaveInfo(unsigned char* wave, unsigned char* waves) const = 0;
    virtual bool isFightFinished() const = 0;

    // The own line-up by fight position; 255 is no position.
    virtual CardInfo* getMyFightCardInfoByFightPos(unsigned char position) = 0;
    virtual unsigned char getMyCardFightPos(unsigned cardId) const = 0;
    virtual void setMyCardFightPos(unsigned char position, unsigned cardId) = 0;
    virtual const std::map<std::uint8_t, MyFightCardInfo>& getMyCardFightOrder() const = 0;
    virtual void saveMyCardFightOrder(const FightOrder& order) = 0;
    virtual void clearMyCardFightOrder() = 0;
    virtual unsigned char getMyCardEmptyFightPos() const = 0;
    virtual unsigned char getFriendFightCardPos() const = 0;
    virtual unsigned char checkFriendFightCardPos() = 0; // puts the friend's card on a free position
    virtual void clearFightFriendCard() = 0;

    // The enemies of the wave.
    virtual EnemyFightCardInfo* getEnemyCardInfoByFightPos(unsigned char position) = 0;
    virtual void clearEnemyCardInfo() = 0;
    virtual bool isCurWaveHaveBoss() const = 0;
    virtual bool isBossBattle() = 0;

    // The result.
    virtual bool getBattleResult() const = 0; // won
    virtual bool getBattleResultSprite(std::string& file, int& index) = 0;
    virtual FightResultPrize& getFightResultPrize() = 0;
    virtual std::vector<stItemInfo>& getStItemInfo() = 0;

    // What outlives the fight screen.
    virtual void getFightSpeedInfo(unsigned char* speed, unsigned char* savedSpeed) const = 0;
    virtual void setFightSpeed(unsigned char speed) = 0;
    virtual bool getFightIsGo() const = 0; // waves follow each other by themselves
    virtual void setFightIsGo(bool isGo) = 0;
    virtual bool getIsLetGo() const = 0;
    virtual void setIsLetGo(bool letGo) = 0;
    virtual bool getIsJump() const = 0; // the fight is being skipped
    virtual void setIsJump(bool jump) = 0;
    virtual bool getIsCanTouch() const = 0; // a dead card can be relived by a tap
    virtual void setIsCanTouch(bool canTouch) = 0;

    virtual Json::Value generateBattleData() = 0;
};

} // namespace DB
