/*
 * Shows the player's state in the abyss and sends his choices: entering a gate, sweeping, reviving
 * and buying a blessing. The state belongs to the activity handler and is read from there on each
 * refresh, so the layer holds none of its own. Actions do not change it here. Their confirmation
 * triggers a new request, and the arrival of that answer redraws everything. Gates and sweeps open
 * AbyssView, which gets the floor and the difficulty packed into one key.
 */
#include "names/AbyssUnderGround.h"
#include "game/DBManager/interface/ActivityMessages.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/GameLogic/MainMenuScene/Abyss/AbyssView.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/UILayer/Screen.h"
#include "names/tables/AbysmPalaceDataBase.h"
#include "names/tables/PlayerExpDataBase.h"
#include "names/texts/Abyss.h"
#include "names/texts/Bless.h"
#include "names/texts/Gold.h"
#include "names/texts/Revive.h"

#include <algorithm>

namespace UI {

constexpr unsigned relivePrice = 1000, kindsOfBlessings = 4;
constexpr int percent = 100; // the server counts in hundredths of one
constexpr float offerScale = 0.6f;
// Gates are numbered from 1 to 3, and a sweep opens its floor with this highest difficulty.
constexpr unsigned hardest = 3;

namespace {

// The abyss: the player goes down floor by floor, through one of three gates, and buys blessings for the stars
// that he wins.
class AbyssUnderGroundLayer : public UILayerBase {
    enum Status { Fallen, Alive };

    void onInit() override
    {
        UILayerBase::onInit();
        abyss_->requestAbyssUnderGround();
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        onRunUpDownOpenAction();
        setLabelString(AbyssUnderGround::RelivePrice, relivePrice);
    }

    const DB::AbyssUnderInfo& state() const { return abyss_->getAbyssUnder(); }

    void refresh()
    {
        // Floor 0 is displayed as floor 1, so the pictures and the number have something to show.
        // The state keeps its 0, and openFloor still refuses to go in.
        const unsigned floor = std::max(state().floor, 1u);
        setLabelString(AbyssUnderGround::Floor, floor);
        setLabelStringWithFormat(AbyssUnderGround::Relives, "%d/%d", state().reliveN, state().reliveNMax);
        // The table counts gates from 1 and the controls from 0. A gate without a row keeps its
        // present picture.
        for (unsigned gate = 0; gate < std::size(AbyssUnderGround::GatePicture); ++gate)
            if (const auto row = AbysmPalaceDataBase::find(floor, gate + 1))
                changeImageById(AbyssUnderGround::GatePicture[gate], row.picture());
        showStars();
        showBlessings();
        // Offers and owned blessings take turns: as long as buffFlag is set, the player sees the
        // offers instead of what he has.
        showCtrlById(AbyssUnderGround::Offers, state().buffFlag);
        showCtrlById(AbyssUnderGround::Blessings, !state().buffFlag);
        // Sweeping needs a living player and a floor no deeper than his record: with maxFloor 5,
        // floor 5 can be swept and floor 6 cannot.
        showCtrlById(AbyssUnderGround::Sweep, state().status == Alive && floor <= state().maxFloor);
        if (state().buffFlag)
            showOffers();
    }

    void showStars()
    {
        const unsigned level = DB::player().getLevel();
        for (const auto label : { AbyssUnderGround::Stars, AbyssUnderGround::OfferStars })
            setLabelStringWithFormat(
                label, "%d/%d", state().star, PlayerExpDataBase::find(level).abyssStars());
    }

    void showBlessings()
    {
        const std::vector<int>& values = abyss_->getAbyssBuffType();
        // Bounded by both the values sent and the labels there are. The division drops the
        // remainder, so a value of 1250 is shown as +12%.
        for (std::size_t i = 0; i < std::min<std::size_t>(values.size(), kindsOfBlessings); ++i)
            for (const auto label : { AbyssUnderGround::Blessing[i], AbyssUnderGround::OwnBlessing[i] })
                setLabelStringWithFormat(label, "+%d%%", values[i] / percent);
    }

    void showOffers()
    {
        // All boxes are hidden first, because the loop below shows only those it could fill and
        // may stop early.
        for (const auto box : AbyssUnderGround::Offer)
            showCtrlById(box, false);
        const auto& offers = abyss_->getAbyssBuffInfo();
        for (std::size_t i = 0; i < std::min(offers.size(), std::size(AbyssUnderGround::Offer)); ++i) {
            const DB::AbyssBuffInfo& offer = offers[i];
            // The first offer with an unknown type or without a picture ends the whole loop, so
            // the offers after it stay hidden too. The type is tested first, since it also picks
            // the text below.
            if (offer.type == 0 || offer.type > kindsOfBlessings
                || !IconParts::setPicture(getImageById(AbyssUnderGround::OfferPicture[i]),
                    "abyssbuff" + std::to_string(offer.type), offerScale))
                return;
            // The texts for the blessings must follow each other in the order of the types: type 1
            // gives BlessAttack itself, type 4 the third text after it.
            setLabelString(AbyssUnderGround::OfferText[i],
                DB::text(Texts::BlessAttack + offer.type - 1, offer.rate / percent, "%"));
            setLabelString(AbyssUnderGround::OfferPrice[i], offer.num);
            showCtrlById(AbyssUnderGround::Offer[i], true);
        }
    }

    // --- Buttons and messages -----------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case AbyssUnderGround::Relive:
            return relive();
        case AbyssUnderGround::Sweep:
            return openFloor(AbyssSweep, hardest);
        case AbyssUnderGround::Ranking:
            return showLayer("AbyssRankingList");
        case AbyssUnderGround::Back:
            return leavePage();
        }
        // One index serves the gates, their enter buttons and the offers, so the three arrays must
        // be equally long. The place counts from 0 and the difficulty from 1, hence place + 1.
        for (unsigned place = 0; place < std::size(AbyssUnderGround::Gate); ++place) {
            if (id == AbyssUnderGround::Gate[place] || id == AbyssUnderGround::Enter[place])
                return openFloor(AbyssFloor, place + 1);
            if (id == AbyssUnderGround::TakeOffer[place])
                return takeOffer(place);
        }
    }

    void openFloor(AbyssViewMode mode, unsigned difficulty)
    {
        if (state().floor == 0)
            return screens().showMovingText(DB::text(Texts::AbyssClosed));
        showLayer("AbyssView", mode, std::to_string(keyOfFloor(state().floor, difficulty)));
    }

    // The checks run from the player's state over the gold to the revivals left, and the first
    // that fails decides what he sees. A player short of gold is therefore sent to the mall even
    // if he has no revivals left.
    void relive()
    {
        if (state().status == Alive)
            return screens().showMovingText(DB::text(Texts::AbyssAlive));
        // A status that is neither Alive nor Fallen is passed over without a word.
        if (state().status != Fallen)
            return;
        if (!hasGold(relivePrice))
            return ask(DB::text(Texts::GoldShortAsk), [this] { showUI(PageMall, MallTopUps); });
        if (state().reliveN == 0)
            return showLayer("VipOpenCountLimit", DB::text(Texts::ReviveVipHint));
        if (state().floor == 0)
            return screens().showMovingText(DB::text(Texts::AbyssAlive));
        abyss_->requestAbyssRelive();
    }

    void takeOffer(std::size_t place)
    {
        const auto& offers = abyss_->getAbyssBuffInfo();
        // The button's place may lie beyond the offers that were sent, and the list must not be
        // read there.
        if (place >= offers.size())
            return;
        if (state().star < offers[place].num)
            return screens().showMovingText(DB::text(Texts::AbyssStarsShort));
        abyss_->requestAbyssBuff(offers[place].id);
        // The buttons are locked until the purchase is confirmed, and the panels are switched
        // without waiting for it. If the server refuses, refresh puts the offers back, because
        // buffFlag has not changed.
        lockUntil(AbyssUnderGround::TakeOffer, { DB::AbyssBuffTaken });
        showCtrlById(AbyssUnderGround::Offers, false);
        showCtrlById(AbyssUnderGround::Blessings, true);
    }

    void askAnew() override { abyss_->requestAbyssUnderGround(); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::AbyssArrived:
        case DB::AnswerRefused: // what was hidden ahead is there again
            refresh();
            break;
        case DB::AbyssRelived:
            screens().showMovingText(DB::text(Texts::AbyssRevived));
            [[fallthrough]];
        case DB::AbyssBuffTaken:
            // A revival or a purchase makes the held state out of date, so it is requested again,
            // and the screen is redrawn when AbyssArrived comes.
            abyss_->requestAbyssUnderGround();
            break;
        }
        return false;
    }

    DB::IActivityHandler* const abyss_ = DB::handler<DB::IActivityHandler>();
};

} // namespace

REGISTER_LAYER("AbyssUnderGround", AbyssUnderGroundLayer)

} // namespace UI
