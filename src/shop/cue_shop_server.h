#pragma once

#include "wire/shop.h"

#include <functional>
#include <string>

// Buys, sells and chooses cues at the game server, one at a time. Balances and cues change only when the server says
// so. Every call is answered exactly once, refusals at once.
class PoolCueShopServerBridgeV72 {
public:
    using Done = std::function<void(const CueResult&)>;

    static void Install(); // from now on the server hears of each cue that the player takes
    static bool IsBusy();
    static void Purchase(const std::string& cueId, const Done& done);
    static void Sell(const std::string& cueId, const Done& done);
    // Charges the cue once it is paid for. Who has not signed in pays from the device's own wallet.
    static void Recharge(const std::string& cueId, int energyPack, const Done& done);
    static void Equip(const std::string& cueId, const Done& done);
};
