/*
 * Formats a line in full, then under one lock hands it to the listener or else writes it to
 * stderr.
 */
#include "engine/base/Log.h"

#include <cstdarg>
#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <string>

namespace engine {

static std::mutex lock;
static LogListener listener;
// `DEBUG=1 ./play` brings them back.
static const bool showsDebugLines = std::getenv("DEBUG") != nullptr;

void log(LogLevel level, const char* format, ...)
{
    va_list arguments, again;
    va_start(arguments, format);
    // Measuring uses up the first list, so the writing call needs its own copy.
    va_copy(again, arguments);
    std::string line(std::vsnprintf(nullptr, 0, format, arguments), '\0');
    // The extra byte takes the closing null, which falls on the string's own.
    std::vsnprintf(line.data(), line.size() + 1, format, again);
    va_end(again);
    va_end(arguments);

    static const char* const names[] = { "debug", "info", "error" };
    // Held during the listener's call too, so a listener must not log or replace itself: the mutex
    // is not recursive.
    const std::lock_guard guard(lock);
    if (listener)
        listener(level, line);
    else if (level != LogLevel::Debug || showsDebugLines)
        std::fprintf(stderr, "[%s] %s\n", names[static_cast<int>(level)], line.c_str());
}

void setLogListener(LogListener newListener)
{
    const std::lock_guard guard(lock);
    listener = newListener;
}

bool checked(bool held, const char* file, const char* function, int line)
{
    if (!held)
        log(LogLevel::Error, "%s function:%s line:%d", file, function, line);
    return held;
}

} // namespace engine
