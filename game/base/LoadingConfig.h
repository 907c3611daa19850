#pragma once

#include "engine/base/Callback.h"

namespace UI {

// How an answer is waited for.
struct LoadingConfig {
    float timeOut = 5; // seconds
    float showDelay = 2; // seconds until the spinner shows
    engine::Callback<> timedOut; // after the last time-out

    void onTimeOut() const { timedOut(); }
};

} // namespace UI
