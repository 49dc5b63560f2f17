#pragma once

#include <cstdint>

// The time by the server's clock, as far as it has told it. A phone's own may be hours off, and what is written down by
// it is read on other devices.
class ServerClock {
public:
    static void Learn(int64_t serverNowMs);
    static int64_t UnixMs();
    static int64_t UtcTicks();
};
