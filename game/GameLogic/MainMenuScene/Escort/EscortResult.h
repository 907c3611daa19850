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
    explicit EscortResult(int page)
        : page_(page)
    {
    }

    static bool isWon();
    void showResult(const Controls& ids, const DB::BasePrize& prize, float chiefScale);

    void onUnInstall() override;

    DB::IEscortHandler* const escort_ = DB::handler<DB::IEscortHandler>();

private:
    const int page_;
};

} // namespace UI
