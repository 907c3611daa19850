#pragma once

namespace UI {

class KsControllBase;

// Makes a picture in the middle of the screen so large that nothing of the window stays empty.
void coverWindow(KsControllBase& picture);

} // namespace UI
