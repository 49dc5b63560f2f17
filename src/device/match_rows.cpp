// The ledger's rows of online matches. What was paid is noted at the start. The row is written by whatever comes first:
// the result on the table, or the server's receipt, which says what the match really cost or brought. So a match also
// has its row when the game ended before the match did.
#include "device/level_access.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "device/server_clock.h"
#include "device/transaction_ledger.h"
#include "engine/data/digest.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"
#include "table/rules/levels.h"
#include "wire/packet.h"

#include <algorithm>
#include <optional>

using engine::Preferences;
using Ledger = TransactionLedger;
using Levels = PoolLevelAccessRequirements;

namespace {

// What was paid for the match that is being played.
struct LiveMatchMoneyV3 {
    std::string accountId, matchId, currency, opponent;
    int level = 0, entryFee = 0, grossPayout = 0;
    RECORD(LiveMatchMoneyV3, accountId, matchId, currency, opponent, level, entryFee, grossPayout)
};

std::string AccountId() { return Preferences::GetString(prefs::AccountId); }

std::optional<LiveMatchMoneyV3> ReadMatchEntryV3(const std::string& matchId)
{
    auto entry = engine::FromJson<LiveMatchMoneyV3>(Preferences::GetString(prefs::PaidMatchEntry));
    if (!entry || matchId.empty() || entry->matchId != matchId || entry->accountId != AccountId()) return {};
    return std::move(entry.record);
}

void ApplyReceiptToRowV1(TransactionRow& row, const PoolOnlinePacket& receipt)
{
    row.serverSettlementRecorded = true;
    row.serverSettlementMessageV1.clear();
    if (receipt.result != "WIN" && receipt.result != "LOSS") {
        row.serverSettlementMessageV1 = engine::IsBlank(receipt.message)
                                            ? "No reward confirmed by server."
                                            : engine::CutUtf16(receipt.message, LongestTransactionText);
        row.matchEntryFee = 0;
        row.matchEntryRecorded = false;
    }
    row.matchNetAmount = CutToInt(receipt.settlementNetDeltaV1);
    row.matchNetRecorded = true;
    row.matchGrossPayout = std::max(CutToInt(receipt.winnerCoinsAwarded), 0);
}

// Adds the match to the totals, or takes it out again.
void Tally(MatchMoneyStatsV3& totals, const TransactionRow& row, int sign)
{
    const auto add = [sign](int64_t& total, int64_t amount) {
        total = std::max<int64_t>(total + sign * std::max<int64_t>(amount, 0), 0);
    };
    add(totals.confirmedMatches, 1);
    add(totals.entryCoins, row.matchEntryFee);
    if (row.amount < 1) return add(totals.lostNetCoins, -int64_t(row.matchNetAmount));
    add(totals.grossWonCoins, row.matchGrossPayout);
    add(totals.wonNetCoins, row.matchNetAmount);
}

} // namespace

MatchMoneyStatsV3 Ledger::LoadMatchMoneyStatsV3()
{
    const std::string text = Preferences::GetString(ScopedHistoryKey(ProfileHistoryUid()) + "_MatchMoney");
    return engine::FromJson<MatchMoneyStatsV3>(text).record.value_or(MatchMoneyStatsV3{.accountId = AccountId()});
}

void Ledger::CountConfirmedMatchMoneyV3(TransactionRow& row)
{
    if (!row.matchEntryRecorded || row.matchCurrency != CoinCurrency) return;
    MatchMoneyStatsV3 totals = LoadMatchMoneyStatsV3();
    Tally(totals, row, 1);
    VRXPrefsV1::SetString(ScopedHistoryKey(ProfileHistoryUid()) + "_MatchMoney", engine::ToJson(totals));
    row.localMoneyCounted = true;
}

bool Ledger::RemoveConfirmedMatchMoneyV3(TransactionRow& row)
{
    if (!row.localMoneyCounted) return false;
    MatchMoneyStatsV3 totals = LoadMatchMoneyStatsV3();
    Tally(totals, row, -1);
    VRXPrefsV1::SetString(ScopedHistoryKey(ProfileHistoryUid()) + "_MatchMoney", engine::ToJson(totals));
    row.localMoneyCounted = false;
    return true;
}

void Ledger::CapturePaidMatchEntryV3(const std::string& matchId, const std::string& opponent, int level, int fee,
                                     int prize)
{
    if (engine::IsBlank(matchId)) return;
    const LiveMatchMoneyV3 entry{
        AccountId(),      matchId,           std::string(CoinCurrency), opponent, rules::NearestVenue(level),
        std::max(fee, 0), std::max(prize, 0)};
    VRXPrefsV1::SetString(prefs::PaidMatchEntry, engine::ToJson(entry));
    VRXPrefsV1::Save();
}

std::optional<Ledger::PaidMatch> Ledger::FindUnfinished(const std::string& matchId)
{
    const auto entry = ReadMatchEntryV3(matchId);
    return entry ? std::optional<PaidMatch>({entry->opponent, entry->level, entry->grossPayout}) : std::nullopt;
}

void Ledger::RecordOnlineMatchTransactionV67(const std::string& matchId, bool won, const std::string& opponent,
                                             int level)
{
    TransactionStore store = LoadTransactionsStatic();
    const bool isKnown = std::any_of(store.rows.begin(), store.rows.end(), [&](const TransactionRow& row) {
        return IsMatchRow(row) && row.matchId == matchId;
    });
    if (matchId.empty() || isKnown) return;

    const auto entry = ReadMatchEntryV3(matchId);
    const bool isPaid = entry || Preferences::GetInt(prefs::MatchWasPaid) == 1;
    const int64_t fee = entry ? entry->entryFee : std::max(Levels::GetEntryCoinCost(level), 0);
    const int64_t payout = entry ? entry->grossPayout : std::max(Levels::GetWinCoinPayout(level), 0);
    const std::string name(engine::IsBlank(opponent) ? "Online Player" : engine::Trim(opponent));

    TransactionRow row;
    row.historyId = engine::NewGuid();
    row.currency = MatchCurrency;
    row.amount = won;
    row.message = "vs " + std::string(engine::CutUtf16(name, LongestTransactionText)) + "   LV " +
                  std::to_string(rules::NearestVenue(level));
    row.utcTicks = ServerClock::UtcTicks();
    row.matchId = matchId;
    row.matchCurrency = CoinCurrency;
    row.matchNetRecorded = true;
    row.matchNetAmount = isPaid ? CutToInt((won ? payout : 0) - fee) : 0;
    if (entry && entry->grossPayout > 0) { // the league's matches are no part of what matches won and lost
        row.matchEntryRecorded = true;
        row.matchEntryFee = entry->entryFee;
        row.matchGrossPayout = entry->grossPayout;
    }
    CountConfirmedMatchMoneyV3(row);
    store.rows.insert(store.rows.begin(), row);
    QueueHistoryRow(store, row);
    if (entry) VRXPrefsV1::DeleteKey(prefs::PaidMatchEntry);
    SaveTransactionHistory(store);
}

void Ledger::ApplyServerMatchSettlementV1(const PoolOnlinePacket& packet)
{
    if (!packet.hasSettlementReceiptV1 || engine::IsBlank(packet.matchId)) return;
    TransactionStore store = LoadTransactionsStatic();
    const auto row = std::find_if(store.rows.begin(), store.rows.end(), [&](const TransactionRow& of) {
        return IsMatchRow(of) && of.matchId == packet.matchId;
    });
    if (row == store.rows.end()) {
        const auto entry = ReadMatchEntryV3(packet.matchId);
        if (!entry) return;
        RecordOnlineMatchTransactionV67(packet.matchId, packet.result == "WIN", entry->opponent, entry->level);
        return ApplyServerMatchSettlementV1(packet);
    }
    const bool wasCounted = RemoveConfirmedMatchMoneyV3(*row);
    ApplyReceiptToRowV1(*row, packet);
    if (wasCounted) CountConfirmedMatchMoneyV3(*row);
    QueueHistoryRow(store, *row);
    SaveTransactionHistory(store);
}
