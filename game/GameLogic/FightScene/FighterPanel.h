#pragma once

#include "game/DBManager/common/Player/OtherPlayerInfoBase.h"
#include "game/UIManager/ControlAccess.h"

#include <string>

namespace UI {

// The controls that introduce a player beside his opponent. An id of 0 is none.
struct FighterControls {
    Id<KsImageControll> card = {}, rank = {};
    Id<KsLabelControll> name = {}, power = {};
    Id<KsImageControll> sex = {};
};

struct Fighter {
    const DB::CardInfoBase* card = nullptr;
    unsigned rank = 0, sex = 0;
    std::string name = {};
    unsigned long long power = 0;
};

void showFighter(
    const Fighter& fighter, const FighterControls& ids, const ControlAccess& place, float cardScale);
// The player himself, with the card that leads his line-up.
Fighter ownFighter();
Fighter otherFighter(const DB::OtherPlayerInfoBase& player);

} // namespace UI
