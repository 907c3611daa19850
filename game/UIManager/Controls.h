#pragma once

// All kinds of controls that screens ask for.

#include "game/UIManager/KsAnimationControll.h"
#include "game/UIManager/KsButtonControll.h"
#include "game/UIManager/KsCheckButton.h"
#include "game/UIManager/KsImageControll.h"
#include "game/UIManager/KsLabelControll.h"
#include "game/UIManager/KsScale9SpriteControl.h"
#include "game/UIManager/KsTableView.h"
#include "game/UIManager/KsToggleImage.h"
#include "game/UIManager/UIManager.h"
