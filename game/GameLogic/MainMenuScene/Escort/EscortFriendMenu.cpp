#include "names/EscortFriendMenu.h"
#include "game/DBManager/interface/EscortMessages.h"
#include "game/DBManager/interface/IEscortHandler.h"
#include "game/DBManager/interface/IFightFriendCardHandler.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// Who comes along on an escort. From here the player also lies in wait for others.
class EscortFriendMenuLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        setList(EscortFriendMenu::Partners,
            { .count = [this] { return escort_->GetEscortFriendCount(); },
                .fill = [this](KsTableViewCell& cell, int row) { showPartner(cell, *partner(row)); },
                .empty = EscortFriendMenu::Nobody });
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        escort_->requestEscortFriendList();
    }

    const DB::EscortFriend* partner(int row) const
    {
        return escort_->GetEscortFriendByIndex(static_cast<unsigned char>(row));
    }

    static void showPartner(const KsTableViewCell& cell, const DB::EscortFriend& partner)
    {
        showPerson(cell, EscortFriendMenu::PartnerControls, partner);
        cell.setLabelString(EscortFriendMenu::Power, partner.allNum);
        cell.setLabelStringWithFormat(EscortFriendMenu::Parts, "%d + %d", partner.mallNum, partner.mNum);
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case EscortFriendMenu::Back:
            return leavePage();
        case EscortFriendMenu::HoldUp:
            escort_->onClearEscortInterceptList();
            return showUI(PageEscortInterceptMenu);
        case EscortFriendMenu::Ranking:
            return showLayer("EscortRank");
        case EscortFriendMenu::Choose:
            if (const DB::EscortFriend* chosen = partner(row))
                takeAlong(*chosen);
        }
    }

    void takeAlong(const DB::EscortFriend& partner)
    {
        escort_->SetEscortUser(partner.getUserGuid(), partner.getNickName());
        auto* cards = DB::handler<DB::IFightFriendCardHandler>();
        cards->initFightFriendCard(partner.autoId, partner.getPlayerCard().getBaseId());
        if (DB::CardInfo* card = cards->getFriendCardInfo())
            card->level = partner.getPlayerCard().level;
        showUI(PageEscortDestinationMenu);
    }

    void askAnew() override { escort_->requestEscortFriendList(); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id != DB::EscortFriendsArrived)
            return false;
        setLabelString(EscortFriendMenu::LeftCount, escort_->GetEscortLeftNum());
        onRunHouseOpenAction(EscortFriendMenu::Partners);
        return true;
    }

    DB::IEscortHandler* const escort_ = DB::handler<DB::IEscortHandler>();
};

} // namespace

REGISTER_LAYER("EscortFriendMenu", EscortFriendMenuLayer)

} // namespace UI
