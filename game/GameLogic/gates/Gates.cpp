/*
 * Answers what a screen asks before it acts: is there enough gold, room, stamina or level, or a
 * battle won. Where gold, stamina, level or a battle is lacking, the function itself shows the
 * message or the offer, so the caller only has to stop. Nothing is kept here; the values are read
 * from the DB handlers at each call. The gates lean on one another: speaking to all asks hasLevel
 * and then canPay, and hasStamina ends in the same offer as the button for buying stamina.
 */
#include "game/GameLogic/gates/Gates.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/GameLogic/gates/BagInstance.h"
#include "game/GameLogic/gates/Price.h"
#include "game/NetManager/NetEvents.h"
#include "game/NetManager/Network.h"
#include "game/SceneManager/SceneManager.h"
#include "game/base/SceneType.h"
#include "game/base/Screens.h"
#include "names/tables/DuplicationBattleDataBase.h"
#include "names/texts/Need.h"
#include "names/texts/Speak.h"
#include "names/texts/Stamina.h"
#include "names/texts/Vip.h"

namespace UI {

// He may have paid already, and see a price of before.
static bool mayHavePaid()
{
    // Both must hold: once the game connection is accepted, a lost answer alone no longer stops a
    // payment.
    return DB::requests().hasLost() && !NET::network().isAccepted(NET::GameConnection);
}

bool canPay(unsigned gold, unsigned question)
{
    // This stands before the look at the gold, which may still be the amount from before a
    // payment. A price of 0 skips it and then passes, since no amount is below 0.
    if (gold > 0 && mayHavePaid()) {
        DB::handler<DB::ISystemInfoHandler>()->requestSynServerTime(); // brings the line back
        return false;
    }
    if (hasGold(gold))
        return true;
    DB::DBHandlerManager::getInstance()->offerGold(DB::text(question));
    return false;
}

bool hasRoomInBags()
{
    return !BagInstance::shareInstance()->checkPlayerBagIsFull(true);
}

bool hasRoomForCards()
{
    return !BagInstance::shareInstance()->checkCardBagIsFull(true);
}

bool hasStamina(unsigned cost)
{
    unsigned stamina = 0, limit = 0;
    DB::handler<DB::IPlayerInfoHandler>()->getPlayerStrengthInfo(stamina, limit);
    if (stamina >= cost)
        return true;
    onBuyStrengthBtnClicked();
    return false;
}

bool hasLevel(unsigned level, unsigned text)
{
    if (DB::player().getLevel() >= level)
        return true;
    screens().showMovingText(DB::text(text, level));
    return false;
}

bool hasWon(unsigned battle)
{
    if (DB::player().getMaxBattleId() >= battle)
        return true;
    // The table is read only for a refusal, to name the battle that is still to be won.
    const std::string name = DB::text(DuplicationBattleDataBase::find(battle).nameId());
    screens().showMovingText(DB::text(Texts::NeedBattle, name));
    return false;
}

bool maySpeakToAll()
{
    constexpr unsigned neededLevel = 10;
    // The level comes first, so a player of level 9 hears of the level and is not offered gold.
    // With a horn in hand canPay is not reached, and no price is looked up.
    return hasLevel(neededLevel, Texts::SpeakNeedLevel)
        && (DB::player().getLabaCount() > 0 || canPay(priceOf(Price::Loudspeaker, 1)));
}

void onSpeakBtnClicked()
{
    if (maySpeakToAll())
        screens().showSpeakerInputLayer();
}

void onBuyStrengthBtnClicked()
{
    auto* player = DB::handler<DB::IPlayerInfoHandler>();
    unsigned stamina = 0, limit = 0;
    player->getPlayerStrengthInfo(stamina, limit);
    // The order decides which reason is told: a full bar before missing gold, and missing gold
    // before used up purchases.
    if (stamina >= limit)
        return screens().showMovingText(DB::text(Texts::StaminaFull));
    if (DB::player().getGold() < player->getStrengthLeftNeedCoinNum())
        return screens().showMovingText(DB::text(Texts::StaminaNoGold));
    if (player->getStrengthLeftNum() > 0)
        return screens().showbuyStrengLayer();
    // The box belongs to the main menu and would wait for it.
    if (SceneManager::getInstance()->curSceneType() == Base::FightScene)
        return screens().showMovingText(DB::text(Texts::StaminaPurchasesUsedUp));
    screens().showStaticLayer("VipOpenCountLimit", DB::text(Texts::VipStaminaHint));
}

} // namespace UI
