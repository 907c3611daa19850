#pragma once

namespace UI {

// Selects the touch priorities of a layer and of its controls.
enum class LayerType {
    Plain = 0,
    Shadow = 2,
    Modal = 3,
    LevelUp = 4,
    Box = 5,
    TimedBox = 6,
    Gain = 7,
    FullBagBox = 8,
    Speaker = 11,
    SystemBox = 13,
};

// Lower ones are served first.
int getCtrlPriorityByLayer(LayerType type);
int getLayerPriorityByLayer(LayerType type);

} // namespace UI
