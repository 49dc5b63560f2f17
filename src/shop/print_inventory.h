#pragma once

#include "shop/shop_errand.h"

#include <string>
#include <string_view>

// The game server's counter for table prints. Until it has told which ones the account owns, none can be bought.
class VRXMobileTablePrintServerBridgeV355014C {
public:
    using Done = shop::Done;

    static void RefreshInventory(const Done& done); // for whoever may have missed the account's news
    // `done` runs while `who` is there.
    static void Purchase(std::string_view printId, engine::Ref<engine::Object> who, const Done& done);
    static void Sell(std::string_view printId, engine::Ref<engine::Object> who, const Done& done);
    static void Equip(std::string_view printId, const Done& done);

    static bool HasInventory();
    static bool IsOwned(std::string_view printId);
};

// What this device knows of the account's prints.
struct PrintsOnDevice {
    static std::string Selected(); // empty: none
    static void Select(const std::string& printId);
    static void TakeFromAccount(std::string_view ownedCsv, std::string_view selectedId);
    static bool IsOwned(std::string_view printId);
};
