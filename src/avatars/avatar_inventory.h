#pragma once

#include "wire/shop.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// What the player's avatar may wear, as the game server knows it, and the server's counter for more.
class PoolAvatarShopServerBridgeV1 {
public:
    using Done = std::function<void(const AvatarResult&)>; // runs in any case

    static void RefreshInventory(const Done& done);
    static void Purchase(const std::vector<std::string>& avatarIds, const Done& done);

    static std::string ReasonOf(const std::string& error); // in words for the player

    static bool HasServerInventory(); // of the account that is signed in now
    static bool IsServerOwned(std::string_view avatarId);
};
