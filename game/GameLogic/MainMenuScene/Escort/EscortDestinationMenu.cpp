#include "names/EscortDestinationMenu.h"
#include "game/DBManager/interface/EscortMessages.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IEscortHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/gates/BagInstance.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Price.h"
#include "game/UILayer/Screen.h"
#include "names/tables/EscortDestDataBase.h"
#include "names/texts/Code.h"
#include "names/texts/Destination.h"
#include "names/texts/Escort.h"

namespace UI {

constexpr unsigned char bestPlace = 5;
constexpr const char* frames = "game_data/sprite/Tongyong.sprite";
constexpr int chosenFrame = 30, plainFrame = 31;

namespace {

// Where the escort goes. The server chooses; a refresh may lead to a better place.
class EscortDestinationMenuLayer : public UILayerBase {
    enum Refresh : unsigned char { Free = 1, ForGold, Look };

    void onInit() override
    {
        UILayerBase::onInit();
        setList(EscortDestinationMenu::Places,
            { .count = [this] { return escort_->GetEscortDestCount(); },
                .fill =
                    [this](KsTableViewCell& cell, int row) {
                        showPlace(cell, escort_->GetEscortDestByIndex(static_cast<unsigned char>(row))->row);
                    } });
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        setLabelString(EscortDestinationMenu::Partner,
            DB::text(Texts::EscortPartner) + escort_->GetEscortSelectData().userName);
        showPrice(*this, EscortDestinationMenu::Price, refreshPrice());
        onRunHouseOpenAction(EscortDestinationMenu::Places);
        escort_->requestEscortRefreshDestination(Look);
    }

    static unsigned refreshPrice() { return priceOf(Price::EscortRefresh, 1); }

    void showPlace(const KsTableViewCell& cell, const EscortDestDataBase& place) const
    {
        const bool isChosen = place.id() == escort_->GetEscortDestPlace();
        cell.getScale9ById(EscortDestinationMenu::Frame)
            ->changeImageSprite(frames, isChosen ? chosenFrame : plainFrame);
        cell.changeImageById(EscortDestinationMenu::Picture, place.picture());
        cell.setLabelString(EscortDestinationMenu::Name, DB::text(place.nameId()));
        cell.setLabelString(EscortDestinationMenu::Road, DB::text(place.descriptionId()));
        cell.setLabelString(EscortDestinationMenu::Pay, DB::text(place.secondDescriptionId()));
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case EscortDestinationMenu::Back:
            return leavePage();
        case EscortDestinationMenu::Refresh:
            return refresh(Free);
        case EscortDestinationMenu::RefreshForGold:
            if (canPay(refreshPrice()))
                refresh(ForGold);
            return;
        case EscortDestinationMenu::Start:
            return setOff();
        }
    }

    void refresh(Refresh kind)
    {
        placeBefore_ = escort_->GetEscortDestPlace();
        escort_->requestEscortRefreshDestination(kind);
        lockAllUntil(DB::EscortDestinationChanged);
    }

    // Whoever sets off goes to the place that he has seen, and pays for no other any more.
    void lockAllUntil(int message)
    {
        lockUntil({ EscortDestinationMenu::Refresh, EscortDestinationMenu::RefreshForGold,
                      EscortDestinationMenu::Start },
            { message });
    }

    // What robbers did to the last escort is forgotten.
    void setOff()
    {
        if (BagInstance::shareInstance()->checkPlayerBagIsFull())
            return screens().showMovingText(DB::text(Texts::CodeBagFull));
        escort_->onSetEscortInterceptFlag(false);
        escort_->getInterceptRemindMsg().clear();
        escort_->onSetEscortTalkType(0);
        escort_->requestGetEscortFighter();
        lockAllUntil(DB::FightersArrived);
    }

    void askAnew() override { escort_->requestEscortRefreshDestination(Look); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::EscortDestinationChanged)
            showChoice();
        if (msg->id == DB::PlayerChanged)
            showPrice(*this, EscortDestinationMenu::Price, refreshPrice());
        return false;
    }

    void showChoice()
    {
        reloadLists();
        const unsigned char place = escort_->GetEscortDestPlace();
        if (place == std::exchange(placeBefore_, 0))
            screens().showMovingText(DB::text(Texts::DestinationSame));
        if (place != bestPlace)
            return;
        enableCtrlById({ EscortDestinationMenu::Refresh, EscortDestinationMenu::RefreshForGold }, false);
        screens().showMovingText(DB::text(Texts::DestinationBest));
    }

    unsigned char placeBefore_ = 0; // the last refresh
    DB::IEscortHandler* const escort_ = DB::handler<DB::IEscortHandler>();
};

} // namespace

REGISTER_LAYER("EscortDestinationMenu", EscortDestinationMenuLayer)

} // namespace UI
