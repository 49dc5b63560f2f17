#include "home/match_start.h"

#include "Online/online_runtime.h"
#include "app/home_bootstrap.h"
#include "app/level_access.h"
#include "app/level_scenes.h"
#include "app/prefs.h"
#include "engine/storage/preferences.h"
#include "home/account_level.h"
#include "profile/transaction_ledger.h"

#include <algorithm>

using engine::Preferences;
using Levels = PoolLevelAccessRequirements;

namespace {

void WriteMode(bool bothHere, int onlineLevel)
{
    VRXPrefsV1::SetInt(LaunchKeys::FriendOnDevice, bothHere);
    VRXPrefsV1::SetInt("VRK_PRACTICE_TWO_PLAYERS", bothHere);
    VRXPrefsV1::SetInt(LaunchKeys::OnlineMode, onlineLevel > 0);
    VRXPrefsV1::SetInt(LaunchKeys::FriendOnline, 0);
    VRXPrefsV1::SetInt(LaunchKeys::OnlineVenue, onlineLevel - 1);
}

} // namespace

void StartFriendMatch(PoolAppBootstrap& app, int level)
{
    if (level > 16) return;
    Levels::ClearTourEconomyMatch(false);
    WriteMode(true, 0);
    VRXPrefsV1::SetString("Vantrel.OpponentName", Preferences::GetString("Vantrel.PlayerName", "Player"));
    VRXPrefsV1::SetInt("Vantrel.OpponentLevel", std::clamp(PoolAccountLevelProgression::ResolveAccountLevel(), 1, 100));
    app.StartLevel(level);
}

std::string WhyNoPaidMatch(int level)
{
    const int64_t coins = Levels::GetCoinBalance();
    const bool hasPoints = Levels::GetWinnerBalance() >= Levels::GetWinnerRequired(level);
    if (!Levels::CanPlayLevel(level))
        return hasPoints && coins < Levels::GetCoinRequired(level) ? "Not enough coins" : "Level locked";
    return coins < Levels::GetEntryCoinCost(level) ? "Not enough coins" : "";
}

void EnterMatchWithoutFee(int level)
{
    Levels::ClearTourEconomyMatch(false); // what it costs and pays is settled elsewhere
    WriteMode(false, level);
    VRXPrefsV1::SetInt(LaunchKeys::FriendOnline, PoolOnlineRuntime::Ensure()->IsFriendlyRematchV181);
    VRXPrefsV1::SetInt("VRK_CONTROL_MODE", level % 2 == 0);
    LaunchLevelScene(level);
}

bool EnterFoundMatch(PoolAppBootstrap& app, int level)
{
    const int64_t coins = Levels::GetCoinBalance(), fee = Levels::GetEntryCoinCost(level);
    if (coins >= fee) {
        WriteMode(false, level);
        Levels::SetCoinBalance(coins - fee, false);
        Levels::MarkTourEconomyMatchStarted(level);
        const PoolOnlineRuntime& online = *PoolOnlineRuntime::Ensure();
        TransactionLedger::CapturePaidMatchEntryV3(online.matchId, online.opponent.name, level, int(fee),
                                                   Levels::GetWinCoinPayout(level));
        if (app.StartLevel(level)) return true;
        Levels::ClearTourEconomyMatch(false);
        Levels::SetCoinBalance(coins, true);
    }
    PoolOnlineRuntime& online = *PoolOnlineRuntime::Ensure();
    online.GiveUp("MATCH FOUND CANCEL");
    online.EndSessionLocal();
    return false;
}
