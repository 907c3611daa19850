#pragma once

#include "game/DBManager/common/Battle/BattleSkillData.h"
#include "game/GameLogic/FightScene/Cards/CardStruct.h"
#include "game/GameLogic/FightScene/Effects.h"
#include "game/GameLogic/FightScene/ISkillDelegate.h"
#include "game/GameLogic/FightScene/Skill/ISkill.h"
#include "game/GameLogic/FightScene/Skill/SkillEffectStatistic.h"
#include "names/tables/SkillDataBase.h"
#include "names/tables/SkillEffectDataBase.h"

namespace Skill {

// Plays one step of a fight along the timeline that the tables give its skill. The kinds of skills override
// single moments of it.
//
// A skill may be sung first: its loops then stay on the cards until the step that releases it.
class BaseSkillV2 : public ISkill {
public:
    // False for a step that cannot be shown; it still ends like any other.
    bool init(DB::BattleSkillData* step, Fight::ISkillDelegate* process, UI::IFightDelegate* fight);

    void start() override;
    void stop() override;
    void update(float seconds) override;
    Fight::ISkillDelegate* getSkillDelegate() const override { return process_; }
    UI::CardStruct* getCaster() const override { return caster_.get(); }
    unsigned getSkillID() const override { return skill_.id(); }
    bool getSkillIsRunning() const override { return running_; }
    bool getSkillIsValid() const override { return valid_; }

protected:
    struct TargetDamageData {
        engine::RefPtr<UI::CardStruct> card;
        const DB::DamageData* entry; // of the step
    };
    struct Actions {
        std::vector<UI::CardActionInfo> card, screen;
    };
    static constexpr float effectScale = Fight::effectScale;
    static constexpr int flyZ = 60;

    virtual bool analyseBattleSkillData();
    virtual void processSkillEffect(float seconds);
    virtual void playCasterStartLeadEffect();
    virtual void playCasterLoopLeadEffect();
    virtual void playCasterEndLeadEffect();
    virtual void playAllSkillFlyEffect();
    virtual void playCasterActions();
    virtual void resumeCardsStatusAfterSkill();

    void beginSkill();
    bool isDue(float time, float seconds) const { return elapsed_ <= time && time < elapsed_ + seconds; }
    void applyCasterChanges();
    void checkSkillCastRemindShow();
    Actions actionsOf(unsigned actionId) const;
    void playScreenAction(const std::vector<UI::CardActionInfo>& actions) const;
    void addActionsOfCaster(unsigned actionId);
    void playTargetActions();
    engine::Node* battlefield() const { return fight_ ? fight_->getAllCardRootNodeCtrl() : nullptr; }
    // Pictures that know above and below stand on their head for the enemy.
    float casterRotation() const;
    Fight::EffectPlace onCard(float rotation = 0, float scale = effectScale) const
    {
        return { .scale = scale, .rotation = rotation };
    }
    // Plays once and ends with the skill at the latest.
    void playOn(engine::Node* parent, const Fight::AnimatedSprite& sprite, const Fight::EffectPlace& place);
    // Starts, flies over the battlefield and goes; also when the skill is over.
    void playAcross(const Fight::AnimatedSprite& sprite, const Fight::EffectPlace& place,
        engine::RefPtr<engine::Action> way);

    engine::RefPtr<DB::BattleSkillData> step_;
    engine::WeakPtr<UI::IFightDelegate> fight_;
    engine::RefPtr<UI::CardStruct> caster_;
    std::vector<TargetDamageData> targets_;
    SkillDataBase skill_;
    SkillEffectDataBase effect_;
    SkillEffectStatistic effects_;
    float elapsed_ = 0;
    bool sungBefore_ = false;

private:
    bool playSpecialEffect(unsigned paramId, bool loop);
    void playAllTargetStartLeadEffect();
    void playAllTargetLoopLeadEffect();
    void playAllTargetEndLeadEffect();
    void playSkillFlyEffect(const TargetDamageData& target);
    void playAllTargetHitEffect();
    void playAllTargetHurtData();
    void playAttackHurtData(const TargetDamageData& target);
    void showScores(const DB::DamageData& entry);
    void playCastSound();
    void playTargetHitSound();
    bool changesBuffs() const;
    void onSkillFinish();

    Fight::ISkillDelegate* process_ = nullptr;
    engine::Point savedPosition_;
    int savedZ_ = 0;
    bool running_ = false, valid_ = false;
};

} // namespace Skill
