#pragma once

#include "wire/celebrations.h"

#include <functional>
#include <string_view>
#include <vector>

// How often the player can still set off each celebration. Only the game server counts them. The device remembers those
// that were taken from the account and never seen, because the answer was lost or the match was over: they can be set
// off once more, and the server isn't asked again.
class PoolCelebrationInventory {
public:
    static int64_t GetQuantity(std::string_view celebrationId);
    static void ApplyServerInventory(const std::vector<PoolCelebrationInventoryItem>& items); // all there are
    static void ApplyServerQuantity(std::string_view celebrationId, int64_t quantity);
};

// The server's counter for celebrations: each purchase adds one, each use takes one away.
class PoolCelebrationServerBridge {
public:
    using Done = std::function<void(const CelebrationResult&)>; // runs in any case
    using Play = std::function<bool(const CelebrationResult&)>; // the same, and tells whether the player sees it
    static void Purchase(std::string_view celebrationId, const Done& done);
    static void Use(std::string_view celebrationId, const Play& play);
    static bool IsBusy();
};
