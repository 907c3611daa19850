/*
 * Opens and closes pop-ups with the motion that their layout asks for, and keeps touches from what
 * lies behind them. onInit makes the layer modal and starts the opening; close runs the way back
 * for zoom and window, and closes at once otherwise. Both ways back call ignoreTouches first and
 * end in onExitLayerMyself, which does the actual closing.
 */
#include "game/UILayer/ModelLayerBase.h"

#include "engine/actions/Action.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UIManager/KsImageControll.h"

#include <algorithm>

namespace UI {

constexpr float openSeconds = 0.6f, imageSeconds = 0.5f;
constexpr int openingOpacity = 100, backdropOpacity = 200;

ModelLayerBase::ModelLayerBase()
{
    setLayerType(LayerType::Modal);
}

void ModelLayerBase::onInit()
{
    setTouchFlag(true);
    ColorLayerBase::onInit();
    engine::touches().setModal(*this, true);
    switch (opening()) {
    case LayerData::OpensScale:
    case LayerData::OpensZoom:
        setBackColor({ 0, 0, 0 }, openingOpacity);
        return onScaleInAction();
    case LayerData::OpensGrow:
        return onGrowInAction();
    case LayerData::OpensWindow:
        return onOpenModelLayerAction(window(), { 0, 0, 0 }, backdropOpacity);
    }
}

// While it grows, a touch beside its buttons is the second tap of the finger that has opened it.
bool ModelLayerBase::touchBegan(const engine::Touch& touch)
{
    // Returning true claims the touch without passing it on, so it cannot close the layer while
    // that grows or leaves.
    return visible() && (isClosing_ || scaleX() < 1 || ColorLayerBase::touchBegan(touch));
}

// From now on it takes each touch before its buttons do.
void ModelLayerBase::ignoreTouches()
{
    isClosing_ = true;
    engine::touches().cancelInside(*this);
    // Lower is served first: a Modal layer's controls have -40, so the layer moves to -41.
    engine::touches().setPriority(*this, getCtrlPriorityByLayer(getLayerType()) - 1);
}

void ModelLayerBase::close()
{
    if (opening() == LayerData::OpensWindow)
        onCloseModelLayerAction(window());
    else if (opening() == LayerData::OpensZoom)
        onScaleOutAction();
    else
        ColorLayerBase::close();
}

Id<KsImageControll> ModelLayerBase::window() const
{
    const auto& controls = layout()->children;
    const auto isWindow = [](const auto& record) {
        return record->type == ControlType::Image && record->id != 0;
    };
    // The first direct child that is an image with an id, or id 0 when there is none.
    const auto found = std::ranges::find_if(controls, isWindow);
    return { found == controls.end() ? ControlId(0) : (*found)->id };
}

void ModelLayerBase::onScaleInAction()
{
    setScale(0);
    // One after the other: the backdrop darkens only once the layer has its full size.
    run(engine::popOut(
        engine::sequence({ engine::scaleTo(openSeconds, 1), engine::fadeTo(openSeconds, backdropOpacity) })));
}

void ModelLayerBase::onScaleOutAction()
{
    // Checked before ignoreTouches, since a layer that stays open must keep its buttons working.
    if (isForOthers())
        return;
    ignoreTouches();
    setScale(1);
    run(engine::popOut(engine::sequence({ engine::scaleTo(openSeconds, 0), engine::fadeTo(openSeconds, 0),
        engine::call(engine::Callback<>(this, &ModelLayerBase::onExitLayerMyself)) })));
}

void ModelLayerBase::onGrowInAction()
{
    setBackColor({ 0, 0, 0 }, backdropOpacity);
    setScale(0);
    run(engine::popOut(engine::scaleTo(0.8f, 1)));
}

void ModelLayerBase::onOpenModelLayerAction(Id<KsImageControll> image, engine::Color color, int opacity)
{
    KsImageControll* control = getImageById(image);
    if (!control)
        return;
    control->setScale(0);
    control->run(engine::popOut(engine::scaleTo(imageSeconds, 1)));
    setBackColor(color, 0);
    run(engine::fadeTo(imageSeconds, opacity));
}

void ModelLayerBase::onCloseModelLayerAction(Id<KsImageControll> image)
{
    KsImageControll* control = getImageById(image);
    if (!control || isForOthers())
        return;
    ignoreTouches();
    // The picture takes 0.2 + 0.3 s, as long as imageSeconds, so it vanishes just as the backdrop
    // has faded and the layer closes.
    control->run(
        engine::sequence({ engine::backOut(engine::scaleTo(0.2f, 1.1f)), engine::scaleTo(0.3f, 0) }));
    run(engine::sequence({ engine::fadeTo(imageSeconds, 0),
        engine::call(engine::Callback<>(this, &ModelLayerBase::onExitLayerMyself)) }));
}

} // namespace UI
