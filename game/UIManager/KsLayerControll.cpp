#include "game/Kestrin/Game/ControllData.h"
#include "game/UIManager/UIManager.h"

namespace UI {

// The root of a layer's controls.
class KsLayerControll : public KsControllBase {
    bool doInitControll() override
    {
        // The record's flag only says whether the scene opens with the layer.
        setVisible(true);
        stayAtOrigin();
        return true;
    }
};
REGISTER_CONTROL(ControlType::Layer, KsLayerControll)

} // namespace UI
