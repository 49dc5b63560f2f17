#pragma once

#include "shop/shop_errand.h"

// The game server's counter for cues. Balances, cues and batteries change only when the server says so.
class PoolCueShopServerBridgeV72 {
public:
    using Done = shop::Done;

    static void Install(); // from now on batteries are charged, and the server hears of each cue that the player takes
    // `done` runs while `who` is there.
    static void Purchase(const std::string& cueId, engine::Ref<engine::Object> who, const Done& done);
    static void Sell(const std::string& cueId, engine::Ref<engine::Object> who, const Done& done);
    // Charges the cue once it is paid for. Who has not signed in pays from the device's own wallet.
    static void Recharge(const std::string& cueId, int energyPack, engine::Ref<engine::Object> who, const Done& done);
    static void Equip(const std::string& cueId, const Done& done);
};
