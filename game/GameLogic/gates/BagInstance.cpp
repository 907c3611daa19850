/*
 * Compares what the player owns with the size of his bags and, if asked to, opens a box whose
 * buttons lead to places where room can be made. Each check passes its own text, question number
 * and answer function to one shared helper.
 */
#include "game/GameLogic/gates/BagInstance.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/gates/GrowthPages.h"
#include "game/SceneManager/SceneManager.h"
#include "game/UILayer/LayerBase.h"
#include "game/base/SceneType.h"
#include "game/base/Screens.h"
#include "names/VarnUI.h"
#include "names/texts/Card.h"
#include "names/texts/Equip.h"

namespace UI {

constexpr unsigned cardBagFull = 32, equipBagFull = 33; // the questions

BagInstance* BagInstance::shareInstance()
{
    static BagInstance instance;
    return &instance;
}

static void offerRoom(unsigned text, unsigned question, engine::Callback<unsigned> answered)
{
    screens().ShowFullBagBox({ .content = DB::text(text),
        .msgId = question,
        .buttons = BoxOk | BoxCancel | BoxClose | BoxContinue,
        .answered = std::move(answered) });
}

// Cancel and close match neither branch, so they lead nowhere.
static void enlargeCardBag(unsigned button)
{
    if (button == BoxOk) {
        if (SceneManager::getInstance()->curSceneType() == Base::FightScene)
            LayerBase::showUI(PageCardHouse); // the box opens over a page, not over a fight's result
        screens().showStaticLayer("BuyBox");
    }
    if (button == BoxContinue)
        openGrowth(PageCardStrength);
}

static void emptyEquipBag(unsigned button)
{
    if (button == BoxOk)
        LayerBase::showUI(PageEquipcompose);
    if (button == BoxContinue)
        LayerBase::showUI(PageEquipResolveMenu);
}

bool BagInstance::checkCardBagIsFull(bool asks) const
{
    // A bag counts as full from its exact size on: 50 cards in a bag of 50 are full, 49 are not.
    const bool isFull =
        DB::handler<DB::ICardInfoHandler>()->getAllCardsCount() >= DB::player().getCardBagSize();
    // The return value tells only of the counts above; what the player picks is handled in the
    // callback.
    if (isFull && asks)
        offerRoom(Texts::CardBagFull, cardBagFull, enlargeCardBag);
    return isFull;
}

bool BagInstance::checkEquipBagIsFull(bool asks) const
{
    const bool isFull =
        DB::handler<DB::IBagEquipHandler>()->getBagEquipCount() >= DB::player().getEquipBagSize();
    if (isFull && asks)
        offerRoom(Texts::EquipBagFull, equipBagFull, emptyEquipBag);
    return isFull;
}

bool BagInstance::checkPlayerBagIsFull(bool asks) const
{
    // The second check runs only if the card bag has room, which keeps two boxes from opening at
    // once. With both full, the player hears of the cards first.
    return checkCardBagIsFull(asks) || checkEquipBagIsFull(asks);
}

} // namespace UI
