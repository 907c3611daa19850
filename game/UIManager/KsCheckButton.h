#pragma once

#include "game/UIManager/KsButtonControll.h"

namespace UI {

// A button that is checked or not. Of a group only one is checked.
class KsCheckButton : public KsButtonControll {
public:
    static constexpr int noGroup = -1;

    bool getCheckState() const { return checked_; }
    // Changes this button alone and calls no hook.
    void setCheckState(bool checked);
    int group() const { return group_; }
    // What a click makes of the state: a button may refuse to be unchecked.
    bool stateAfterClick() const { return !checked_ || !mayUncheck_; }
    void unSelectBtnInGroup();

protected:
    bool doInitControll() override;
    int normalClip() const override;
    // A disabled one shows, too, whether it is checked.
    int firstClip() const override { return normalClip(); }
    void triggerSingleClick(LayerBase& layer) override;
    void triggerDoubleClick(LayerBase&) override { }

private:
    bool checked_ = true, mayUncheck_ = true;
    int group_ = noGroup;
};

} // namespace UI
