#pragma once

#include "game/UIManager/KsControllBase.h"

namespace UI {

// A window whose content slides in from one side, and out again. No layout makes one: whoever needs it does so
// from a record of his own.
class KsCutScreenControl : public KsControllBase {
public:
    void showCutScreen(bool show, bool animated, engine::Callback<> ended = {});
    bool isShown() const { return shown_; }

    // What is added slides, too.
    void add(engine::RefPtr<engine::Node> child, int z = 0, int tag = noTag) override;

protected:
    bool doInitControll() override;

private:
    engine::RefPtr<engine::Node> content_;
    bool shown_ = true;
};

} // namespace UI
