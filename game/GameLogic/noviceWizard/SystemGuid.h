#pragma once

#include "game/GameLogic/noviceWizard/GuidingLayer.h"
#include "names/Tables.h"

namespace UI {

// Leads through a feature that has just opened: a box explains it, then the steps begin in the main menu. It
// waits until the player has come back from his fight and has seen what he got there.
class SystemGuideLayer : public GuidingLayer {
public:
    SystemGuideLayer();
    // The first step of a guide begins it.
    void ShowNovice(int step);
    // The guides that have not begun yet, in the order of the table.
    std::vector<unsigned> getUnFinishSystemGuide() const;
    // The card of the line-up whose level began the guide, or -1.
    int getCardUpIndex() const { return cardUpIndex_; }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

private:
    void onInstall() override { hideStep(); }
    void onReceiveNotifyBoxMsg(unsigned box, int button, engine::Object*, engine::Object*) override;

    Target target() const override;
    void showStep() override;
    void hideStep() override;
    void endStep() override;
    void onIdle(float seconds) override;

    // Those whose first row answers true begin, one after the other.
    template <class Begins> void expect(Begins begins);
    void expectGuidesOfLevel();
    void startNext();
    void explain(SysNoviceDataBase row);

    bool explaining_ = false;
    int cardUpIndex_ = -1;
    unsigned playerLevel_ = 0; // as it was last seen
    std::vector<unsigned> expected_; // since the player came
};

} // namespace UI
