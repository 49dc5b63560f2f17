#pragma once

#include "Online/wire/celebrations.h"
#include "Online/wire/packet.h"

#include <functional>
#include <string_view>
#include <vector>

// How often the player can still set off each celebration. Only the game server knows: nothing is kept on the device.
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
    static void Purchase(std::string_view celebrationId, const Done& done);
    static void Use(std::string_view celebrationId, const Done& done);
    static bool IsBusy();
};
