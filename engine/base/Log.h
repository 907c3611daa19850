#pragma once

#include <string_view>

namespace engine {

enum class LogLevel { Debug, Information, Error };

// Writes a line of any length to the log; may be called from every thread.
[[gnu::format(printf, 2, 3)]] void log(LogLevel level, const char* format, ...);

// Tests read the log through a listener; null takes it away. It hears lines of all threads, one at a time.
using LogListener = void (*)(LogLevel level, std::string_view line);
void setLogListener(LogListener listener);

// Logs where a check failed and returns whether it held; the program goes on.
bool checked(bool held, const char* file, const char* function, int line);

} // namespace engine

#define ENGINE_CHECK(condition) ::engine::checked(static_cast<bool>(condition), __FILE__, __func__, __LINE__)
