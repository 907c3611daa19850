#pragma once

#include <string>

namespace UI {

// A pop-up that opens by itself when a message comes, over any page of its own scene and nowhere else:
//
//     static const OpensOn opens(DB::OtherPlayerArrived, "OtherPlayer");
struct OpensOn {
    OpensOn(int message, const char* layer);
};

// The empty name when there is none.
const std::string& layerOpenedBy(int message);

} // namespace UI
