#pragma once

#include "game/UIManager/KsContainerControl.h"

#include <vector>

namespace UI {

class KsCheckButton;

// A row of tabs: its check buttons, each with its page as the child that has tag 1. One of them is chosen;
// its page is shown. The layer hears of it in onTablistSelected, also when the first tab opens with the
// layer.
class KsTabList : public KsContainerControl {
public:
    static constexpr int pageTag = 1;

    // As if the player had touched the tab; nothing for an index without one.
    void setSelectedIndex(int index);
    // Shows the tab without telling the layer.
    void onTabSelected(int index);
    int getSelectedIndex() const { return selected_; }

    // Null when there is none.
    KsCheckButton* getTabByIndex(int index) const;
    KsControllBase* getSubTabRoot(int index) const;
    void setTabEnable(int index, bool enable);
    void setTabVisible(int index, bool visible);
    void enableAllTab(bool enable);
    void setTabString(int index, const std::string& text);

    void add(engine::RefPtr<engine::Node> child, int z = 0, int tag = noTag) override;

    bool touchBegan(const engine::Touch& touch) override;
    void touchMoved(const engine::Touch&) override { }
    void touchEnded(const engine::Touch& touch) override;

protected:
    void onInit() override { TouchedControl::onInit(); }
    void onInstall() override;
    bool onManagedEvent(KsButtonControll& button) override;

private:
    std::vector<engine::WeakPtr<KsCheckButton>> tabs_;
    int selected_ = 0;
};

} // namespace UI
