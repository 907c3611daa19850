/*
 * Shows one player of the campaign ranking with name, level, power and line-up, and offers to make
 * him a friend. The page sends no request for these details; it waits for the message that they
 * have arrived and then reads them from the card handler. The friend button is disabled on
 * install, enabled once the page is filled, and disabled again when a friend has been added.
 */
#include "names/RankFightInfo.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/FriendMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IFriendHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Vip.h"

namespace UI {

namespace {

// A player of the campaign ranking, and who fights for him. It fills when the answer arrives.
class RankFightlayer : public ModelLayerBase {
    // Until the answer is there, the handler knows only the player who was looked at before.
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        enableCtrlById(RankFightInfo::Befriend, false);
    }

    void showPlayer()
    {
        setLabelString(RankFightInfo::Name, cards_->getTicoUserRole());
        setLabelString(RankFightInfo::Vip, DB::text(Texts::VipNumber, cards_->getTicoVipLevel()));
        setLabelString(RankFightInfo::Level, cards_->getTicolevel());
        setLabelString(RankFightInfo::Power, cards_->getTicoTotalPower());
        // The cards are turned into general things, so that the shared function for rows of icons
        // can draw the line-up.
        std::vector<DB::Thing> lineUp;
        for (const DB::CardItemLvel& card : cards_->getCardItemLvel())
            lineUp.push_back({ .kind = DB::ThingKind::Card,
                .id = card.id,
                .level = static_cast<std::uint16_t>(card.level) });
        showThings(*this, { .icon = RankFightInfo::Card }, lineUp);
        const bool isFriend = friends_->isMyFriend(cards_->getTicoUserId());
        showCtrlById(RankFightInfo::IsFriend, isFriend);
        // The button is left out for a friend and for the player himself, who can also stand in
        // the ranking.
        showCtrlById(
            RankFightInfo::Befriend, !isFriend && cards_->getTicoUserId() != DB::player().getUserGuid());
        // Only now do the id and name in the handler belong to the player on the page, and the
        // button sends exactly these two.
        enableCtrlById(RankFightInfo::Befriend, true);
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id != RankFightInfo::Befriend)
            return;
        friends_->requestAddFriend(cards_->getTicoUserId(), cards_->getTicoUserRole());
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::OtherCampaignArrived:
            // The message is consumed in either case, but the page is filled only when isForOthers
            // says no.
            if (!isForOthers())
                showPlayer();
            return true;
        case DB::FriendAdded:
            // A second request for the same player is thus prevented while the page stays open.
            enableCtrlById(RankFightInfo::Befriend, false);
            return true;
        }
        return false;
    }

    DB::ICardInfoHandler* const cards_ = DB::handler<DB::ICardInfoHandler>();
    DB::IFriendHandler* const friends_ = DB::handler<DB::IFriendHandler>();
};

} // namespace

REGISTER_LAYER("RankFightInfo", RankFightlayer)

} // namespace UI
