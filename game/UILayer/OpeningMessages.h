#pragma once

#include <string>

namespace UI {

// A pop-up that opens by itself when a message comes, over any page of its own scene and nowhere else:
//
//     static const OpensOn opens(DB::OtherPlayerArrived, "OtherPlayer");
//
// Or what opens from any page of the main menus, unless one of them takes the message and opens it itself:
//
//     static const OpensOn opens(DB::FightersArrived, enterFight);
struct OpensOn {
    OpensOn(int message, const char* layer);
    OpensOn(int message, void (*open)());
};

// The empty name when there is none.
const std::string& layerOpenedBy(int message);
void openFromMenus(int message);

} // namespace UI
