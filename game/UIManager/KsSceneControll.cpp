#include "game/Kestrin/Game/ControllData.h"
#include "game/UIManager/UIManager.h"

namespace UI {

// A whole scene among the controls of another one.
class KsSceneControll : public KsControllBase { };
REGISTER_CONTROL(ControlType::Scene, KsSceneControll)

} // namespace UI
