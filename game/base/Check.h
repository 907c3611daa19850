#pragma once

#include "engine/base/Log.h"

// As ENGINE_CHECK, with a message that says what is wrong: GAME_CHECK(file, "%s is missing", name).
#define GAME_CHECK(condition, ...)                                                                           \
    (static_cast<bool>(condition)                                                                            \
        || (::engine::log(::engine::LogLevel::Error, "Assert failed: " __VA_ARGS__), ENGINE_CHECK(false)))
