#pragma once

#include "engine/core/event.h"

#include <cstdint>
#include <string>

// The device's copy of the player's coins and gold; the game server has the last word on both. Each balance stands
// under several keys, and the largest counts: never write one of them alone, or spent coins come back.
class PoolCurrency64 {
public:
    static int64_t GetCoins();
    static int64_t GetGold();
    static void SetCoins(int64_t value, bool saveNow);
    static void SetGold(int64_t value, bool saveNow);
    static int64_t AddCoins(int64_t amount, bool saveNow); // gives the new balance
    static int64_t AddGold(int64_t amount, bool saveNow);
    // All or nothing. `newBalance` is what the player has afterwards.
    static bool TrySpendCoins(int64_t amount, int64_t& newBalance, bool saveNow);
    static bool TrySpendGold(int64_t amount, int64_t& newBalance, bool saveNow);

    static engine::Event<> BalancesChanged; // after every write, whether or not the value is another
};

// A balance for small places: 999, 12.3K, 1.23M, 2.5B. It is cut and never rounded up, so that nobody is promised a
// coin that is not there.
std::string FormatWalletAmount(int64_t value);
