#pragma once

#include "engine/draw/Node.h"
#include "game/base/Singleton.h"

#include <map>
#include <vector>

namespace UI {
class CardStruct;
}

namespace Skill {

// What plays while a card sings a skill: on the card itself and on those that the skill is aimed at. It goes
// when this record does.
class SkillCasterLeadData {
public:
    SkillCasterLeadData() = default;
    ~SkillCasterLeadData();
    SkillCasterLeadData(const SkillCasterLeadData&) = delete;
    SkillCasterLeadData& operator=(const SkillCasterLeadData&) = delete;

    void setCasterLeadAnim(engine::RefPtr<engine::Node> animation);
    void AddTargetLeadAnim(const UI::CardStruct* target, engine::RefPtr<engine::Node> animation);
    void RemoveTargetLeadData(const UI::CardStruct* target);
    std::size_t getTargetLeadDataListSize() const { return targets_.size(); }

private:
    struct Target {
        const UI::CardStruct* card;
        engine::RefPtr<engine::Node> animation;
    };
    engine::RefPtr<engine::Node> animation_;
    std::vector<Target> targets_;
};

// Remembers from one record of a fight to the next which cards sing. Cards are known by their address alone.
class SkillLeadDataManager : public Base::Singleton<SkillLeadDataManager> {
public:
    void addSkillCasterLeadAnim(const UI::CardStruct* caster, engine::RefPtr<engine::Node> animation);
    void addSkillTargetLeadAnim(
        const UI::CardStruct* caster, const UI::CardStruct* target, engine::RefPtr<engine::Node> animation);
    bool haveSkillCasterLeadData(const UI::CardStruct* caster) const { return casters_.contains(caster); }
    void removeSkillCasterLeadData(const UI::CardStruct* caster) { casters_.erase(caster); }
    // A skill without any target left is over.
    void removeSkillTargetAllLeadData(const UI::CardStruct* target);
    void clearAllSkillLeadData() { casters_.clear(); }

private:
    std::map<const UI::CardStruct*, SkillCasterLeadData> casters_;
};

} // namespace Skill
