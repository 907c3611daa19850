#pragma once

#include "engine/base/RefPtr.h"
#include "game/DBManager/common/Battle/DamageData.h"
#include "names/tables/SkillDataBase.h"

namespace UI {

// One hit that a card has to show.
class AttackHurtData : public engine::Object {
public:
    static engine::RefPtr<AttackHurtData> create(
        const DB::DamageData& entry, SkillDataBase skill, bool ghostOnDeath = false);
    static engine::RefPtr<AttackHurtData> create(int damage, bool dead);

    DB::DamageData entry;
    SkillDataBase skill; // tells in how many strikes the damage is shown
    bool ghostOnDeath = false; // instead of falling apart
};

} // namespace UI
