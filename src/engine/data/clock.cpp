/*
 * Reads the system clock as milliseconds, ticks or text, and converts between Unix milliseconds
 * and UTC text.
 */
#include "engine/data/clock.h"

#include <chrono>
#include <ctime>

namespace engine {

using namespace std::chrono;

int64_t UnixMilliseconds() { return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count(); }

int64_t UtcTicks()
{
    // Nanoseconds divided by 100 are ticks since 1970; the first term moves the start to the year
    // 1.
    return TicksFromUnixMs(0) + duration_cast<nanoseconds>(system_clock::now().time_since_epoch()).count() / 100;
}

std::string LocalTime(const char* format)
{
    const std::time_t now = std::time(nullptr);
    std::tm parts{};
    localtime_r(&now, &parts);
    char text[64];
    // A text that does not fit gives length 0, so the result is empty.
    return {text, std::strftime(text, sizeof text, format, &parts)};
}

std::string UtcText(int64_t unixMs)
{
    const std::time_t seconds = std::time_t(unixMs / 1000);
    std::tm utc{};
    gmtime_r(&seconds, &utc);
    char text[40];
    std::strftime(text, sizeof text, "%Y-%m-%dT%H:%M:%SZ", &utc);
    return text;
}

std::optional<int64_t> UnixMsFromUtcText(const std::string& text)
{
    std::tm utc{};
    // Only the part up to the seconds must match; whatever follows, such as "Z" or ".250Z", is not
    // looked at.
    const char* rest = strptime(text.c_str(), "%Y-%m-%dT%H:%M:%S", &utc);
    if (!rest) return std::nullopt;
    // timegm takes the parts as UTC, where mktime would apply the local time zone.
    return int64_t(timegm(&utc)) * 1000;
}

} // namespace engine
