#pragma once

#include "game/UILayer/ColorLayerBase.h"

namespace UI {

// Base of the pop-ups: while one is visible, nothing behind it is touched. How it opens stands in its layout:
//
//     layer opens scale     everything grows from the middle over a dimmed page, which then darkens
//     layer opens zoom      the same, and it closes the same way
//     layer opens grow      everything grows over a backdrop that is dark at once
//     layer opens window    the first picture that has an id grows while the backdrop darkens, and back
//
// `closesBeside 1` there closes it with a touch beside its buttons, and `closes 1` at a button with that one;
// a button of the style `close` has it.
class ModelLayerBase : public ColorLayerBase {
public:
    ModelLayerBase();

    bool touchBegan(const engine::Touch& touch) override;

protected:
    void onInit() override;
    void close() override;

    // The openings and the ways back, for screens with a say in them.
    void onScaleInAction();
    void onScaleOutAction();
    void onGrowInAction();
    void onOpenModelLayerAction(Id<KsImageControll> image, engine::Color color, int opacity);
    void onCloseModelLayerAction(Id<KsImageControll> image);
    virtual void onExitLayerMyself() { ColorLayerBase::close(); }

private:
    Id<KsImageControll> window() const;
    void ignoreTouches();

    bool isClosing_ = false;
};

} // namespace UI
