#include "lobby/match_start.h"

#include "device/account_level.h"
#include "device/level_access.h"
#include "device/level_scenes.h"
#include "device/match_request.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "device/transaction_ledger.h"
#include "engine/data/log.h"
#include "engine/storage/preferences.h"
#include "kit/wallet_effects.h"
#include "online/match/online_match.h"
#include "online/online_runtime.h"
#include "table/rules/levels.h"
#include "wire/messages.h"

#include <algorithm>

using engine::Preferences;
using Levels = PoolLevelAccessRequirements;

void StartFriendMatch(int level)
{
    if (!rules::IsVenue(level)) return;
    Levels::ClearTourEconomyMatch(false);
    MatchRequest{.bothHere = true}.Write();
    VRXPrefsV1::SetString(prefs::OpponentName, Preferences::GetString(prefs::PlayerName, "Player"));
    VRXPrefsV1::SetInt(prefs::OpponentLevel, std::clamp(PoolAccountLevelProgression::ResolveAccountLevel(), 1, 100));
    engine::LogInfo({"VANTREL SELF PLAY V129: Level ", level,
                     " | 0 Coin | same local player controls both sides | no bot | no matchmaking."});
    LaunchLevelScene(level);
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
    const OnlineMatch& match = PoolOnlineRuntime::Ensure()->match;
    const bool amongFriends = match.IsFriendlyRematchV181;
    if (match.IsReturn && !amongFriends && !match.IsLegendTournamentMatch())
        Levels::MarkTourEconomyMatchStarted(level); // it was paid before the game was closed
    MatchRequest{.level = level, .isOnline = true, .amongFriends = amongFriends}.Write();
    VRXPrefsV1::SetInt(prefs::MatchControlMode, level % 2 == 0);
    const int chosen = Preferences::GetInt(prefs::TourLevel, 1);
    LaunchLevelScene(level);
    VRXPrefsV1::SetInt(prefs::TourLevel, chosen); // the home stands there again afterwards
}

bool EnterFoundMatch(int level)
{
    if (PoolOnlineRuntime::Ensure()->match.IsDecided()) { // one of the two has cancelled: nobody pays
        EnterMatchWithoutFee(level);
        return true;
    }
    const int64_t coins = Levels::GetCoinBalance(), fee = Levels::GetEntryCoinCost(level);
    if (coins < fee)
        engine::LogWarning("VANTREL ONLINE: balance changed while matchmaking; cancelling match start.");
    else {
        MatchRequest{.level = level, .isOnline = true}.Write();
        VRXWalletDeltaFxV1::Announce(0, 0); // now it has left
        Levels::SetCoinBalance(coins - fee, false);
        Levels::MarkTourEconomyMatchStarted(level);
        const PoolOnlineRuntime& online = *PoolOnlineRuntime::Ensure();
        engine::LogInfo({"VANTREL ONLINE: match found id=", online.match.matchId, " seat=", online.match.localSeat,
                         " opponent=", online.match.opponent.name, ". Loading Level ", level, "."});
        TransactionLedger::CapturePaidMatchEntryV3(online.match.matchId, online.match.opponent.name, level, int(fee),
                                                   Levels::GetWinCoinPayout(level));
        if (LaunchLevelScene(level)) return true;
        Levels::ClearTourEconomyMatch(false);
        Levels::SetCoinBalance(coins, true);
    }
    PoolOnlineRuntime& online = *PoolOnlineRuntime::Ensure();
    online.match.GiveUp(reason::NeverBegan);
    online.match.EndSessionLocal();
    return false;
}
