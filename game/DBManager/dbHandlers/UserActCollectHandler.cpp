/*
 * Tells the server about a button press if the table has a row for that scene and control and the
 * player's level is within the row's limit.
 */
#include "game/DBManager/dbHandlers/UserActCollectHandler.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/NetManager/Network.h"
#include "names/tables/UserActCollectDataBase.h"

namespace DB {

void UserActCollectHandler::onButtonUsed(int scene, unsigned short controlId, int controlIndex)
{
    static constexpr int uncountedScene = 3;
    const auto row = UserActCollectDataBase::find(static_cast<unsigned>(scene), controlId);
    auto* player = handler<IPlayerInfoHandler>();
    // The limit itself still counts: with a maxLevel of 10, level 10 is sent and 11 is not. The
    // row is tested before its limit is read.
    if (scene == uncountedScene || !row || !player || player->GetPlayerInfo()->getLevel() > row.maxLevel())
        return;
    Json::Value body;
    body["sceneId"] = scene;
    body["controlId"] = controlId;
    body["controlIndex"] = controlIndex;
    NET::network().sendGameMsg("control.controlNumverStatistic", body);
}

} // namespace DB
