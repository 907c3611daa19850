#pragma once

namespace DB {
class BattleDataBase;
class BattleMoveData;
} // namespace DB

namespace UI {
class IFightDelegate;
}

namespace Fight {

// An attack process that plays skills. Whoever hands it a record that it takes (true) is called back once for
// it, later; what it refuses is over at once.
class ISkillDelegate {
public:
    virtual ~ISkillDelegate() = default;
    virtual bool start(UI::IFightDelegate* fight) = 0;
    virtual void stop() = 0;
    virtual bool processSkill(DB::BattleDataBase* record) = 0;
    virtual bool onSkillPlayFinish() = 0;
};

// The same for moves.
class IMoveDelegate {
public:
    virtual ~IMoveDelegate() = default;
    virtual bool start(UI::IFightDelegate* fight) = 0;
    virtual void stop() = 0;
    virtual bool processMove(DB::BattleMoveData* record, ISkillDelegate* outer) = 0;
    virtual bool onMoveFinish() = 0;
};

} // namespace Fight
