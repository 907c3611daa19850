#pragma once

#include "game/GameLogic/NotificationNode/TouchGuard.h"
#include "names/Tables.h"

namespace UI {

// The story of a campaign battle, step by step, one for each tap.
class DuplicationPlotLayer : public TouchGuard {
public:
    DuplicationPlotLayer();
    void tell(unsigned battle);

    bool touchBegan(const engine::Touch&) override;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

private:
    void onInstall() override;
    void displayPlot(unsigned step);
    void showFigure(Id<KsImageControll> id, const TablePicture& picture, engine::Point at, int mode);
    void end();

    unsigned battle_ = 0, step_ = 0, steps_ = 0;
};

} // namespace UI
