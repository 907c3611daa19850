#pragma once

#include "game/GameLogic/FightScene/AttackProcess.h"

namespace Fight {

// One card and its allies gang up on an enemy, whose own side may send help. Light falls on the victim, all
// of them speak, then their moves and skills follow each other, and a banner tells how it ended.
class GankAttackProcess : public AttackProcess<GankAttackProcess, ISkillDelegate> {
public:
    bool start(UI::IFightDelegate* fight) override;
    bool processSkill(DB::BattleDataBase* record) override;
    bool onSkillPlayFinish() override;

private:
    using Cards = std::vector<engine::RefPtr<UI::CardStruct>>;

    void clear() override;
    bool analyse(DB::BattleDataBase* record);
    void playTargetFocusEffect();
    void onTargetFocusFinish();
    void playBanner(const char* key, unsigned sound, float soundDelay, void (GankAttackProcess::*ended)());
    void letOriginatorSpeak();
    void letRespondersSpeak();
    void onResponderSpoke(UI::CardStruct& responder);
    void playSkill();
    bool takesPart(const UI::CardStruct* card) const;
    void transport(const engine::RefPtr<UI::CardStruct>& supporter);
    void letSupporterSpeak(const engine::RefPtr<UI::CardStruct>& supporter);
    void playGankResultEffect();
    void onResultShown();
    void lowerAll();

    engine::WeakPtr<engine::Node> dim_;
    engine::RefPtr<UI::CardStruct> originator_, target_;
    Cards responders_, supporters_;
    std::vector<engine::RefPtr<DB::BattleDataBase>> steps_;
    std::size_t spoken_ = 0, step_ = 0;
};

} // namespace Fight
