#pragma once

#include "game/DBManager/common/Battle/BattleMoveData.h"
#include "game/GameLogic/FightScene/AttackProcess.h"

namespace Fight {

constexpr unsigned footsteps = 37; // the sound of cards that walk

// A card steps forward or stands, and takes what the record has for it. A step can set off a charm.
class MoveAttackProcess : public AttackProcess<MoveAttackProcess, IMoveDelegate> {
public:
    // `outer` is the process that the move is a part of, or null.
    bool processMove(DB::BattleMoveData* record, ISkillDelegate* outer) override;
    bool onMoveFinish() override;

private:
    void clear() override;
    void playMove();
    void onBattleMoveEnd();

    engine::RefPtr<DB::BattleMoveData> move_;
    engine::RefPtr<UI::CardStruct> mover_;
    ISkillDelegate* outer_ = nullptr;
};

} // namespace Fight
