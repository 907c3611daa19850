#include "names/BuyBox.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/Notifications.h"
#include "game/GameLogic/MainMenuScene/Purchase/CountUp.h"
#include "game/UILayer/Screen.h"
#include "names/Texts.h"

namespace Ids = BuyBox;

namespace UI {

constexpr unsigned price = 5000, placesAtOnce = 5, mostPurchases = 40;
constexpr engine::Color fits{ 74, 44, 24 }, tooMany{ 255, 0, 0 };
constexpr const char* rechargeTab = "3";

namespace {

// Sells places in the bag for cards.
class BuyBox : public ModelLayerBase {
    enum Question { GoldShort = 25 };

    void onInstall() override
    {
        onOpenModelLayerAction(Ids::Window, { 0, 0, 0 }, 180);
        showPlaces();
        if (player().getBuyCardBagCount() >= mostPurchases)
            onBagBoxLimit();
    }

    void showPlaces()
    {
        const unsigned places = player().getCardBagSize(), owned = cards_->getAllCardsCount();
        setLabelString(Ids::Size, places);
        setLabelString(Ids::NextSize, places + placesAtOnce);
        setLabelString(Ids::Price, DB::text(Texts::BagPrice, price, placesAtOnce));
        setLabelString(Ids::Owned, owned);
        getLabelById(Ids::Owned)->setColor(owned < places ? fits : tooMany);
    }

    void onBagBoxLimit()
    {
        setLabelString(Ids::Price, DB::text(Texts::BagLimit));
        showCtrlById({ Ids::Coin, Ids::Buy, Ids::Cancel, Ids::Arrow, Ids::NextSize }, false);
        showCtrlById(Ids::Done, true);
    }

    void buy()
    {
        enableCtrlById(Ids::Buy, false);
        if (player().getGold() >= price) {
            cards_->requestBuyCardBag();
            return;
        }
        screens().showFullBagBox({ .content = DB::text(Texts::GoldShortAsk),
            .msgId = GoldShort,
            .delegate = this,
            .buttons = BoxOk | BoxCancel | BoxClose | BoxContinue,
            .param1 = "101" });
    }

    DB::PlayerInfo& player() const { return *players_->GetPlayerInfo(); }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case Ids::Buy:
            return buy();
        case Ids::Cancel:
        case Ids::Done:
        case Ids::Close:
            return onCloseModelLayerAction(Ids::Window);
        }
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::CardBagBought:
            showPlaces();
            showCountUp(*this, Ids::Size, 3, Ids::Rise);
            if (player().getBuyCardBagCount() >= mostPurchases)
                onBagBoxLimit();
            enableCtrlById(Ids::Buy, true);
            break;
        case DB::CardBagRefused:
        case DB::CardBagAtLimit:
            onBagBoxLimit();
            break;
        case DB::AnswerRefused:
            enableCtrlById(Ids::Buy, true);
            break;
        }
        return false;
    }

    void onReceiveNotifyBoxMsg(unsigned boxId, int button, engine::Object*, engine::Object*) override
    {
        if (boxId != GoldShort)
            return;
        enableCtrlById(Ids::Buy, true);
        if (button == BoxContinue)
            showUI(PageMall, rechargeTab);
    }

    DB::ICardInfoHandler* const cards_ = DB::handler<DB::ICardInfoHandler>();
    DB::IPlayerInfoHandler* const players_ = DB::handler<DB::IPlayerInfoHandler>();
};

} // namespace

REGISTER_LAYER("BuyBox", BuyBox)

} // namespace UI
