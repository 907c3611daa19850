/*
 * Opens equipment slots one at a time, each priced by its own number. showSlots either offers the
 * next slot or, when the handler reports the maximum, hides the offer and shows Done. buy checks
 * the gold and sends the request, and the EquipSlotBought message then redraws the counts and
 * plays the animation.
 */
#include "names/BuyEquipField.h"
#include "game/DBManager/interface/EquipMessages.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/MainMenuScene/Purchase/CountUp.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Price.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Slot.h"
#include "names/texts/Slots.h"

namespace Ids = BuyEquipField;

namespace UI {

namespace {

// Opens one more place for equipment.
class BuyEquipField : public ModelLayerBase {
    void onInstall() override { showSlots(); }

    void showSlots()
    {
        const int slots = equips_->getUnlockSlotNumber();
        const bool isOver = equips_->hasMaxSlotNumber();
        setLabelString(Ids::Slots, slots);
        setLabelString(Ids::NextSlots, slots + 1);
        setLabelString(Ids::Price, DB::text(isOver ? Texts::SlotsAllOpen : Texts::SlotPrice, nextPrice()));
        showCtrlById({ Ids::Arrow, Ids::NextSlots, Ids::Coin, Ids::Buy, Ids::Cancel }, !isOver);
        showCtrlById(Ids::Done, isOver);
    }

    // Asks for the price of the slot to be opened, not of the last one opened: with 4 slots open
    // it looks up number 5.
    unsigned nextPrice() const { return priceOf(Price::EquipSlot, equips_->getUnlockSlotNumber() + 1u); }

    void buy()
    {
        const unsigned price = nextPrice();
        const unsigned gold = DB::player().getGold();
        // A price of 0 is never taken as a free slot; the click then does nothing.
        if (price == 0)
            return;
        // Checked here before canPay so that the box can name both amounts: with 300 gold and a
        // price of 500 it gets 300 and 200. The subtraction cannot wrap, since gold is below price
        // in this branch.
        if (gold < price)
            return screens().ShowMessageBox({ .content = DB::text(Texts::SlotGoldShort, gold, price - gold),
                .msgId = 1,
                .buttons = BoxOk | BoxCancel | BoxClose });
        if (canPay(price))
            equips_->requestBuyEquipField();
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id == Ids::Buy)
            buy();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::EquipSlotBought) {
            showSlots();
            showCountUp(*this, Ids::Slots, 1.7f, Ids::Rise);
        }
        return false;
    }

    DB::IBagEquipHandler* const equips_ = DB::handler<DB::IBagEquipHandler>();
};

} // namespace

REGISTER_LAYER("BuyEquipField", BuyEquipField)

} // namespace UI
