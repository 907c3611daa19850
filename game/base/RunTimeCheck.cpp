/*
 * Measures the time between two calls with the same tag, whose start lies in s_mapRunTime. The
 * switch is off at first, and while it is off neither call does anything.
 */
#include "game/base/RunTimeCheck.h"

#include "engine/base/Log.h"

#include <chrono>
#include <map>
#include <string>

namespace Base {

using Clock = std::chrono::steady_clock;

static bool s_bRunTime_Check_Open;
static std::map<std::string, Clock::time_point, std::less<>> s_mapRunTime;

void setRunTime_Check_State(bool on)
{
    s_bRunTime_Check_Open = on;
}

bool getRunTime_Check_State()
{
    return s_bRunTime_Check_Open;
}

void RunTime_Check_Begin(const char* tag)
{
    if (s_bRunTime_Check_Open)
        s_mapRunTime[tag] = Clock::now();
}

void RunTime_Check_End(const char* tag)
{
    const auto begun = s_mapRunTime.find(tag);
    if (!s_bRunTime_Check_Open || begun == s_mapRunTime.end())
        return;
    // The start stays in the map: a second end with this tag measures from the same begin, and a
    // new begin replaces it.
    const std::chrono::duration<double, std::milli> passed = Clock::now() - begun->second;
    engine::log(engine::LogLevel::Information, "---RunTime: %lf ms,  tag: %s", passed.count(), tag);
}

} // namespace Base
