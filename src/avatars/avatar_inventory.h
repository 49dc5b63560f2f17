#pragma once

#include "shop/shop_errand.h"

#include <string>
#include <string_view>
#include <vector>

// What the player's avatar may wear, as the game server knows it, and the server's counter for more.
class PoolAvatarShopServerBridgeV1 {
public:
    using Done = shop::Done;

    static void Install(); // from now on what is bought is known, however late the answer comes
    static void RefreshInventory(const Done& done);
    // `done` runs while `who` is there.
    static void Purchase(const std::vector<std::string>& avatarIds, engine::Ref<engine::Object> who, const Done& done);
    static bool IsBuying();

    static std::string ReasonOf(const std::string& error); // in words for the player

    static bool HasServerInventory(); // of the account that is signed in now
    static bool IsServerOwned(std::string_view avatarId);
};
