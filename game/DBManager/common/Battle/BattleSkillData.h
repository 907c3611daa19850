/*
 * Holds one skill step of a battle on top of the common step data; the constructor takes the style
 * so that the same fields can serve another style.
 */
#pragma once

#include "game/DBManager/common/Battle/BattleDataBase.h"

namespace DB {

class BattleSkillData : public BattleDataBase {
public:
    explicit BattleSkillData(BattleStyle battleStyle = BattleStyle::Skill)
        : BattleDataBase(battleStyle)
    {
    }
    bool parse(const Json::Value* json) override;

    static void createSkillData(Json::Value& json);
    static void createMonsterSkillData(Json::Value& json);

    unsigned skillId = 0;
    bool sing = false; // the caster only prepares
    bool up = false;
    short suckBlood = 0;
};

} // namespace DB
