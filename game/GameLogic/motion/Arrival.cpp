/*
 * Runs both motions side by side in the icon's parent, so an icon without a parent shows nothing.
 */
#include "game/GameLogic/motion/Arrival.h"

#include "engine/actions/Action.h"

namespace UI {

constexpr engine::Point way{ 0, 50 }, wayOut{ 0, 100 };
constexpr int flashes = 30, formerZ = 100;

void showArrival(KsImageControll* icon, engine::RefPtr<engine::Node> former)
{
    if (!icon || !icon->parent())
        return;
    // This has to come before the icon is moved down, since the former one takes over the place
    // where the icon rests.
    if (former) {
        former->setPosition(icon->position());
        former->setScale(icon->scaleX());
        former->run(engine::sequence({ engine::backIn(engine::moveBy(0.3f, wayOut)), engine::removeSelf() }));
        icon->parent()->add(std::move(former), formerZ);
    }
    icon->setPosition(icon->position() - way);
    icon->run(
        engine::sequence({ engine::elasticInOut(engine::moveBy(0.5f, way), 0.5f), engine::blink(1, 4) }));
    icon->setImageLight(true, 0, flashes);
}

} // namespace UI
