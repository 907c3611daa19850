/*
 * Moves panels with short action sequences. popIn and flyAway stop what the panel was doing first,
 * so one can follow the other at any moment; popIn also restores the place and visibility that
 * flyAway changed.
 */
#include "game/GameLogic/motion/PanelMoves.h"

#include "engine/actions/Action.h"
#include "game/UILayer/LayerBase.h"

namespace UI {

void popIn(engine::Node& panel, engine::Point place)
{
    panel.stopActions();
    panel.setVisible(true);
    panel.setPosition(place);
    panel.setScale(0.05f);
    panel.run(engine::sequence({ engine::scaleTo(0.15f, 1.1f), engine::scaleTo(0.1f, 1) }));
}

void flyAway(engine::Node& panel, engine::Callback<> gone)
{
    panel.stopActions();
    panel.setScale(1);
    // Dips by 50 before it rises by 350, and is already hidden when the callback runs.
    panel.run(engine::sequence({ engine::moveBy(0.05f, { 0, -50 }), engine::moveBy(0.1f, { 0, 350 }),
        engine::hide(), engine::call(std::move(gone)) }));
}

void slideInPanels(const LayerBase& layer, int firstTag, int lastTag)
{
    constexpr float outside = -320, wait = 0.1f, rate = 0.3f;
    for (int tag = firstTag; tag <= lastTag; ++tag) {
        engine::Node* panel = layer.getChildNodeByTag(tag);
        // The present place is the goal, so the panels have to be at rest, and each tag in the
        // range needs a node. The third one starts after 0.2 seconds.
        const engine::Point place = panel->position();
        panel->setPosition({ outside, place.y });
        panel->run(engine::sequence({ engine::delay(wait * static_cast<float>(tag - firstTag)),
            engine::easeOut(engine::moveTo(1, place), rate) }));
    }
}

} // namespace UI
