/*
 * Looks up the touch priorities of a layer type and of its controls in one table.
 */
#include "game/UILayer/LayerType.h"

#include <algorithm>
#include <iterator>

namespace UI {

struct Priorities {
    int type, control, layer;
};
// In each row the controls stand 10 below their layer and so are served before it, as -40 and -30
// for Modal. The first row must stay first, being the fallback.
constexpr Priorities priorities[] = {
    { 0, 200, 210 },
    { 1, 200, 210 },
    { 2, -20, -10 },
    { 3, -40, -30 },
    { 4, -60, -50 },
    { 5, -80, -70 },
    { 6, -100, -90 },
    { 7, -200, -190 },
    { 8, -80, -70 },
    { 13, -80, -70 },
    { 9, -200, -190 },
    { 11, -40, -30 },
};

// An unknown type is served like a plain one.
static const Priorities& prioritiesOf(LayerType type)
{
    const auto* found = std::ranges::find(priorities, static_cast<int>(type), &Priorities::type);
    return found == std::end(priorities) ? priorities[0] : *found;
}

int getCtrlPriorityByLayer(LayerType type)
{
    return prioritiesOf(type).control;
}

int getLayerPriorityByLayer(LayerType type)
{
    return prioritiesOf(type).layer;
}

} // namespace UI
