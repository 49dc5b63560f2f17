#include "server/rewards/claims.h"

#include "engine/data/clock.h"
#include "engine/data/text.h"
#include "wire/refusals.h"

#include <random>

namespace server {

namespace {

constexpr int64_t FreeCoinsAmount = 200, FreeCoinsEveryMs = 4 * 3'600'000, SpinEveryMs = engine::DayMs;
constexpr size_t LongestRequestId = 64;

// One second later than the truth: a phone that sees the moment as already past would ask again without a pause.
std::string NextTime(int64_t ms) { return engine::UtcText(ms + 1999); }

const std::vector<SpinPrize>& Prizes()
{
    static const std::vector<SpinPrize> prizes = [] {
        static constexpr int64_t Coins[] = {50, 100, 150, 200, 250, 300, 400, 500, 750, 1000};
        static constexpr int64_t Gold[] = {1, 2, 3, 5, 10, 25};
        std::vector<SpinPrize> all;
        for (int index = 0; index < 36; ++index) {
            SpinPrize prize{.index = index};
            if (index % 6 == 5) {
                prize.kind = "gold";
                prize.amount = Gold[index / 6];
                prize.chancePercent = 1;
            } else {
                prize.kind = "coins";
                prize.amount = Coins[(index * 7) % 10];
                prize.chancePercent = index == 0 ? 0.5f : 93.5f / 29;
            }
            if (index == 0) prize.amount = 5000;
            prize.id = "spin_" + std::to_string(index);
            prize.label = engine::Grouped(prize.amount) + (prize.kind == "gold" ? " GOLD" : " COINS");
            all.push_back(std::move(prize));
        }
        return all;
    }();
    return prizes;
}

int DrawPrize()
{
    static std::random_device random;
    std::vector<double> chances;
    for (const SpinPrize& prize : Prizes()) chances.push_back(prize.chancePercent);
    return std::discrete_distribution<int>(chances.begin(), chances.end())(random);
}

bool IsRequestId(const std::string& id) { return !id.empty() && id.size() <= LongestRequestId; }

} // namespace

FreeCoinsRecord Claims::Describe(const Account& account)
{
    const int64_t now = clock.Now();
    FreeCoinsRecord record;
    record.ok = true;
    record.canClaim = clock.HasCome(account.nextFreeCoinsMs, FreeCoinsEveryMs);
    record.amount = FreeCoinsAmount;
    record.serverNowUtc = engine::UtcText(now);
    record.nextClaimAtUtc = record.canClaim ? record.serverNowUtc : NextTime(account.nextFreeCoinsMs);
    record.coinsAfter = std::to_string(account.coins);
    record.goldAfter = std::to_string(account.gold);
    record.lastRequestId = account.lastFreeCoinsRequest;
    return record;
}

FreeCoinsRecord Claims::FreeCoins(const std::string& userId) { return Describe(accounts.Find(userId).value()); }

FreeCoinsRecord Claims::ClaimFreeCoins(const std::string& userId, const std::string& requestId)
{
    bool paid = false, replayed = false;
    const Account account = accounts.Change(userId, [&](Account& a) {
        replayed = IsRequestId(requestId) && a.lastFreeCoinsRequest == requestId;
        if (replayed || !IsRequestId(requestId) || !clock.HasCome(a.nextFreeCoinsMs, FreeCoinsEveryMs)) return;
        paid = true;
        const Account before = a;
        a.coins += FreeCoinsAmount;
        a.nextFreeCoinsMs = clock.Now() + FreeCoinsEveryMs;
        a.lastFreeCoinsRequest = requestId;
        history.AddChange("Free coins", before, a);
    });
    FreeCoinsRecord record = Describe(account);
    record.requestId = requestId;
    record.replayed = replayed;
    if (paid || replayed) return record;
    record.ok = false;
    record.error = IsRequestId(requestId) ? RefusalCode("FREE_COINS_COOLDOWN") : RefusalCode("INVALID_REQUEST");
    record.message = FindRefusal(record.error)->rewards;
    return record;
}

DailySpinRecord Claims::DescribeWheel(const Account& account)
{
    const int64_t now = clock.Now();
    DailySpinRecord record;
    record.ok = record.configured = record.enabled = true;
    record.canSpin = clock.HasCome(account.nextDailySpinMs, SpinEveryMs);
    record.serverNowUtc = engine::UtcText(now);
    record.nextSpinAtUtc = record.canSpin ? record.serverNowUtc : NextTime(account.nextDailySpinMs);
    record.coinsAfter = std::to_string(account.coins);
    record.goldAfter = std::to_string(account.gold);
    record.rewards = Prizes();
    if (!account.lastDailySpinRequest.empty())
        record.lastSpin = LastSpin{account.lastDailySpinRequest, Prizes()[size_t(account.lastDailySpinPrize)]};
    return record;
}

DailySpinRecord Claims::DailySpin(const std::string& userId) { return DescribeWheel(accounts.Find(userId).value()); }

DailySpinRecord Claims::Spin(const std::string& userId, const std::string& requestId)
{
    const Account account = accounts.Change(userId, [&](Account& a) {
        const bool isReady = clock.HasCome(a.nextDailySpinMs, SpinEveryMs);
        if (!IsRequestId(requestId) || a.lastDailySpinRequest == requestId || !isReady) return;
        const Account before = a;
        a.lastDailySpinRequest = requestId;
        a.lastDailySpinPrize = DrawPrize();
        a.nextDailySpinMs = clock.Now() + SpinEveryMs;
        const SpinPrize& prize = Prizes()[size_t(a.lastDailySpinPrize)];
        (prize.kind == "gold" ? a.gold : a.coins) += prize.amount;
        history.AddChange("Daily Spin", before, a);
    });
    DailySpinRecord record = DescribeWheel(account);
    record.requestId = requestId;
    if (IsRequestId(requestId) && account.lastDailySpinRequest == requestId) {
        record.rewardIndex = account.lastDailySpinPrize;
        record.reward = record.lastSpin->reward;
        return record;
    }
    record.ok = false;
    record.code = RefusalCode("DAILY_SPIN_COOLDOWN");
    record.message = FindRefusal(record.code)->rewards;
    return record;
}

} // namespace server
