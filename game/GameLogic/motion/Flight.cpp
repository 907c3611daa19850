/*
 * Makes a new control from the icon's data, places it over the icon in the layer's coordinates and
 * lets it remove itself at the end of its flight. The caller gets a plain pointer, which must not
 * be used after that.
 */
#include "game/GameLogic/motion/Flight.h"

#include "game/GameLogic/motion/Effect.h"
#include "game/Kestrin/Game/ControllData.h"
#include "game/UIManager/UIManager.h"
#include "game/base/ScreenPlace.h"

namespace UI {

constexpr float lowest = 140, highest = 750;
constexpr int front = 1000;

KsImageControll* flyCopy(LayerBase& layer, const KsControllBase* icon, engine::Point target)
{
    const engine::Point start = icon ? layer.fromStage(icon->toStage({})) : engine::Point();
    // The height limits are converted to window coordinates before they are compared with the
    // icon's place.
    if (!icon || !icon->isOnStage() || start.y <= Base::toWin({ 0, lowest }).y
        || start.y >= Base::toWin({ 0, highest }).y)
        return nullptr;
    const auto record = icon->coloneControlData();
    // Keeps the copy from sharing the icon's id on the layer.
    record->id = 0;
    const engine::RefPtr<KsImageControll> copy =
        dynamic_cast<KsImageControll*>(UIManager::generateControl(&layer, record, {}).get());
    copy->setPosition(start);
    // The whole flight takes 0.8 seconds. The icon dips by 15 and rises by 35, so it hangs 20
    // above its start before it leaves.
    copy->run(engine::sequence({ engine::moveBy(0.1f, { 0, -15 }),
        engine::together({ engine::moveBy(0.15f, { 0, 35 }), engine::scaleBy(0.15f, 1.2f) }),
        engine::delay(0.2f),
        engine::together({ engine::moveTo(0.35f, target), engine::scaleTo(0.35f, 0.1f) }),
        engine::call(&layer, [&layer, target] { playEffect(layer, "Starplay", target); }),
        engine::removeSelf() }));
    layer.addChildToLayer(copy, front);
    return copy.get();
}

} // namespace UI
