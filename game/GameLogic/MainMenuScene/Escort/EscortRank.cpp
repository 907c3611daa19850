#include "names/EscortRank.h"
#include "game/DBManager/interface/EscortMessages.h"
#include "game/DBManager/interface/IEscortHandler.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Rank.h"

namespace UI {

namespace {

// Who brought home the most. The player finds the award in his own row.
class EscortRankLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        setList(EscortRank::Ranks,
            { .count = [this] { return escort_->GetEscortRankCount(); },
                .fill =
                    [this](KsTableViewCell& cell, int row) {
                        showRank(cell, *escort_->GetEscortRankByIndex(static_cast<unsigned char>(row)));
                    },
                .empty = EscortRank::Nobody });
    }

    void onInstall() override
    {
        ModelLayerBase::onInstall();
        escort_->requestEscortRankList();
    }

    static void showRank(const KsTableViewCell& cell, const DB::EscortRank& person)
    {
        showPerson(cell, EscortRank::PersonControls, person);
        cell.setLabelString(EscortRank::Place, person.rank);
        cell.setLabelString(EscortRank::Score, person.allNum);
        cell.showCtrlById(EscortRank::Award, person.self);
        cell.showCtrlById(EscortRank::Friend, person.isFriend);
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id != EscortRank::Award)
            return;
        escort_->requestGetRankAward();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::EscortRankAwardSent)
            screens().showMovingText(DB::text(Texts::RankGiftSent));
        if (msg->id != DB::EscortRankingArrived)
            return false;
        reloadLists();
        return true;
    }

    DB::IEscortHandler* const escort_ = DB::handler<DB::IEscortHandler>();
};

} // namespace

REGISTER_LAYER("EscortRank", EscortRankLayer)

} // namespace UI
