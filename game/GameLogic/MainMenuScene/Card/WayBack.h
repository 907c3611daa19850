#pragma once

#include <initializer_list>

namespace UI {

// Remembers which page has opened the present one. From its own pages, such as those that choose its cards,
// it only comes back.
void rememberOpener(std::initializer_list<int> ownPages);
// Back to it, when it is one of these, else to the last of them.
void showOpener(std::initializer_list<int> openers);

// The pages about rebirths lead where setReincarnationReturn says.
enum RebirthReturn : unsigned char { ToMainMenu, ToLineUp, ToCardBag };
void leaveRebirth();

} // namespace UI
