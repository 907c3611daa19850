/*
 * Starts a campaign battle: it records the chosen battle, checks that it has fights, that stamina
 * suffices and that the bags have room, and then requests the fighters.
 */
#include "game/GameLogic/MainMenuScene/Campaign/BattleEntrance.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/base/Screens.h"
#include "names/tables/DuplicationBattleDataBase.h"
#include "names/texts/Link.h"

namespace UI {

bool enterBattle(DuplicationBattleDataBase battle)
{
    auto* campaign = DB::handler<DB::IDuplicationHandler>();
    const unsigned chapterId = battle.chapterId(), battleId = battle.battleId();
    const auto difficulty = static_cast<unsigned char>(campaign->onGetOpenScriptDiff());
    // The choice is recorded before the checks, so it stays in the handler even when the function
    // returns false.
    campaign->SetCurChallengeBattleInfo(chapterId, battleId, difficulty);
    const DB::BattleFightList* fights = campaign->GetBattleFightList(chapterId, battleId, difficulty);
    // This test must come first, because the stamina check below reads the first fight of the
    // list.
    if (!fights || fights->empty()) {
        screens().showMovingText(DB::text(Texts::LinkClosed));
        return false;
    }
    // The bags are looked at only when the stamina is enough, so at most one of the two checks can
    // refuse at a time.
    if (!hasStamina(fights->front().stamina()) || !hasRoomInBags())
        return false;

    auto* fight = DB::handler<DB::IFightHandler>();
    // The kind of fight is set before the request goes out, so it is known when the answer comes.
    fight->setFightType(DB::CampaignFight);
    fight->requestFighterInfo(campaign->buysAttempt());
    return true;
}

} // namespace UI
