#pragma once

#include "game/UIManager/ControlId.h"

namespace UI {

// What the parts of layouts hold that the code takes together; an id of 0 is none. The packer fills them, in this
// order: `person Sender Card 12 Name 13` is SenderControls.
struct PersonControls {
    Id<KsImageControll> card = {}, stars = {}; // the leader of his line-up
    ControlId name = 0;
    Id<KsImageControll> sex = {}, rank = {}, vip = {}; // pictures
    ControlId man = 0, woman = 0; // instead of `sex`, a mark for each
    ControlId guild = 0, power = 0;
    Id<KsUserMNS> line = {}; // rank, name and sex in one
};

struct ChangeControls {
    Id<KsImageControll> rise = {}, fall = {}; // one of them is shown
    ControlId number = 0;
};

struct NoticeControls {
    Id<KsImageControll> icon = {};
    ControlId text = 0, period = 0, more = 0;
};

struct OfferControls {
    Id<KsImageControll> picture = {}, tag = {};
    ControlId name = 0, left = 0, text = 0;
    ControlId plate = 0, coin = 0; // of its price
    Id<KsLabelControll> price = {};
    ControlId strike = 0, less = 0;
    Id<KsLabelControll> newPrice = {};
    ControlId period = 0, contents = 0, buy = 0;
    Id<KsAnimationControll> glow = {};
};

} // namespace UI
