/*
 * Keeps two balances in the device's prefs and shortens amounts for display. The public functions
 * hand Coins or Gold to shared helpers, and every write passes through Set, which stores, saves if
 * asked, and then raises BalancesChanged.
 */
#include "device/wallet.h"

#include "device/number_keys.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/data/text.h"

#include <algorithm>
#include <limits>

namespace {

constexpr std::string_view CoinTexts[] = {prefs::OlderCoins64, prefs::Coins64};
constexpr std::string_view CoinNumbers[] = {prefs::Coins, prefs::OlderCoins};
constexpr std::string_view GoldTexts[] = {prefs::Gold64};
constexpr std::string_view GoldNumbers[] = {prefs::Gold};
constexpr MirroredCount Coins{CoinTexts, CoinNumbers}, Gold{GoldTexts, GoldNumbers};

void Set(const MirroredCount& balance, int64_t value, bool saveNow)
{
    // A negative value is stored as 0.
    balance.Write(std::max<int64_t>(value, 0));
    if (saveNow) VRXPrefsV1::Save();
    // Raised after the write, so that a listener that reads the balance finds the new one.
    PoolCurrency64::BalancesChanged.Raise();
}

int64_t Add(const MirroredCount& balance, int64_t amount, bool saveNow)
{
    const int64_t now = balance.Read();
    // Adding stops at the largest int64 instead of overflowing: with room for 5, an amount of 20
    // adds 5. A negative amount adds 0.
    const int64_t room = std::numeric_limits<int64_t>::max() - now;
    Set(balance, now + std::clamp<int64_t>(amount, 0, room), saveNow);
    return balance.Read();
}

bool TrySpend(const MirroredCount& balance, int64_t amount, int64_t& newBalance, bool saveNow)
{
    // Filled in before the first return, so the caller gets a balance on refusal too.
    const int64_t before = newBalance = balance.Read();
    if (amount <= 0) return true;
    if (before < amount) return false;
    Set(balance, before - amount, saveNow);
    newBalance = balance.Read();
    if (newBalance == before - amount) return true;
    // Some key kept its old value: the spend did not take, so nothing is spent.
    Set(balance, before, true);
    // The way back was saved whatever saveNow says, and raised BalancesChanged a second time.
    newBalance = before;
    return false;
}

} // namespace

engine::Event<> PoolCurrency64::BalancesChanged;

int64_t PoolCurrency64::GetCoins() { return Coins.Read(); }
int64_t PoolCurrency64::GetGold() { return Gold.Read(); }
void PoolCurrency64::SetCoins(int64_t value, bool saveNow) { Set(Coins, value, saveNow); }
void PoolCurrency64::SetGold(int64_t value, bool saveNow) { Set(Gold, value, saveNow); }
int64_t PoolCurrency64::AddCoins(int64_t amount, bool saveNow) { return Add(Coins, amount, saveNow); }
int64_t PoolCurrency64::AddGold(int64_t amount, bool saveNow) { return Add(Gold, amount, saveNow); }

bool PoolCurrency64::TrySpendCoins(int64_t amount, int64_t& newBalance, bool saveNow)
{
    return TrySpend(Coins, amount, newBalance, saveNow);
}

bool PoolCurrency64::TrySpendGold(int64_t amount, int64_t& newBalance, bool saveNow)
{
    return TrySpend(Gold, amount, newBalance, saveNow);
}

std::string FormatWalletAmount(int64_t value)
{
    static constexpr struct {
        int64_t unit, step; // the step is the last decimal
        const char* letter;
    } Sizes[] = {{1'000'000'000, 10'000'000, "B"}, {1'000'000, 10'000, "M"}, {1000, 100, "K"}};
    value = std::max<int64_t>(value, 0);
    // Whole division does the cutting: 1,234,567 / 10,000 is 123, and 123 / 100 gives 1.23M. The
    // largest unit must come first, or millions would be told in K.
    for (const auto& [unit, step, letter] : Sizes)
        if (value >= unit) return engine::UpToDecimals(double(value / step) / double(unit / step), 2) + letter;
    return std::to_string(value);
}
