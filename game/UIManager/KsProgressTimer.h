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
    // A part of a whole. Without a whole the bar is empty.
    void setShare(double part, double whole) { setPercentage(percentOf(part, whole)); }
    static float percentOf(double part, double whole)
    {
        return whole > 0 ? static_cast<float>(100 * part / whole) : 0;
    }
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
