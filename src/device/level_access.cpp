#include "device/level_access.h"

#include "device/account_session.h"
#include "device/number_keys.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "device/remote_level_economy.h"
#include "device/wallet.h"
#include "engine/core/math.h"
#include "engine/storage/preferences.h"
#include "table/rules/levels.h"
#include "wire/level_economy.h"

#include <algorithm>
#include <cstdio>
#include <limits>

namespace {

int Cut(int64_t value) { return int(std::min<int64_t>(value, std::numeric_limits<int>::max())); }

constexpr std::string_view WinnerTexts[] = {prefs::OlderWinners64, prefs::Winners64};
constexpr std::string_view WinnerNumbers[] = {prefs::OlderWinners, prefs::Winners};
constexpr MirroredCount Winners{WinnerTexts, WinnerNumbers};

std::string verifiedWinnerUid;
int64_t verifiedWinner = 0;

float Progress(int64_t balance, int required)
{
    return required < 1 ? 1 : engine::Clamp01(float(double(balance) / required));
}

} // namespace

engine::Event<> PoolLevelAccessRequirements::WinnerBalanceChangedV182;

int PoolLevelAccessRequirements::GetWinnerRequired(int level)
{
    if (const auto* remote = PoolLevelEconomyRemoteV6::Find(level)) return Cut(remote->winnerRequired);
    if (level == 1 || level == 4) return BuiltInPrices(level).winnerRequired;
    char key[48];
    std::snprintf(key, sizeof key, "VRX_LEVEL_%02d_WINNER_REQUIRED", level);
    return std::max(engine::Preferences::GetInt(key, BuiltInPrices(level).winnerRequired), 0);
}

int PoolLevelAccessRequirements::GetCoinRequired(int level) { return BuiltInPrices(level).coinRequired; }

int PoolLevelAccessRequirements::GetEntryCoinCost(int level)
{
    const auto* remote = PoolLevelEconomyRemoteV6::Find(level);
    return remote ? Cut(remote->entryCost) : GetCoinRequired(level);
}

int PoolLevelAccessRequirements::GetWinCoinPayout(int level)
{
    const auto* remote = PoolLevelEconomyRemoteV6::Find(level);
    return remote ? Cut(remote->winnerCoins) : BuiltInPrices(level).coinPayout;
}

int PoolLevelAccessRequirements::GetWinWinnerReward(int level)
{
    const auto* remote = PoolLevelEconomyRemoteV6::Find(level);
    return remote ? Cut(std::max<int64_t>(remote->winnerPoints, 0)) : BuiltInPrices(level).winnerReward;
}

bool PoolLevelAccessRequirements::HasVerifiedWinnerV182()
{
    return VantrelSocialAuthRuntime::HasAuthenticatedSession() &&
           verifiedWinnerUid == VantrelSocialAuthRuntime::Current().userId;
}

int64_t PoolLevelAccessRequirements::GetWinnerBalance()
{
    if (HasVerifiedWinnerV182()) return verifiedWinner;
    return VantrelSocialAuthRuntime::HasAuthenticatedSession() ? 0 : Winners.Read();
}

void PoolLevelAccessRequirements::SetWinnerBalance(int64_t value, bool saveNow)
{
    const int64_t old = GetWinnerBalance();
    const int64_t now = HasVerifiedWinnerV182() ? verifiedWinner : std::max<int64_t>(value, 0);
    Winners.Write(now);
    if (saveNow) VRXPrefsV1::Save();
    if (old != now) WinnerBalanceChangedV182.Raise();
}

bool PoolLevelAccessRequirements::ObserveServerWinnerV182(const std::string& uid, int64_t value, bool saveNow)
{
    if (uid.find_first_not_of(" \t") == uid.npos || uid != VantrelSocialAuthRuntime::Current().userId) return false;
    const int64_t old = GetWinnerBalance();
    verifiedWinnerUid = uid;
    verifiedWinner = std::max<int64_t>(value, 0);
    Winners.Write(verifiedWinner);
    if (saveNow) VRXPrefsV1::Save();
    if (old != verifiedWinner) WinnerBalanceChangedV182.Raise();
    return true;
}

bool PoolLevelAccessRequirements::ReapplyServerWinnerV182()
{
    if (!HasVerifiedWinnerV182()) return false;
    Winners.Write(verifiedWinner);
    return true;
}

void PoolLevelAccessRequirements::ClearServerWinnerV182()
{
    verifiedWinnerUid.clear();
    verifiedWinner = 0;
}

void PoolLevelAccessRequirements::ResetWinnerSessionV182()
{
    ClearServerWinnerV182();
    WinnerBalanceChangedV182 = {};
}

int64_t PoolLevelAccessRequirements::GetCoinBalance() { return PoolCurrency64::GetCoins(); }
void PoolLevelAccessRequirements::SetCoinBalance(int64_t value, bool saveNow)
{
    PoolCurrency64::SetCoins(value, saveNow);
}

int PoolLevelAccessRequirements::ResolveHighestPlayableLevel()
{
    const int64_t winners = GetWinnerBalance(), coins = GetCoinBalance();
    int level = 0;
    while (level < rules::VenueCount && winners >= GetWinnerRequired(level + 1) && coins >= GetCoinRequired(level + 1))
        ++level;
    return level;
}

bool PoolLevelAccessRequirements::IsClosed(int level)
{
    const auto* remote = PoolLevelEconomyRemoteV6::Find(level);
    return remote && !remote->enabled;
}

bool PoolLevelAccessRequirements::CanPlayLevel(int level)
{
    return rules::IsVenue(level) && !IsClosed(level) && ResolveHighestPlayableLevel() >= level;
}

float PoolLevelAccessRequirements::WinnerProgress01(int level, int64_t balance)
{
    return Progress(balance, GetWinnerRequired(level));
}

float PoolLevelAccessRequirements::CoinProgress01(int level, int64_t balance)
{
    return Progress(balance, GetCoinRequired(level));
}

void PoolLevelAccessRequirements::MarkTourEconomyMatchStarted(int level)
{
    VRXPrefsV1::SetInt(prefs::MatchWasPaid, 1);
    VRXPrefsV1::SetInt(prefs::PaidLevel, rules::NearestVenue(level));
}

void PoolLevelAccessRequirements::ClearTourEconomyMatch(bool saveNow)
{
    VRXPrefsV1::SetInt(prefs::MatchWasPaid, 0);
    VRXPrefsV1::SetInt(prefs::PaidLevel, 0);
    if (saveNow) VRXPrefsV1::Save();
}
