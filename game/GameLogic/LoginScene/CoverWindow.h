#pragma once

namespace UI {

class KsControllBase;

// Makes a picture of the design's size so large that nothing of the window stays empty.
void coverWindow(KsControllBase& picture);

} // namespace UI
