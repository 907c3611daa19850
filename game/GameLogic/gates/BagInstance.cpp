#include "game/GameLogic/gates/BagInstance.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/base/Screens.h"
#include "names/Texts.h"
#include "names/VarnUI.h"

namespace UI {

BagInstance* BagInstance::shareInstance()
{
    static BagInstance instance;
    return &instance;
}

static bool tellFull(unsigned text, unsigned question, NotifyNodeDelegate* delegate)
{
    if (delegate)
        screens().showFullBagBox({ .content = DB::text(text),
            .msgId = question,
            .delegate = delegate,
            .buttons = BoxOk | BoxCancel | BoxClose | BoxContinue });
    return true;
}

bool BagInstance::checkCardBagIsFull(NotifyNodeDelegate* delegate) const
{
    auto* cards = DB::handler<DB::ICardInfoHandler>();
    auto* player = DB::handler<DB::IPlayerInfoHandler>();
    return cards && player && cards->getAllCardsCount() >= player->GetPlayerInfo()->getCardBagSize()
        && tellFull(Texts::CardBagFull, CardBagFull, delegate);
}

bool BagInstance::checkEquipBagIsFull(NotifyNodeDelegate* delegate) const
{
    auto* equips = DB::handler<DB::IBagEquipHandler>();
    auto* player = DB::handler<DB::IPlayerInfoHandler>();
    return equips && player && equips->getBagEquipCount() >= player->GetPlayerInfo()->getEquipBagSize()
        && tellFull(Texts::EquipBagFull, EquipBagFull, delegate);
}

bool BagInstance::checkPlayerBagIsFull(NotifyNodeDelegate* delegate) const
{
    return checkCardBagIsFull(delegate) || checkEquipBagIsFull(delegate);
}

bool BagInstance::answer(unsigned question, int button)
{
    if (question != CardBagFull && question != EquipBagFull)
        return false;
    const bool isCard = question == CardBagFull;
    if (button == BoxContinue)
        screens().showUI(isCard ? PageCardStrength : PageEquipResolveMenu);
    else if (button == BoxOk && isCard)
        screens().showStaticLayer("BuyBox");
    else if (button == BoxOk)
        screens().showUI(PageEquipcompose);
    return true;
}

} // namespace UI
