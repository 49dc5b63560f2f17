#pragma once

#include "wire/shop.h"

#include <functional>
#include <string_view>

// The player's table prints as the game server knows them, and its counter for them. Until an inventory has come, no
// print counts as owned at the server and none can be bought.
class VRXMobileTablePrintServerBridgeV355014C {
public:
    using Done = std::function<void(const PrintResult&)>;

    static void RefreshInventory(const Done& done);
    static void Purchase(std::string_view printId, const Done& done);
    static void Sell(std::string_view printId, const Done& done);
    static void Equip(std::string_view printId, const Done& done);

    static bool IsBusy();
    static bool HasInventory();
    static bool IsOwned(std::string_view printId);
    static bool IsSelected(std::string_view printId);
};

// What this device remembers of prints, between two answers of the server.
struct PrintsOnDevice {
    static std::string Selected(); // empty: none
    static void Select(const std::string& printId);
    // At each sign-in, or the next player would have the last one's.
    static void TakeFromAccount(std::string_view ownedCsv, std::string_view selectedId);
    static bool IsOwned(std::string_view printId);
};
