/*
 * Covers a boss fight from signing up and joining to the damage rank and the awards. Requests
 * return void, and what is known is read through const getters that give values or const
 * references, so callers change state only through the setters and requests.
 */
#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/DragonCityRecords.h"

#include <map>

namespace DB {

// The guild's fight against a boss.
class IDragonCityHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "dragon";

    virtual void requestDragonCityIndex() = 0;
    virtual const DragonCityIndexData& getDragonCityIndexData() const = 0;
    virtual void requestDragonCitySignUp() = 0;
    virtual void setDragonCitySignUpDate(unsigned char signedUp) = 0;
    virtual bool getDragonCitySignUpState() const = 0;
    virtual void setDragonCitySignUpState(bool signedUp) = 0;

    virtual void requestDragonCityJoinFight() = 0;
    virtual void requestDragonCityFightWaitingMembers() = 0;
    virtual unsigned getFightWaitMembers() const = 0;
    // A map holds each key once and runs through its keys in ascending order, whatever order they
    // were put in. The reference is not const, so the caller needs a named map and cannot count on
    // finding it unchanged.
    virtual void requestDragonCityFightEmBattle(std::map<unsigned char, unsigned>& order) = 0;
    // Until when the player has to wait after a fight, in server time.
    virtual int startJoinFightCountDown() = 0;
    virtual int getJoinFightLeftDown() const = 0;
    virtual const DragonCityBossData& getDragonCityBossData() const = 0;
    virtual unsigned getCurrentBossHp() const = 0;
    virtual const std::vector<std::string>& getFightReportVector() const = 0;
    virtual bool getDragonCityFightOverSign() const = 0;
    virtual void setDragonCityFightOverSign(bool over) = 0;

    virtual void requestDragonCityDPSRank() = 0;
    virtual const std::vector<DragonCityDPSRankData>& getDragonCityDPSRankData() const = 0;
    virtual void requestDragonCityDPSAward() = 0;
    virtual void requestDragonCityNormalAward() = 0;
    virtual void requestDragonCityFightAward() = 0;
};

} // namespace DB
