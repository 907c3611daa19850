#pragma once

#include "game/DBManager/common/CardInfo/CardInfo.h"
#include "game/DBManager/common/IDBHandler.h"

namespace DB {

// The card that a friend lends for a fight.
class IFightFriendCardHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "fightFriend";

    virtual bool initFightFriendCard(unsigned cardId, unsigned baseId) = 0;
    virtual void setFriendCardGuid(unsigned cardId) = 0;
    virtual unsigned getFriendCardGuid() const = 0;
    virtual unsigned getFriendUserId() const = 0;
    virtual CardInfo* getFriendCardInfo() = 0; // null without one
    virtual bool haveFriendCard() = 0;
    virtual void clearFriendFightCardInfo() = 0;
};

} // namespace DB
