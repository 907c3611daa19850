#pragma once

namespace UI {

// Whether the talk that comes before a step of the tutorial has ended. Until then the step is not shown.
inline bool noviceTalkFinished = false;

} // namespace UI
