#include "names/EscortInterceptMenu.h"
#include "game/DBManager/interface/EscortMessages.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IEscortHandler.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/icons/CustomButton.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Intercept.h"

namespace UI {

namespace {

// Convoys of others that the player may hold up.
class EscortInterceptMenuLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        setList(EscortInterceptMenu::Convoys,
            { .count = [this] { return escort_->GetInterceptTargetCount(); },
                .fill = [this](KsTableViewCell& cell, int row) { showConvoy(cell, *convoy(row)); },
                .empty = EscortInterceptMenu::Nobody });
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        escort_->requestInterceptTargetList();
    }

    const DB::InterceptTarget* convoy(int row) const
    {
        return escort_->GetInterceptTargeByIndex(static_cast<unsigned char>(row));
    }

    void showConvoy(const KsTableViewCell& cell, const DB::InterceptTarget& convoy) const
    {
        showPerson(cell, EscortInterceptMenu::EscortControls, convoy);
        if (const DB::EscortDest* place = escort_->GetEscortDestById(convoy.place))
            cell.setLabelString(EscortInterceptMenu::Place, DB::text(place->row.nameId()));
        unsigned part = 0;
        for (const auto mark : EscortInterceptMenu::Mark)
            IconParts::setPicture(cell.getImageById(mark),
                convoy.num > part++ ? "EscortProgressFinishTag1" : "EscortProgressFinishTag0");
        CustomButton::LoadCustomButton(
            { convoy.gold, DB::text(convoy.gold ? Texts::Intercept : Texts::InterceptFree) },
            { EscortInterceptMenu::Price, EscortInterceptMenu::Caption, EscortInterceptMenu::PriceIcon },
            cell);
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        if (id == EscortInterceptMenu::Back)
            return leavePage();
        const DB::InterceptTarget* target = convoy(row);
        if (id != EscortInterceptMenu::HoldUp || !target || !canPay(target->gold) || !hasRoomInBags())
            return;
        escort_->SetCurSelectInterceptTargeIndex(static_cast<unsigned char>(row));
        escort_->requestGetInterceptFighter();
        lockUntil(EscortInterceptMenu::HoldUp, { DB::FightersArrived });
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (DB::isRefusalOf("escort.getHoldupFighter", *msg))
            escort_->requestInterceptTargetList(); // the convoy may have arrived
        if (msg->id != DB::InterceptTargetsArrived)
            return false;
        onRunHouseOpenAction(EscortInterceptMenu::Convoys);
        return true;
    }

    DB::IEscortHandler* const escort_ = DB::handler<DB::IEscortHandler>();
};

} // namespace

REGISTER_LAYER("EscortInterceptMenu", EscortInterceptMenuLayer)

} // namespace UI
