/*
 * Compares the player's stamina with a cost and, when it falls short, goes on to the offer that
 * the button also opens.
 */
#include "game/GameLogic/gates/StaminaOffer.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/base/Screens.h"
#include "names/Texts.h"

namespace UI {

bool hasStaminaFor(unsigned cost)
{
    unsigned stamina = 0, limit = 0;
    DB::handler<DB::IPlayerInfoHandler>()->getPlayerStrengthInfo(stamina, limit);
    if (stamina >= cost)
        return true;
    onBuyStrengthBtnClicked();
    return false;
}

void onBuyStrengthBtnClicked()
{
    auto* player = DB::handler<DB::IPlayerInfoHandler>();
    unsigned stamina = 0, limit = 0;
    player->getPlayerStrengthInfo(stamina, limit);
    // The first reason that fits ends the call. With 50 of 50 stamina the player hears that it is
    // full, even if he also lacks the gold.
    if (stamina >= limit)
        return screens().showMovingText(DB::text(Texts::StaminaFull));
    if (player->GetPlayerInfo()->getGold() < player->getStrengthLeftNeedCoinNum())
        return screens().showMovingText(DB::text(Texts::StaminaNoGold));
    if (player->getStrengthLeftNum() > 0)
        return screens().showbuyStrengLayer();
    // Reached with room for stamina and enough gold, but no purchases left.
    screens().showStaticLayer("VipOpenCountLimit", DB::text(Texts::VipStaminaHint));
}

} // namespace UI
