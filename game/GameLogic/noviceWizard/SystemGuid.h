#pragma once

#include "game/GameLogic/noviceWizard/GuidingLayer.h"
#include "names/Tables.h"

namespace UI {

// Leads through a feature that has just opened. A box explains it, then each screen that opens asks for the
// next step.
class SystemGuideLayer : public GuidingLayer {
public:
    SystemGuideLayer();
    void ShowNovice(int step);
    void CloseNovice();
    // The guides that have not begun yet, in the order of the table.
    std::vector<unsigned> getUnFinishSystemGuide() const;
    // The card of the line-up whose level began the guide, or -1.
    int getCardUpIndex() const { return cardUpIndex_; }

    bool touchBegan(const engine::Touch& touch) override;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

private:
    void onInstall() override;
    void onReceiveNotifyBoxMsg(unsigned box, int button, engine::Object*, engine::Object*) override;

    void startGuideFor(unsigned cardLevel);
    void explain(SysNoviceDataBase row);
    void showStep(SysNoviceDataBase row);
    void hideControls();

    bool shown_ = false, explaining_ = false;
    unsigned explained_ = 0; // the guide whose box was seen last
    int cardUpIndex_ = -1;
    std::vector<unsigned> begun_;
};

} // namespace UI
