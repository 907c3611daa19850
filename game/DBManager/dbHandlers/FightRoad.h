#pragma once

#include "game/DBManager/interface/FightRecords.h"

#include <json/value.h>

namespace DB {

// The fights of arena, escort, challenge and war belong to their features, which ask the server for the
// fighters, the start and the result. The fight handler plays them all, so each answer is handed on to it:
//
//     bool ArenaHandler::onSvrGetFighter(unsigned code, Json::Value* answer)
//     {
//         return takeFighters(ArenaFight, code, answer);
//     }

// Says what fight it is, then hands the fighters on. A refusal is left for the player to hear.
bool takeFighters(FightType type, unsigned code, Json::Value* answer);
bool takeFightStart(unsigned code, Json::Value* answer);
// The server's name for the fight, which every request about it carries as "battleId".
const std::string& currentBattleId();

} // namespace DB
