#pragma once

#include "game/DBManager/common/Battle/BattleMoveData.h"
#include "game/GameLogic/FightScene/Cards/CardStruct.h"
#include "game/GameLogic/FightScene/ISkillDelegate.h"
#include "game/base/Singleton.h"
#include "names/tables/CharmDataBase.h"

namespace Fight {

// A card has stepped on a charm: it goes off and strikes all its targets at once.
class CharmAttackProcess : public Base::Singleton<CharmAttackProcess> {
public:
    bool start(UI::IFightDelegate* fight);
    void stop();
    // Calls the mover back in any case, at once when there is nothing to show.
    void processCharmAttack(DB::BattleMoveData* record, IMoveDelegate* mover);

private:
    struct Target {
        engine::RefPtr<UI::CardStruct> card;
        const DB::DamageData* entry; // of the record
    };
    bool analyseTargetDamageData();
    void playFly(const Target& target);
    void playHit(const Target& target);
    void onHitEnd(const Target& target);
    void onCharmAttackProcessFinish();

    engine::WeakPtr<UI::IFightDelegate> fight_;
    IMoveDelegate* mover_ = nullptr;
    engine::RefPtr<DB::BattleMoveData> record_;
    CharmDataBase charm_;
    engine::RefPtr<UI::CardStruct> caster_;
    std::vector<Target> targets_;
    std::size_t hits_ = 0;
};

} // namespace Fight
