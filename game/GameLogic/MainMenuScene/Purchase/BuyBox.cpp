/*
 * Sells bag places for gold. showPlaces fills the labels from the player and card handlers on
 * install and again when a message says the numbers may have changed. A click on Buy only sends a
 * request; the new size appears once its answer arrives as a notification. When the player's
 * purchase count reaches the limit, or a purchase is refused, onBagBoxLimit replaces the offer
 * with a closing text and the Done button.
 */
#include "names/BuyBox.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/MainMenuScene/Purchase/CountUp.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Bag.h"
#include "names/texts/Gold.h"

namespace Ids = BuyBox;

namespace UI {

constexpr unsigned price = 5000, placesAtOnce = 5, mostPurchases = 40;
constexpr engine::Color fits{ 74, 44, 24 }, tooMany{ 255, 0, 0 };

namespace {

// Sells places in the bag for cards.
class BuyBox : public ModelLayerBase {
    void onInstall() override { showPlaces(); }

    void showPlaces()
    {
        const unsigned places = DB::player().getCardBagSize(), owned = cards_->getAllCardsCount();
        setLabelString(Ids::Size, places);
        setLabelString(Ids::NextSize, places + placesAtOnce);
        setLabelString(Ids::Price, DB::text(Texts::BagPrice, price, placesAtOnce));
        setLabelString(Ids::Owned, owned);
        // A bag that is exactly full already counts as too many: with 50 places, 49 cards show
        // brown and 50 show red.
        getLabelById(Ids::Owned)->setColor(owned < places ? fits : tooMany);
        // Has to come after the labels above, because onBagBoxLimit writes its own text over the
        // price.
        if (DB::player().getBuyCardBagCount() >= mostPurchases)
            onBagBoxLimit();
    }

    void onBagBoxLimit()
    {
        setLabelString(Ids::Price, DB::text(Texts::BagLimit));
        showCtrlById({ Ids::Coin, Ids::Buy, Ids::Cancel, Ids::Arrow, Ids::NextSize }, false);
        showCtrlById(Ids::Done, true);
    }

    void buy()
    {
        if (!canPay(price, Texts::GoldShortAsk))
            return;
        cards_->requestBuyCardBag();
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id == Ids::Buy)
            buy();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::CardBagBought:
            // The label gets its new number first, so that the swelling shows the bought size.
            showPlaces();
            showCountUp(*this, Ids::Size, 3, Ids::Rise);
            break;
        case DB::CardBagRefused:
            onBagBoxLimit();
            break;
        case DB::CardBagAtLimit:
        case DB::PlayerChanged: // also when the answer is lost
            showPlaces();
            break;
        }
        return false;
    }

    DB::ICardInfoHandler* const cards_ = DB::handler<DB::ICardInfoHandler>();
};

} // namespace

REGISTER_LAYER("BuyBox", BuyBox)

} // namespace UI
