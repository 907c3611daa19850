#include "game/base/TimeText.h"

#include "engine/base/FrameEnd.h"
#include "game/base/Convert.h"
#include "game/base/Format.h"

#include <ctime>

namespace Base {

constexpr long long hour = 60 * 60, aheadOfUtc = 8 * hour;

static std::tm chinaTime(long long seconds)
{
    const std::time_t shifted = seconds + aheadOfUtc;
    std::tm fields = {};
    gmtime_r(&shifted, &fields);
    return fields;
}

static std::string dayFormat = "%02d月%02d日", yearFormat = "%02d年";

void setDayFormats(const std::string& day, const std::string& year)
{
    dayFormat = day;
    yearFormat = year;
}

std::string FormatTime(long long milliseconds, bool withYear)
{
    const std::tm t = chinaTime(milliseconds / 1000);
    return (withYear ? format(yearFormat, t.tm_year + 1900) : "") + format(dayFormat, t.tm_mon + 1, t.tm_mday)
        + format(" %02d:%02d", t.tm_hour, t.tm_min);
}

long long dayOf(long long seconds)
{
    return (seconds + aheadOfUtc) / (24 * hour);
}

std::string FormatTimeToHour(long long seconds)
{
    return intToString(chinaTime(seconds).tm_hour);
}

std::string SecondsToHourMinute(unsigned seconds)
{
    const unsigned minutes = seconds / 60 + (seconds % 60 ? 1 : 0);
    return format("%02d:%02d", minutes / 60, minutes % 60);
}

std::string SecondsToMinuteSecond(unsigned seconds)
{
    return format("%02d:%02d:%02d", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

const char* timeToStringFormat(unsigned short seconds)
{
    const auto text = engine::Text::of(SecondsToMinuteSecond(seconds));
    engine::keepToEndOfFrame(text);
    return text->c_str();
}

} // namespace Base
