/*
 * Holds the one card that a friend lends for a fight. initFightFriendCard replaces it, and the
 * getters give it out until it is cleared or the handler is reset.
 */
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/interface/IFightFriendCardHandler.h"
#include "names/tables/CardBaseDataBase.h"

namespace DB {

class FightFriendCardHandler : public IFightFriendCardHandler {
public:
    bool initFightFriendCard(unsigned cardId, unsigned baseId) override
    {
        // Cleared first, so a base id that is refused leaves no trace of the former card.
        clearFriendFightCardInfo();
        if (!card_.setBaseId(baseId))
            return false;
        card_.autoId = cardId;
        return true;
    }
    void setFriendCardGuid(unsigned cardId) override { card_.autoId = cardId; }
    unsigned getFriendCardGuid() const override { return card_.autoId; }
    unsigned getFriendUserId() const override { return 0; }
    CardInfo* getFriendCardInfo() override { return haveFriendCard() ? &card_ : nullptr; }
    // A card counts only with both an id and table data; getFriendCardInfo returns null otherwise.
    bool haveFriendCard() override { return card_.autoId != 0 && card_.getResData(); }
    void clearFriendFightCardInfo() override { card_ = CardInfo(); }

private:
    void reset() override { clearFriendFightCardInfo(); }

    CardInfo card_;
};

REGISTER_HANDLER(20, FightFriendCardHandler)

} // namespace DB
