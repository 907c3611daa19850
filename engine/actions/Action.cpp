/*
 * Turns elapsed seconds into progress; a duration of 0 gives 1.
 */
#include "engine/actions/Action.h"

namespace engine {

bool Action::goTo(double seconds)
{
    const double whole = duration();
    progress(whole > 0 ? static_cast<float>(seconds / whole) : 1);
    return seconds >= whole;
}

} // namespace engine
