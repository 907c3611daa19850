#pragma once

#include "game/GameLogic/noviceWizard/GuidingLayer.h"
#include "names/Tables.h"

namespace UI {

// The tutorial of a new player; the server keeps how far he is. The first step is a fight that was recorded.
class NoviceWizardLayer : public GuidingLayer {
public:
    NoviceWizardLayer();
    // A player who has seen nothing yet begins with the fight; the others go on by themselves.
    void ShowNovice(int step, int subStep);

    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

private:
    void onInstall() override { hideStep(); }
    void onButtonClicked(ControlId id, const char*, int) override;

    Target target() const override { return targetOf(row()); }
    void showStep() override;
    void hideStep() override;
    void endStep() override;
    void onIdle(float seconds) override;

    static NoviceDataBase row(); // of the next step
    Target targetOf(NoviceDataBase row) const;
    void playDemoFight();
    void showTalk(NoviceDataBase row);
    void novicFinsh();

    bool offersSkip_ = true; // once
    int furthest_ = 0; // of the steps that were done since the player came
    std::vector<unsigned> demoCards_;
};

} // namespace UI
