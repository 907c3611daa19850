/*
 * Passes answers that the features receive on to the fight handler, naming the type first because
 * it decides where later requests go.
 */
#include "game/DBManager/dbHandlers/FightRoad.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IFightHandler.h"

namespace DB {

bool takeFighters(FightType type, unsigned code, Json::Value* answer)
{
    auto* fight = handler<IFightHandler>();
    if (ENGINE_CHECK(fight)) {
        fight->setFightType(type);
        fight->onSvrGetFighters(code, answer);
    }
    // Reports the server's code alone, not whether the fight handler could use the answer.
    return code == 0;
}

bool takeFightStart(unsigned code, Json::Value* answer)
{
    auto* fight = handler<IFightHandler>();
    return ENGINE_CHECK(fight) && fight->onSvrFightStart(code, answer);
}

// The static string keeps the reference valid when there is no fight handler.
const std::string& currentBattleId()
{
    static const std::string none;
    auto* fight = handler<IFightHandler>();
    return fight ? fight->getBattleId() : none;
}

} // namespace DB
