/*
 * Writes one log line for a socket event, with local time, descriptor, call and reason; errors and
 * a close by the other side share the level Information and differ in the last word.
 */
#include "game/NetManager/socket/SocketLog.h"

#include "engine/base/Log.h"

#include <ctime>
#include <system_error>

namespace net {

void SocketLog::error(int descriptor, const char* call, int error)
{
    const std::time_t now = std::time(nullptr);
    std::tm t = {};
    localtime_r(&now, &t);
    char time[32] = "";
    std::strftime(time, sizeof time, "%Y-%m-%d %H:%M:%S", &t);
    const std::string reason = error ? std::generic_category().message(error) : "closed by the other side";
    engine::log(engine::LogLevel::Information, "%s :: fd %d :: %s: %d %s (%s)", time, descriptor, call, error,
        reason.c_str(), error ? "Error" : "Info");
}

} // namespace net
