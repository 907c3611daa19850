/*
 * Fills a list row with one attack on the player: the attacker, the outcome, what it changed, and
 * the time left for revenge. showAttacker sets the whole row when it is built, while
 * updateRevengeTimes renews only the countdown. Both end in updateRevengeTime, so text and
 * visibility follow one rule.
 */
#include "game/GameLogic/icons/AttackerRow.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/GameLogic/icons/ArenaCommon.h"
#include "game/GameLogic/motion/NumberShow.h"
#include "game/base/TimeText.h"

namespace UI {

constexpr engine::Color lossColor{ 255, 255, 255 }, gainColor{ 0, 255, 0 };

static void updateArenaValueDelta(const ControlAccess& place, Id<KsLabelControll> id, int change)
{
    KsLabelControll* label = place.getLabelById(id);
    if (!label)
        return;
    // Zero is treated as a gain: it gets the X in front and the gain colour.
    const std::string number = base::numberSpecialShow(change);
    label->setString(change < 0 ? number : "X" + number);
    label->setColor(change < 0 ? lossColor : gainColor);
}

static void updateRevengeTime(
    const ControlAccess& place, const AttackerControls& ids, const DB::ArenaAttacker& attacker)
{
    const auto seconds = static_cast<unsigned>(
        DB::handler<DB::ISystemInfoHandler>()->getLeftSeconds(attacker.getRevengeTime()));
    place.setLabelString(ids.left, Base::SecondsToMinuteSecond(seconds));
    // At 0 seconds the countdown and its icon vanish together; with time left they are shown
    // again, which a reused row needs.
    place.showCtrlById({ ids.left, ids.leftIcon }, seconds > 0);
}

void showAttacker(const ControlAccess& place, const AttackerControls& ids, const DB::ArenaAttacker& attacker)
{
    showPerson(place, ids.person, attacker);
    ArenaCommon::loadMasterGuardsInfo(attacker, place.getControllById(ids.guards));
    place.setLabelString(ids.time, attacker.getChallengeTime());
    // The record speaks for the attacker, the row for the player: an attacker who won lights the
    // sign for lost.
    place.showCtrlById(ids.won, !attacker.isWon());
    place.showCtrlById(ids.lost, attacker.isWon());
    updateArenaValueDelta(place, ids.honour, attacker.getHonourDelta());
    updateArenaValueDelta(place, ids.soul, attacker.getSoulDelta());
    updateArenaValueDelta(place, ids.guardsLost, attacker.getGuardCountDelta());
    place.setLabelString(ids.cost, attacker.getChallengeCost());
    updateRevengeTime(place, ids, attacker);
}

void updateRevengeTimes(const KsTableView& list, const AttackerControls& ids)
{
    const auto* arena = DB::handler<DB::IArenaHandler>();
    // Row numbers and attacker indices are the same, and the first index without an attacker ends
    // the loop. A row without a cell is skipped and does not end it, since later rows may be
    // built.
    for (unsigned row = 0; const DB::ArenaAttacker* attacker = arena->getAttackerByIndex(row); ++row)
        if (const KsTableViewCell* cell = list.cellAtIndex(static_cast<int>(row)))
            updateRevengeTime(*cell, ids, *attacker);
}

} // namespace UI
