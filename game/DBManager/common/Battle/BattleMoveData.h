#pragma once

#include "game/DBManager/common/Battle/BattleDataBase.h"

namespace DB {

// A card moves, dies or steps on a charm.
class BattleMoveData : public BattleDataBase {
public:
    BattleMoveData()
        : BattleDataBase(BattleStyle::Move)
    {
    }
    bool parse(const Json::Value* json) override;

    static void createMoveData(Json::Value& json);
    static void createMonsterMoveData(Json::Value& json);

    unsigned char moveOffSet = 0;
    bool dead = false;
    BattleLost lost;
    unsigned char id = 0; // of the charm
    unsigned char cellIndex = 0;
};

} // namespace DB
