#pragma once

#include "game/DBManager/interface/IEscortHandler.h"
#include "game/UILayer/Screen.h"

namespace UI {

// How a fight about a convoy ended. Any touch leads back to the page that it began on.
class EscortResult : public ModelLayerBase {
protected:
    struct Controls {
        ControlId won, lost;
        Id<KsImageControll> chief;
        ControlIds prizeIcon, prizeCount;
    };
    EscortResult(int page, const Controls& ids, float chiefScale)
        : page_(page)
        , ids_(ids)
        , chiefScale_(chiefScale)
    {
    }

    static bool isWon();
    // What the fight brought; once more when the server tells it late.
    virtual void fill() = 0;
    void showPrizes(const DB::BasePrize& prize);

    void onInstall() override;
    void onUnInstall() override;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

    DB::IEscortHandler* const escort_ = DB::handler<DB::IEscortHandler>();

private:
    const int page_;
    const Controls ids_;
    const float chiefScale_;
};

} // namespace UI
