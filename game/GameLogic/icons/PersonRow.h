#pragma once

#include "game/DBManager/common/Player/OtherPlayerInfoBase.h"
#include "game/UIManager/Controls.h"

namespace UI {

// The controls that show another player; an id of 0 is none. The part `person` of a layout has all of them.
struct PersonControls {
    Id<KsImageControll> card = {}, stars = {}; // the leader of his line-up
    ControlId name = 0;
    Id<KsImageControll> sex = {}, rank = {}, vip = {}; // pictures
    ControlId man = 0, woman = 0; // instead of `sex`, a mark for each
    ControlId guild = 0, power = 0;
    Id<KsUserMNS> line = {}; // rank, name and sex in one
};

// Friends, members, opponents and those in a ranking look the same everywhere.
//
//     showPerson(cell, { .card = FriendMenu::Card, .name = FriendMenu::Name, .rank = FriendMenu::Rank },
//     friend);
void showPerson(const ControlAccess& place, const PersonControls& ids, const DB::OtherPlayerInfoBase& person);

// For a tap on him: what he tells of himself opens as soon as the server has sent it.
void lookAt(const DB::OtherPlayerInfoBase& person);

} // namespace UI
