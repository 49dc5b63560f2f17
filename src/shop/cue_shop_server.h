#pragma once

#include "Online/wire/shop.h"

#include <functional>
#include <string_view>

// Buys, sells and chooses cues at the game server, one at a time. Balances and cues change only when the server says
// so. Every call is answered exactly once, refusals at once.
class PoolCueShopServerBridgeV72 {
public:
    using Done = std::function<void(const CueResult&)>;

    static void Install(); // from now on the server hears of each cue that the player takes
    static bool IsBusy();
    static void Purchase(std::string_view cueId, const Done& done);
    static void Sell(std::string_view cueId, const Done& done);
    static void Equip(std::string_view cueId, const Done& done);
};
