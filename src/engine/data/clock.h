#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace engine {

int64_t UnixMilliseconds(); // UTC, the machine's clock
int64_t UtcTicks();         // of 100 ns, since the first day of the year 1

inline constexpr int64_t DayMs = 24 * 3'600'000;
inline constexpr int64_t TicksPerSecond = 10'000'000;
constexpr int64_t TicksFromUnixMs(int64_t ms) { return 621355968000000000 + ms * 10000; }
constexpr int64_t UnixMsFromTicks(int64_t ticks) { return (ticks - 621355968000000000) / 10000; }

std::string LocalTime(const char* format);                         // now, as strftime has it
std::string UtcText(int64_t unixMs);                               // "2026-01-31T12:00:00Z"
std::optional<int64_t> UnixMsFromUtcText(const std::string& text); // parts of a second are passed over

} // namespace engine
