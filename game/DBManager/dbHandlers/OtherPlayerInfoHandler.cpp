/*
 * Fetches the records of other players on demand and caches them by user id. Viewing a player
 * answers at once from the cache or else asks the server, whose answer fills the cache and is
 * announced only if that player is still the one being viewed.
 */
#include "game/DBManager/dbHandlers/OtherPlayerInfoHandler.h"

#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/interface/PlayerMessages.h"

namespace DB {

static constexpr std::size_t keptPlayers = 100;

void OtherPlayerInfoHandler::registerProtocalPair()
{
    on("otherPlayer.playerInfo", &OtherPlayerInfoHandler::onSvrPlayerInfo);
}

void OtherPlayerInfoHandler::reset()
{
    players_.clear();
    viewed_ = 0;
}

void OtherPlayerInfoHandler::viewPlayerInfo(unsigned userId)
{
    viewed_ = userId;
    if (getPlayerInfo(userId))
        notify(OtherPlayerArrived);
    else
        requestPlayerInfo(userId);
}

void OtherPlayerInfoHandler::requestPlayerInfo(unsigned userId) const
{
    query("otherPlayer.playerInfo", { { "userId", userId } });
}

OtherPlayerInfo* OtherPlayerInfoHandler::getPlayerInfo(unsigned userId)
{
    const auto found = players_.find(userId);
    return found != players_.end() ? &found->second : nullptr;
}

bool OtherPlayerInfoHandler::onSvrPlayerInfo(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const auto userId = Fields(answer).object("userInfo").get<unsigned>("userId");
    if (userId != 0) {
        // At 100 players a new one pushes out the lowest user id, which is the first key of the
        // map and not the oldest entry. A known player is updated in place and pushes out nobody.
        if (!players_.contains(userId) && players_.size() >= keptPlayers)
            players_.erase(players_.begin());
        players_[userId].updateByJsonValue(*answer);
    }
    if (userId == viewed_) // of two who were looked at in a row, the second one
        notify(OtherPlayerArrived);
    return true;
}

REGISTER_HANDLER(16, OtherPlayerInfoHandler)

} // namespace DB
