#pragma once

#include "game/UIManager/KsControllBase.h"

namespace engine {
class ProgressBar;
}

namespace UI {

// A bar that fills from one side.
class KsProgressTimer : public KsControllBase {
public:
    // From 0 to 100.
    void setPercentage(float percentage);
    float getPercentage() const;
    // For a way of filling that no record knows: where it begins, and how it grows to each side.
    void setMidPoint(engine::Point point);
    void setBarChangeRate(engine::Point rate);
    // On the bar, such as engine::progressTo.
    void runProgressAction(engine::RefPtr<engine::Action> action);
    void stopProgressAction();

protected:
    bool doInitControll() override;
    void onSpriteChange() override { }

private:
    engine::RefPtr<engine::ProgressBar> bar_;
};

} // namespace UI
