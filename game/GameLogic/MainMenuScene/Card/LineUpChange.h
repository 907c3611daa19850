#pragma once

namespace UI {

class LayerBase;

// After a hero took the selected place of the line-up: he speaks up, and the page is shown. False, and
// nothing happens, when the place is empty.
bool showLineUpChange(int page);

// For a pop-up that shows a card over another page: when the message tells that the line-up has changed, it ends and
// leads on. The card chooser leads on itself.
void followLineUpChange(LayerBase& popUp, int message);

} // namespace UI
