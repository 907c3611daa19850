/*
 * Makes the skill object for each step of a fight, runs it frame by frame and reports its end.
 * Registrations fill a map from kind to maker, and playSkill looks the kind up, starts the skill
 * and adds it to the list. The update then drives each listed skill until it no longer runs or is
 * not valid, and finish takes it out and tells its delegate.
 */
#include "game/GameLogic/FightScene/SkillManager/SkillManager.h"

#include "game/GameLogic/FightScene/SkillManager/TimeStopSkillStatisticManager.h"
#include "names/tables/SkillDataBase.h"

#include <map>

namespace Skill {

using Makers = std::map<int, engine::RefPtr<BaseSkillV2> (*)()>;

static Makers& makers()
{
    // Built at the first call, so a registration during static initialisation finds it ready in
    // whatever order the files are initialised.
    static Makers all;
    return all;
}

SkillRegistration::SkillRegistration(int kind, engine::RefPtr<BaseSkillV2> (*make)())
{
    makers()[kind] = make;
}

void SkillManager::start(UI::IFightDelegate* fight)
{
    if (!fight)
        return;
    fight_ = fight;
    skills_.clear();
    updating_.everyFrame({ this, &SkillManager::update });
}

// Nobody is told: the fight is over.
void SkillManager::stop()
{
    updating_.stop();
    for (const auto& skill : std::exchange(skills_, {}))
        skill->stop();
}

engine::RefPtr<BaseSkillV2> SkillManager::createSkill(
    DB::BattleSkillData& step, Fight::ISkillDelegate* process)
{
    const auto row = SkillDataBase::find(step.skillId);
    if (!row || !fight_)
        return nullptr;
    const auto kind = makers().find(row.kind());
    // A kind that nobody registered gets the plain base skill.
    const auto skill = kind != makers().end() ? kind->second() : engine::make<BaseSkillV2>();
    // The result is not needed here: an invalid skill is still listed, and the next update
    // finishes it, so its delegate hears of the end.
    skill->init(&step, process, fight_.get());
    return skill;
}

bool SkillManager::playSkill(DB::BattleSkillData* step, Fight::ISkillDelegate* process)
{
    const auto skill = step ? createSkill(*step, process) : nullptr;
    if (!skill || !skill->getCaster() || !skill->getCaster()->isCardActive())
        return false;
    skills_.push_back(skill);
    skill->start();
    return true;
}

// What starts when a skill ends waits for the next frame.
void SkillManager::update(float seconds)
{
    // Walks a copy, because finish erases from the list and the delegate it calls may add to it.
    for (const auto& skill : std::vector(skills_))
        if (skill->getSkillIsRunning() && skill->getSkillIsValid())
            skill->update(seconds);
        else
            finish(skill);
}

void SkillManager::finish(const engine::RefPtr<BaseSkillV2>& skill)
{
    if (std::erase(skills_, skill) == 0)
        return; // the fight was left meanwhile
    // By now the skill is off the list, so a delegate that starts the next one does not meet it
    // there.
    TimeStopSkillStatisticManager::getInstance()->onSkillFinish(*skill->getCaster(), skill->getSkillID());
    if (Fight::ISkillDelegate* process = skill->getSkillDelegate())
        process->onSkillPlayFinish();
}

} // namespace Skill
