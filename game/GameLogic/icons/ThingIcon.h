#pragma once

#include "game/DBManager/common/Thing.h"
#include "game/UILayer/ListContent.h"

namespace UI {

// The controls that show things, one id for each thing; what is left out is not shown. The part `thing` of a
// layout has all of them.
struct ThingControls {
    ControlIds icon = {}, name = {}, count = {};
    ControlIds mark = {}; // tells formulas and pieces of cards from the rest
    ControlIds line = {}; // the name and the count together
    ControlIds frame = {}; // lies around the others
};

// Prizes, prices, goods and attachments look the same everywhere. Places without a thing are hidden, and so
// is a thing that the tables do not know.
//
//     showThings(*this, { .icon = Gift::Icon, .name = Gift::Name, .count = Gift::Count }, gifts);
//
// `scale` is that of a card's icon (see CardIcon.h); the others are as large.
constexpr float thingScale = 0.5f;
void showThings(const ControlAccess& place, const ThingControls& ids, const std::vector<DB::Thing>& things,
    float scale = thingScale, const char* countFormat = "X %d");
void showThing(const ControlAccess& place, const ThingControls& ids, const DB::Thing& thing,
    float scale = thingScale, const char* countFormat = "X %d");
void loadThingIcon(const DB::Thing& thing, KsImageControll* icon, float scale);

} // namespace UI
