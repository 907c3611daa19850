#include "game/Kestrin/Game/ControllData.h"
#include "game/UIManager/UIManager.h"

namespace UI {

// Holds a place for the controls inside it, and shows nothing itself.
class KsDummyControll : public KsControllBase { };
REGISTER_CONTROL(ControlType::Dummy, KsDummyControll)

} // namespace UI
