#pragma once

#include "engine/lists/ScrollView.h"
#include "game/UIManager/KsControllBase.h"

namespace UI {

// A window onto content that is larger than itself. Screens fill it.
class KsScrollViewControl : public KsControllBase {
public:
    engine::ScrollView& view() { return *view_; }

protected:
    bool doInitControll() override;
    void onInit() override { engine::touches().setPriority(*view_, getPriorityValue()); }

private:
    engine::RefPtr<engine::ScrollView> view_;
};

} // namespace UI
