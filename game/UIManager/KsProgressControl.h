#pragma once

#include "game/UIManager/KsControllBase.h"

namespace UI {

// Shows as much of what lies in it as its value says, and moves to a new value over time. Layouts have
// KsProgressTimer; whoever needs this one makes it from a record of his own.
class KsProgressControl : public KsControllBase {
public:
    static constexpr int maximum = 100;

    void setProgressValueDirectly(int value);
    // `changed` is called whenever the value moves on.
    void setProgressValue(int target, float seconds = 0, engine::Callback<> changed = {});
    int getProgressValue() const { return value_; }

protected:
    bool doInitControll() override;
    void drawTree(engine::Painter& painter) override;

private:
    engine::Rect filled() const;

    int value_ = 0;
    engine::Timer moving_{ *this };
};

} // namespace UI
