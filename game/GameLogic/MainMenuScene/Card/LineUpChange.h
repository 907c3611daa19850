#pragma once

namespace UI {

// After a hero took the selected place of the line-up: he speaks up, and the page is shown. False, and
// nothing happens, when the place is empty.
bool showLineUpChange(int page);

// For a card that is looked at over another page: the message tells what became of it. The card chooser
// answers it itself.
void followLineUpChange(int message);

} // namespace UI
