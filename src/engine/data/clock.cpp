#include "engine/data/clock.h"

#include <chrono>

namespace engine {

using namespace std::chrono;

int64_t UnixMilliseconds() { return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count(); }

int64_t UtcTicks()
{
    return TicksFromUnixMs(0) + duration_cast<nanoseconds>(system_clock::now().time_since_epoch()).count() / 100;
}

} // namespace engine
