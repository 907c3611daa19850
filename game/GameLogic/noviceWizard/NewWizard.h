#pragma once

#include "game/GameLogic/noviceWizard/GuidingLayer.h"
#include "names/Tables.h"

namespace UI {

// The tutorial of a new player. Each screen that opens asks for the next step; the server keeps how far the
// player is. The first step is a fight that was recorded.
class NoviceWizardLayer : public GuidingLayer {
public:
    NoviceWizardLayer();
    // Shows the next step, or closes the tutorial for a step of -1.
    void ShowNovice(int step, int subStep);
    void hideStep(bool report);

    bool touchBegan(const engine::Touch& touch) override;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

private:
    void onInstall() override;
    void onButtonClicked(ControlId id, const char*, int) override;

    void playDemoFight();
    void showStep(NoviceDataBase row);
    void showTalk(NoviceDataBase row);
    void hideControls();
    void novicFinsh();

    bool guards_ = false; // a step is shown
    bool offersSkip_ = true; // once
    std::vector<unsigned> demoCards_;
};

} // namespace UI
