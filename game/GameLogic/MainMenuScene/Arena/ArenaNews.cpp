/*
 * Lists the player's recent attackers and starts a duel when he chooses revenge. Rows are read
 * from the arena handler at every call. A badge message makes the layer request the defence
 * history, and the list is rebuilt when that history arrives. A timer owned by the layer keeps the
 * revenge times current in between.
 */
#include "names/ArenaNews.h"
#include "game/DBManager/interface/ArenaMessages.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/GameLogic/gates/Duels.h"
#include "game/GameLogic/icons/AttackerRow.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"

namespace UI {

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

// Who attacked the player lately. For a while he may take revenge.
class ArenaBattleParadeLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        setList(ArenaNews::Attackers,
            { .count = [this] { return static_cast<int>(arena_->getAttackerCount()); },
                .fill = [this](KsTableViewCell& cell,
                            int row) { showAttacker(cell, attackerRow, *attacker(row)); },
                .empty = ArenaNews::Nobody });
        // Runs with an interval of 1 and updates the existing rows through the same control set
        // that filled them, so the list needn't be reloaded for the countdown.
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
        // Presses on other controls, or on a row without an attacker, end here.
        if (id != ArenaNews::Revenge || !attacked)
            return;
        challenge({ .opponent = *attacked });
        // The button stays locked until the fighters arrive, so a second press meanwhile can't
        // send another challenge.
        lockUntil(id, { DB::FightersArrived });
        AudioVarnInstance::shareInstance()->playCommonMusic(revengeSound);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::AttackedBadge)
            arena_->requestDefenseHistory();
        else if (msg->id == DB::DefenseHistoryArrived) {
            // Marked as seen on arrival, since this page is the one showing them.
            arena_->markAttackersSeen();
            reloadLists();
        }
        return false;
    }

    DB::IArenaHandler* const arena_ = DB::handler<DB::IArenaHandler>();
    engine::Timer counting_;
};

} // namespace

REGISTER_LAYER("ArenaNews", ArenaBattleParadeLayer)

} // namespace UI
