/*
 * Shows the picture of a time-stopping skill on the battlefield and decides when it goes. The
 * manager keeps one record per caster: the start picture leads into a loop, and a finished skill
 * counts towards the record of its own caster. A record that runs out plays its end picture and is
 * erased.
 */
#include "game/GameLogic/FightScene/SkillManager/TimeStopSkillStatisticManager.h"

#include "engine/base/Log.h"
#include "game/GameLogic/FightScene/Effects.h"
#include "names/tables/SkillDataBase.h"
#include "names/tables/SkillEffectDataBase.h"

namespace Skill {

bool TimeStopSkillStatistic::play(const TablePicture& picture, bool loop, engine::Callback<> ended) const
{
    UI::IFightDelegate* fight = caster_ ? caster_->getFightDelegate() : nullptr;
    engine::Node* battlefield = fight ? fight->getAllCardRootNodeCtrl() : nullptr;
    if (!ENGINE_CHECK(battlefield))
        return false;
    // The start, loop and end pictures share one tag, so each replaces the one before instead of
    // lying on top of it.
    battlefield->removeChild(animationTag);
    const Fight::EffectPlace place{
        .position = Fight::onField(0.5f, 0.5f),
        .z = 200,
        .tag = animationTag,
        .scale = Fight::effectScale,
    };
    const auto sprite = Fight::effectOf(picture);
    return loop ? Fight::playForever(battlefield, sprite, place)
                : Fight::playOnce(battlefield, sprite, place, std::move(ended));
}

void TimeStopSkillStatistic::playSkillStartEffectAnim() const
{
    // The callback holds a copy because the manager may erase this record before the start picture
    // has ended.
    const auto goOn = [copy = *this] { copy.play(copy.effect_.casterLoop(), true); };
    play(effect_.casterStart(), false, { caster_.get(), goOn });
}

void TimeStopSkillStatistic::playSkillEndEffectAnim() const
{
    play(effect_.casterEnd(), false);
}

bool TimeStopSkillStatistic::onSkillFinish(unsigned skillId)
{
    // The stopping skill itself is not counted. With timeStopRounds 2, the next other skill raises
    // castSince_ to 1 and the one after it to 2, which ends the stop.
    return skillId != skill_.id() && ++castSince_ >= skill_.timeStopRounds();
}

void TimeStopSkillStatisticManager::onTimeStopSkillStart(
    UI::CardStruct& caster, SkillDataBase skill, SkillEffectDataBase effect)
{
    // A caster who stops the time again gets a fresh record, so the count restarts at 0.
    const auto entry = statistics_.insert_or_assign(&caster, TimeStopSkillStatistic(caster, skill, effect));
    entry.first->second.playSkillStartEffectAnim();
}

void TimeStopSkillStatisticManager::onSkillFinish(const UI::CardStruct& caster, unsigned skillId)
{
    UI::IFightDelegate* fight = caster.getFightDelegate();
    if (!fight || statistics_.empty())
        return;
    if (fight->IsAllPartnerCardDead(!caster.isMyCard())) {
        statistics_.begin()->second.playSkillEndEffectAnim();
        return statistics_.clear();
    }
    const auto own = statistics_.find(&caster);
    if (own == statistics_.end() || !own->second.onSkillFinish(skillId))
        return;
    own->second.playSkillEndEffectAnim();
    statistics_.erase(own);
}

} // namespace Skill
