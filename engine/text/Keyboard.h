#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"

union SDL_Event;

namespace engine {

class TextField;

// The field that the keyboard serves, or null.
TextField* openField();
// Closes whichever field is open.
void closeKeyboard();
bool keyboardOpen();
// Told when the keyboard comes and goes.
void setKeyboardWatcher(Callback<bool> watcher);

// The frame calls it.
void closeHiddenField();
// Gives the open field what is typed; false when the event is not for it.
bool keyboardTakes(const SDL_Event& event);
// A press beside the open field closes it, before anything else hears of the press.
void keyboardPressed(Point onStage);
// What text fields open and close with; null is none.
void keyboardServes(TextField* field);

} // namespace engine
