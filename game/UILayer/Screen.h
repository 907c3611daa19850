#pragma once

// Everything that the .cpp of a screen builds on.

#include "engine/actions/Action.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/GameLogic/common/UIMapInstance.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UILayer/ModelLayerBase.h"
#include "game/UILayer/ShadowLayerBase.h"
#include "game/UILayer/UILayerBase.h"
#include "game/UIManager/Controls.h"
#include "game/base/Screens.h"
