#pragma once

#include "game/DBManager/common/Battle/BattleDataBase.h"
#include "game/GameLogic/FightScene/Cards/CardStruct.h"
#include "game/GameLogic/FightScene/ISkillDelegate.h"
#include "game/base/Singleton.h"

namespace Fight {

// What all attack processes have in common: each shows one record of a fight at a time and then hands over.
//
//     class SomeProcess : public AttackProcess<SomeProcess, ISkillDelegate> {
//         bool processSkill(DB::BattleDataBase* record) override;  // false: nothing to show, go on
//         bool onSkillPlayFinish() override;                       // in the end, finishRecord()
//     };
template <class Self, class Interface> class AttackProcess : public Base::Singleton<Self>, public Interface {
public:
    bool start(UI::IFightDelegate* fight) override
    {
        if (!fight)
            return false;
        clear();
        fight_ = fight;
        return true;
    }
    void stop() override { clear(); }

protected:
    virtual void clear() { record_ = nullptr; }

    // Null when nobody stands there.
    UI::CardStruct* activeCard(unsigned char index, bool mySide) const
    {
        UI::CardStruct* card = fight_ ? fight_->getCardByIndex(index, mySide) : nullptr;
        return card && card->isCardActive() ? card : nullptr;
    }
    engine::Node* battlefield() const { return fight_ ? fight_->getAllCardRootNodeCtrl() : nullptr; }
    // What comes late, after the fight was left, changes nothing.
    bool finishRecord()
    {
        if (!record_)
            return true;
        clear();
        if (fight_)
            fight_->onBattleDataFinish();
        return true;
    }

    engine::WeakPtr<UI::IFightDelegate> fight_;
    engine::RefPtr<DB::BattleDataBase> record_;
};

} // namespace Fight
