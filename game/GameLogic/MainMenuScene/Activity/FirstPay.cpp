/*
 * Presents the gifts for a player's first recharge, with the first gift drawn large and the rest
 * in a row of icons. A single button leads to the mall while nothing has been paid and asks for
 * the award afterwards. Changes of the player switch between these two looks. When the award
 * arrives, its gifts go to the gain window, and closing that window closes this layer too.
 */
#include "names/FirstPay.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IMallHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/LostAnswers.h"
#include "game/GameLogic/icons/CardFace.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "names/tables/FirstRechargeAwardDataBase.h"
#include "names/texts/First.h"
#include "names/texts/Go.h"
#include "names/texts/Receive.h"

namespace UI {

constexpr float heroScale = 0.427f, giftScale = 0.31f;
constexpr const char* awardRoute = "mall.getFirstRechargeAward"; // the only one whose refusal stays silent

namespace {

// A gift for the first recharge of a player, once.
class FirstPayLayer : public ModelLayerBase {
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        // This is a copy made for the call, so removing the hero below changes nothing for later
        // calls of gifts(), which still give the whole list. With an empty list the hero is left
        // as it is.
        std::vector<DB::Thing> others = gifts();
        if (!others.empty()) {
            showHero(others.front());
            others.erase(others.begin());
        }
        showThings(*this, { .icon = FirstPay::Gift, .line = FirstPay::GiftName, .frame = FirstPay::Frame },
            others, giftScale);
        showState();
    }

    // The first gift stands out, whatever it is.
    void showHero(const DB::Thing& gift)
    {
        getAnimationById(FirstPay::HeroGlow)->startAnimation({}, true);
        setLabelString(FirstPay::HeroName, DB::nameOf(gift));
        // A card gets its portrait and frame through a temporary card made from the gift's id,
        // whereas other kinds need just an icon in the same place.
        if (gift.kind == DB::ThingKind::Card)
            CardIcon::loadCardFace(*engine::make<DB::CardInfo>(gift.id, 1, 1),
                { .portrait = FirstPay::Hero, .frame = FirstPay::HeroFrame }, *this, heroScale);
        else
            loadThingIcon(gift, getImageById(FirstPay::Hero), 1);
    }

    void showState()
    {
        // Each pair of controls depends on hasPaid() in opposite ways, so calling this again after
        // a change also hides what was shown before.
        showCtrlById(FirstPay::Paid, hasPaid());
        showCtrlById(FirstPay::NotPaid, !hasPaid());
        showSparkling(getAnimationById(FirstPay::Ready), hasPaid());
        showSparkling(getAnimationById(FirstPay::Waiting), !hasPaid());
        setLabelString(FirstPay::Hint, DB::text(hasPaid() ? Texts::FirstPayReady : Texts::FirstPayHint));
        setLabelString(FirstPay::TakeText, DB::text(hasPaid() ? Texts::Receive : Texts::GoToMall));
    }

    static std::vector<DB::Thing> gifts()
    {
        return DB::thingsOf(FirstRechargeAwardDataBase::find(1).gifts());
    }

    // Any amount other than zero counts as paid, however small.
    static bool hasPaid() { return DB::player().getRecharge() != 0; }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id != FirstPay::Take)
            return;
        // Before the first recharge the same button is the way to the mall, matching the text that
        // showState() gives it.
        if (!hasPaid()) {
            close();
            return showGotoMallChongZhiUI(PageMall, MallTopUps, 2);
        }
        const std::vector<DB::Thing> all = gifts();
        // The check for an empty list must come before back() is called below, which is undefined
        // for an empty vector.
        if (all.empty() || !hasRoomInBags())
            return;
        DB::handler<DB::IMallHandler>()->requestGetFirstRechargeAward(
            static_cast<unsigned short>(all.back().id));
    }

    void askAnew() override { closeAfterLoss(*this); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        // The branches exclude each other, so the refusal text is shown just for messages that are
        // neither a player change nor a closed gain window.
        if (msg->id == DB::PlayerChanged)
            showState();
        else if (msg->id == GainClosed)
            close();
        else if (DB::isRefusalOf(awardRoute, *msg))
            screens().showMovingText(DB::getServerReturnString(engine::intOf(msg->obj2.get())));
        else if (msg->id == DB::FirstRechargeAwardTaken) {
            DB::handler<DB::ICommonGainHandler>()->addCommonGainData(gifts());
            showLayer("Gain");
        }
        return false;
    }
};

} // namespace

REGISTER_LAYER("FirstPay", FirstPayLayer)

} // namespace UI
