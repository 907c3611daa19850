/*
 * Packs what one hit did into a counted object, so that callbacks which run later can hold it
 * until its effects have ended.
 */
#include "game/GameLogic/FightScene/Cards/AttackHurtData.h"

#include "names/tables/SkillDataBase.h"

namespace UI {

engine::RefPtr<AttackHurtData> AttackHurtData::create(
    const DB::DamageData& entry, SkillDataBase skill, bool ghostOnDeath)
{
    const auto hurt = engine::make<AttackHurtData>();
    hurt->entry = entry;
    hurt->skill = skill;
    hurt->ghostOnDeath = ghostOnDeath;
    return hurt;
}

engine::RefPtr<AttackHurtData> AttackHurtData::create(int damage, bool dead)
{
    DB::DamageData entry;
    entry.damage = damage;
    entry.dead = dead;
    // No skill goes along, and the ghost stays off by default.
    return create(entry, {});
}

} // namespace UI
