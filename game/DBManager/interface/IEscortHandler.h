/*
 * Declares two flows that share one handler: an escort, with a friend, a destination, a fighter, a
 * start and a result, and an interception, with a target, a fighter, a start and a result.
 * Requests return void, and lists are read by a count and an index.
 */
#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/EscortRecords.h"

namespace DB {

using EscortTalkType = int;

// Escort runs, and the interception of others'.
class IEscortHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "escort";

    virtual unsigned short GetEscortLeftNum() const = 0;

    // The friend, the destination and the fight.
    virtual void requestEscortFriendList() = 0;
    // The count fits one byte, so it ends at 255. A loop with an unsigned char index must test for
    // less than the count: at 255 it stops, while "less or equal" would wrap from 255 to 0 and
    // never end.
    virtual unsigned char GetEscortFriendCount() const = 0;
    virtual const EscortFriend* GetEscortFriendByIndex(unsigned char index) const = 0;
    virtual bool SetEscortUser(unsigned userId, const std::string& name) = 0;
    virtual const EscortSelectData& GetEscortSelectData() const = 0;
    virtual unsigned char GetEscortDestCount() = 0;
    virtual const EscortDest* GetEscortDestByIndex(unsigned char index) = 0;
    virtual const EscortDest* GetEscortDestById(unsigned char id) = 0;
    // Takes an id, not an index; both are unsigned char, so the compiler does not catch a mix-up.
    // Since 0 means that none is chosen, a destination with id 0 could not be told from no choice.
    virtual void SetEscortDestPlace(unsigned char id) = 0;
    virtual unsigned char GetEscortDestPlace() const = 0; // 0 before one is chosen
    virtual void requestEscortRefreshDestination(unsigned char operation) = 0;
    virtual void requestGetEscortFighter() = 0;
    virtual void requestStartEscort() = 0;
    virtual void requestEscortCalcResult() = 0;
    virtual EscortResultPrize& GetEscortCalcuResult() = 0;

    // Interception.
    virtual void requestInterceptTargetList() = 0;
    virtual unsigned char GetInterceptTargetCount() const = 0;
    virtual const InterceptTarget* GetInterceptTargeByIndex(unsigned char index) const = 0;
    virtual bool SetCurSelectInterceptTargeIndex(unsigned char index) = 0;
    virtual const InterceptTarget* GetCurSelectInterceptTarget() const = 0;
    virtual void onClearEscortInterceptList() = 0;
    virtual void requestGetInterceptFighter() = 0;
    virtual void requestStartIntercept() = 0;
    virtual void requestInterceptCalcuResult() = 0;
    virtual InterceptResultPrize& GetInterceptCalcuResult() = 0;
    virtual std::vector<InterceptRemind>& getInterceptRemindMsg() = 0;
    virtual bool onGetEscortInterceptFlag() const = 0;
    virtual void onSetEscortInterceptFlag(bool intercepting) = 0;
    virtual EscortTalkType onGetEscortTalkType() const = 0;
    virtual void onSetEscortTalkType(EscortTalkType type) = 0;

    virtual void requestEscortRankList() = 0;
    virtual void requestGetRankAward() = 0;
    virtual unsigned char GetEscortRankCount() const = 0;
    virtual const EscortRank* GetEscortRankByIndex(unsigned char index) const = 0;

    // The file and the index come back through the reference parameters, apart from the bool, so
    // the caller should give both a value first and test the answer.
    virtual bool GetUserSexSprite(unsigned char sex, std::string& file, int& index) = 0;
};

} // namespace DB
