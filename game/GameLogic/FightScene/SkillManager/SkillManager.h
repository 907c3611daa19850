#pragma once

#include "engine/base/Scheduler.h"
#include "game/GameLogic/FightScene/Skill/BaseSkillV2.h"
#include "game/base/Singleton.h"

#include <vector>

namespace Skill {

// Plays the skills of a fight, each to its end, and tells whoever asked for it.
class SkillManager : public Base::Singleton<SkillManager> {
public:
    void start(UI::IFightDelegate* fight);
    void stop();
    // False when the step's card cannot act. Else the process hears of the end once, in a later frame.
    bool playSkill(DB::BattleSkillData* step, Fight::ISkillDelegate* process);

private:
    void update(float seconds);
    void finish(const engine::RefPtr<BaseSkillV2>& skill);
    engine::RefPtr<BaseSkillV2> createSkill(DB::BattleSkillData& step, Fight::ISkillDelegate* process);

    engine::WeakPtr<UI::IFightDelegate> fight_;
    std::vector<engine::RefPtr<BaseSkillV2>> skills_;
    engine::Timer updating_;
};

// Files a kind of skill under its number in the skill table.
struct SkillRegistration {
    SkillRegistration(int kind, engine::RefPtr<BaseSkillV2> (*make)());
};

} // namespace Skill

#define REGISTER_SKILL(kind, Class)                                                                          \
    static const ::Skill::SkillRegistration registrationOf##Class(                                           \
        kind, []() -> ::engine::RefPtr<::Skill::BaseSkillV2> { return ::engine::make<Class>(); });
