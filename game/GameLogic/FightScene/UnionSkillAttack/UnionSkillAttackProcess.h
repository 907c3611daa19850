#pragma once

#include "game/DBManager/common/Battle/BattleSkillData.h"
#include "game/GameLogic/FightScene/AttackProcess.h"

namespace Fight {

// One card calls, others answer, and their skills follow each other while the rest of the battlefield lies in
// the dark.
class UnionSkillAttackProcess : public AttackProcess<UnionSkillAttackProcess, ISkillDelegate> {
public:
    bool start(UI::IFightDelegate* fight) override;
    bool processSkill(DB::BattleDataBase* record) override;
    bool onSkillPlayFinish() override;

private:
    void clear() override;
    bool analyse(DB::BattleDataBase* record);
    void letRespondersAnswer();
    void onAnswered();
    void liftTargets();
    void playSkills();
    void playNext();

    engine::WeakPtr<engine::Node> dark_;
    engine::RefPtr<UI::CardStruct> originator_;
    std::vector<engine::RefPtr<UI::CardStruct>> responders_;
    std::vector<engine::RefPtr<DB::BattleSkillData>> skills_; // the originator's first
    std::size_t count_ = 0; // of answers, then of skills
};

} // namespace Fight
