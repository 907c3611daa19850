#pragma once

#include <string>

// Times as the player reads them. The game's clock is that of UTC+8 for everybody.
namespace Base {

std::string FormatTime(long long milliseconds, bool withYear); // "02月01日 04:00"
// How the player's language writes the month with the day, and the year before them.
void setDayFormats(const std::string& day, const std::string& year);
std::string FormatTimeToHour(long long seconds);
long long dayOf(long long seconds); // counted since 1970
std::string SecondsToHourMinute(unsigned seconds); // "01:05", begun minutes count in full
std::string SecondsToMinuteSecond(unsigned seconds); // "01:04:59"
const char* timeToStringFormat(unsigned short seconds); // the same, alive to the end of the frame

} // namespace Base
