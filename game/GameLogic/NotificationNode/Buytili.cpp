#include "names/Buytili.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UILayer/ModelLayerBase.h"
#include "game/base/Screens.h"
#include "names/VarnUI.h"
#include "names/texts/Buy.h"

namespace UI {

namespace {

// Sells stamina for gold to a player who has too little to fight.
class BuyStreng : public ModelLayerBase {
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        showOffer();
    }

    void showOffer()
    {
        setLabelString(Buytili::Offer,
            DB::text(
                Texts::BuyStaminaAsk, player_->getStrengthLeftNeedCoinNum(), player_->getStrengthLeftNum()));
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id == Buytili::Buy)
            player_->requestBuyStrength();
        if (id == Buytili::Mall)
            showUI(PageMall, MallTopUps);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::PlayerChanged) // a new day has its own price
            showOffer();
        // Nothing is missing any more: it was bought before this opening.
        if (msg->id == DB::StaminaCountdown && engine::intOf(msg->obj1.get()) == 0)
            hideLayer();
        return false;
    }

    DB::IPlayerInfoHandler* player_ = DB::handler<DB::IPlayerInfoHandler>();
};

} // namespace

REGISTER_LAYER("Buytili", BuyStreng)

} // namespace UI
