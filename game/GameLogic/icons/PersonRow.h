#pragma once

#include "game/DBManager/common/Player/OtherPlayerInfoBase.h"
#include "game/UIManager/Controls.h"
#include "game/UIManager/PartControls.h"

namespace UI {

// Friends, members, opponents and those in a ranking look the same everywhere.
//
//     showPerson(cell, FriendMenu::FriendControls, friend);
//
// The part `person` of a layout gives these controls their places and names.
void showPerson(const ControlAccess& place, const PersonControls& ids, const DB::OtherPlayerInfoBase& person);

// A birthday travels as "1990年5月3日", whatever language he reads who has written it.
std::string birthdayText(const std::string& birthday);

// For a tap on him: what he tells of himself opens as soon as the server has sent it.
void lookAt(const DB::OtherPlayerInfoBase& person);

} // namespace UI
