#pragma once

#include "engine/core/event.h"

#include <cstdint>
#include <string>

// What each of the sixteen levels asks and pays: winner points and coins to hold, the entry fee, the prize. The
// server's table wins over the built-in one, level by level. The winner balance that unlocks levels is the server's:
// while somebody is signed in, nothing that stands on the device counts until the server has told it.
class PoolLevelAccessRequirements {
public:
    static int GetWinnerRequired(int level);
    static int GetCoinRequired(int level);
    static int GetEntryCoinCost(int level);
    static int GetWinCoinPayout(int level);
    static int GetWinWinnerReward(int level);

    static int64_t GetWinnerBalance();
    static void SetWinnerBalance(int64_t value, bool saveNow); // a value told by the server stays
    // False for a blank account or one that is not signed in.
    static bool ObserveServerWinnerV182(const std::string& uid, int64_t value, bool saveNow);
    static bool ReapplyServerWinnerV182();
    static void ClearServerWinnerV182();
    static void ResetWinnerSessionV182(); // at the start of the process
    static bool HasVerifiedWinnerV182();
    static int64_t GetCoinBalance();
    static void SetCoinBalance(int64_t value, bool saveNow);

    // A level opens when it and all levels below it are met.
    static int ResolveHighestPlayableLevel(); // 0 to 16
    static bool IsClosed(int level);          // by the server, for everybody
    static bool CanPlayLevel(int level);
    static float WinnerProgress01(int level, int64_t balance);
    static float CoinProgress01(int level, int64_t balance);

    // Tells the match's end whether an entry fee was paid for it.
    static void MarkTourEconomyMatchStarted(int level);
    static void ClearTourEconomyMatch(bool saveNow);

    static engine::Event<> WinnerBalanceChangedV182;
};
