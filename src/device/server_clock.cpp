#include "device/server_clock.h"

#include "engine/core/per_run.h"
#include "engine/data/clock.h"

namespace {

int64_t aheadMs = 0; // of this device
const engine::PerRun run(aheadMs);

} // namespace

void ServerClock::Learn(int64_t serverNowMs) { aheadMs = serverNowMs - engine::UnixMilliseconds(); }
int64_t ServerClock::UnixMs() { return engine::UnixMilliseconds() + aheadMs; }
// To the tick: what is written down in one millisecond keeps its order.
int64_t ServerClock::UtcTicks()
{
    return engine::UtcTicks() + engine::TicksFromUnixMs(aheadMs) - engine::TicksFromUnixMs(0);
}
