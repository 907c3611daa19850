#include "names/ArenaNews.h"
#include "game/DBManager/interface/ArenaMessages.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/GameLogic/icons/AttackerRow.h"
#include "game/GameLogic/messages/ArenaFight.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"

namespace UI {

constexpr AudioCommonType revengeSound = 76;
constexpr AttackerControls attackerRow{
    .person = ArenaNews::AttackerControls,
    .time = ArenaNews::Time,
    .won = ArenaNews::Won,
    .lost = ArenaNews::Lost,
    .honour = ArenaNews::Honour,
    .cost = ArenaNews::Cost,
    .left = ArenaNews::Left,
    .leftIcon = ArenaNews::LeftIcon,
};

namespace {

// Who attacked the player lately. For a while he may take revenge; the arena behind shows the fight.
class ArenaBattleParadeLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        setList(ArenaNews::Attackers,
            { .count = [this] { return static_cast<int>(arena_->getAttackerCount()); },
                .fill = [this](KsTableViewCell& cell,
                            int row) { showAttacker(cell, attackerRow, *attacker(row)); },
                .empty = ArenaNews::Nobody });
        counting_.start(
            1, [this](float) { updateRevengeTimes(*getTableViewById(ArenaNews::Attackers), attackerRow); });
    }

    const DB::ArenaAttacker* attacker(int row) const
    {
        return arena_->getAttackerByIndex(static_cast<unsigned>(row));
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        const DB::ArenaAttacker* attacked = attacker(row);
        if (id != ArenaNews::Revenge || !attacked)
            return;
        ArenaFight::choose(row);
        arena_->requestFighterInfo(attacked->getUserGuid(), false);
        lockUntil(ArenaNews::Revenge, { DB::FightersArrived });
        arena_->setPvpGuid(static_cast<unsigned>(attacked->getBattleId())); // "once more" asks for revenge
        isInTime_ = mayTakeRevenge(*attacked);
        AudioVarnInstance::shareInstance()->playCommonMusic(revengeSound);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::DefenseHistoryArrived) {
            arena_->markAttackersSeen();
            reloadLists();
        } else if (msg->id == DB::FightersArrived)
            ArenaFight::bRevenge = isInTime_;
        return false;
    }

    DB::IArenaHandler* const arena_ = DB::handler<DB::IArenaHandler>();
    bool isInTime_ = false; // the revenge that was asked for
    engine::Timer counting_;
};

} // namespace

REGISTER_LAYER("ArenaNews", ArenaBattleParadeLayer)

} // namespace UI
