#pragma once

#include "engine/base/RefPtr.h"

namespace engine {

// Keeps an object alive until the running frame is over: screens, actions and timers remove themselves from
// inside their own callbacks, and go on using their members until these return.
void keepToEndOfFrame(RefPtr<Object> object);

// Lets go of everything that was kept, and of what that adds in turn.
void releaseKept();

} // namespace engine
