#pragma once

#include "game/GameLogic/FightScene/Cards/CardStruct.h"
#include "game/base/Singleton.h"
#include "names/tables/SkillDataBase.h"
#include "names/tables/SkillEffectDataBase.h"

#include <map>

namespace Skill {

// A skill that stops the time: its picture covers the battlefield until its caster has cast as many more
// skills as the table says, or until one side has fallen.
class TimeStopSkillStatistic {
public:
    static constexpr int animationTag = 201; // among the cards

    TimeStopSkillStatistic(UI::CardStruct& caster, SkillDataBase skill, SkillEffectDataBase effect)
        : caster_(&caster)
        , skill_(skill)
        , effect_(effect)
    {
    }
    void playSkillStartEffectAnim() const;
    void playSkillEndEffectAnim() const;
    // True when the time stop is over.
    bool onSkillFinish(unsigned skillId);

private:
    bool play(const TablePicture& picture, bool loop, engine::Callback<> ended = {}) const;

    engine::WeakPtr<UI::CardStruct> caster_;
    SkillDataBase skill_;
    SkillEffectDataBase effect_;
    unsigned castSince_ = 0;
};

class TimeStopSkillStatisticManager : public Base::Singleton<TimeStopSkillStatisticManager> {
public:
    void onTimeStopSkillStart(UI::CardStruct& caster, SkillDataBase skill, SkillEffectDataBase effect);
    // Any skill of any card.
    void onSkillFinish(const UI::CardStruct& caster, unsigned skillId);
    // At the end of a fight.
    void clearAllTimeStopSkillStatistic() { statistics_.clear(); }

private:
    std::map<const UI::CardStruct*, TimeStopSkillStatistic> statistics_;
};

} // namespace Skill
