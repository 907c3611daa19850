#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/FriendRecords.h"

namespace DB {

// Friends, those who want to be, players found by a search, and gifts of stamina. Look-ups answer null for
// who is not there.
class IFriendHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "user";

    virtual void requestFriendsList() = 0;
    virtual unsigned getFriendsListCount() const = 0;
    virtual const MinUserInfo* getFriendsInfoByIndex(unsigned index) const = 0;
    virtual MinUserInfo* getMinUserInfo(unsigned userId) = 0;
    virtual bool isMyFriend(unsigned userId) const = 0;
    // What comes of it is told with his name, whatever page is open by then.
    virtual void requestRemoveFriend(unsigned userId, const std::string& name) = 0;
    virtual unsigned short getFriendsCount() const = 0;
    virtual unsigned short getFriendsAmountLimit() const = 0;
    virtual void setFriendsAmountLimit(unsigned short limit) = 0;
    virtual unsigned getMyFansCount() const = 0;
    virtual unsigned getCurViewUserGuid() const = 0;
    virtual void setCurViewUserGuid(unsigned userId) = 0;
    virtual std::string getProvince(unsigned char province) const = 0;
    virtual std::string getCity(unsigned char city) const = 0;

    // Requests of others.
    virtual void requestAddFriendsRequestList() = 0;
    virtual unsigned getAppFriendsListCount() const = 0;
    virtual const MinUserInfo* getAppUserByIndex(unsigned index) const = 0;
    virtual void requestAddFriend(unsigned userId, const std::string& name) = 0;
    virtual void requestRejectAddFriend(unsigned userId) = 0;
    virtual void requestRejectAllAddFriend() = 0;
    virtual unsigned short getAddFriendReqCount() const = 0;
    virtual unsigned short getNewAddFriendRequestCount() const = 0; // since the last look
    virtual void viewAddFriendReq() = 0;

    // Search by id or by nickname.
    virtual void requestQueryUser(const std::string& user) = 0;
    virtual unsigned getQueryResultCount() const = 0;
    virtual const MinUserInfo* getQueryResultByIndex(unsigned index) const = 0;
    virtual void clearQueryResult() = 0;

    // Stamina.
    virtual void requestGetStrength(unsigned userId) = 0;
    virtual void requestAkeyGetStrength() = 0;
    virtual void requestDemandStrength(unsigned userId) = 0;
    virtual void requestPresentStrength(unsigned userId) = 0;
    virtual unsigned short getGetStrengthCount() const = 0; // taken today
    virtual unsigned short getPresenttimes() const = 0; // given today
};

} // namespace DB
