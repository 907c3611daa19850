/*
 * Keeps the animations of singing cards in one record per caster, made when the first animation is
 * added. A record owns the caster's animation and those on its targets, and its destructor takes
 * them off the screen. Erasing a record from the map is therefore enough to end all that it shows.
 */
#include "game/GameLogic/FightScene/Skill/SkillLeadDataManager.h"

namespace Skill {

static void end(const engine::RefPtr<engine::Node>& animation)
{
    if (animation)
        animation->remove();
}

SkillCasterLeadData::~SkillCasterLeadData()
{
    end(animation_);
    for (const Target& target : targets_)
        end(target.animation);
}

void SkillCasterLeadData::setCasterLeadAnim(engine::RefPtr<engine::Node> animation)
{
    // The old animation must leave the screen before its reference is overwritten, or nothing here
    // could remove it later.
    end(animation_);
    animation_ = std::move(animation);
}

void SkillCasterLeadData::AddTargetLeadAnim(
    const UI::CardStruct* target, engine::RefPtr<engine::Node> animation)
{
    targets_.push_back({ target, std::move(animation) });
}

void SkillCasterLeadData::RemoveTargetLeadData(const UI::CardStruct* target)
{
    // Takes out every entry of the card, so a target added twice loses both animations.
    std::erase_if(targets_, [target](const Target& each) {
        if (each.card == target)
            end(each.animation);
        return each.card == target;
    });
}

void SkillLeadDataManager::addSkillCasterLeadAnim(
    const UI::CardStruct* caster, engine::RefPtr<engine::Node> animation)
{
    if (caster)
        casters_[caster].setCasterLeadAnim(std::move(animation));
}

void SkillLeadDataManager::addSkillTargetLeadAnim(
    const UI::CardStruct* caster, const UI::CardStruct* target, engine::RefPtr<engine::Node> animation)
{
    if (caster && target)
        casters_[caster].AddTargetLeadAnim(target, std::move(animation));
}

void SkillLeadDataManager::removeSkillTargetAllLeadData(const UI::CardStruct* target)
{
    for (auto& [caster, data] : casters_)
        data.RemoveTargetLeadData(target);
    // A caster's own animation does not keep its record: with no targets listed, the record goes
    // and the animation with it.
    std::erase_if(
        casters_, [](const auto& caster) { return caster.second.getTargetLeadDataListSize() == 0; });
}

} // namespace Skill
