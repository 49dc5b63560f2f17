#pragma once

#include "engine/data/record.h"

#include <string>
#include <string_view>

// One line of a player's ledger: a change of coins or gold, or an online match. Game and server exchange it as the text
// of this record and compare the texts, so the order of its fields counts.
struct TransactionRow {
    std::string historyId, currency; // one of the three below
    int amount = 0;                  // of a match: 1 when it was won
    bool amount64Recorded = false;
    int64_t amount64 = 0;
    std::string message;
    int64_t utcTicks = 0;
    std::string matchId;
    bool matchNetRecorded = false;
    std::string matchCurrency;
    int matchNetAmount = 0; // prize less fee
    bool matchEntryRecorded = false;
    int matchEntryFee = 0, matchGrossPayout = 0;
    bool localMoneyCounted = false, serverSettlementRecorded = false;
    std::string serverSettlementMessageV1; // for a match that was settled without a winner's reward

    RECORD(TransactionRow, historyId, currency, amount, amount64Recorded, amount64, message, utcTicks, matchId,
           matchNetRecorded, matchCurrency, matchNetAmount, matchEntryRecorded, matchEntryFee, matchGrossPayout,
           localMoneyCounted, serverSettlementRecorded, serverSettlementMessageV1)
};

constexpr std::string_view CoinCurrency = "C", GoldCurrency = "G", MatchCurrency = "MATCH";
constexpr int TransactionMatchRetentionV4 = 100, TransactionOtherRetentionV4 = 125; // rows that are kept of each kind
constexpr size_t HistoryUploadBatchSize = 24, HistoryBatchBytes = 45'056;           // of one message, either way
constexpr size_t LongestTransactionText = 200;                                      // in units of UTF-16

// A change of coins or gold, with an id of its own.
TransactionRow MoneyRow(std::string_view currency, int64_t amount, std::string_view message, int64_t utcTicks);
int CutToInt(int64_t amount); // for the fields that hold less
inline bool IsMatchRow(const TransactionRow& row) { return row.currency == MatchCurrency; }

// A ledger holds one row for each key. Of two copies the one that knows more counts.
inline std::string HistoryRowKey(const TransactionRow& row)
{
    return IsMatchRow(row) && !row.matchId.empty() ? "m:" + row.matchId : "t:" + row.historyId;
}
inline int HistoryRowQuality(const TransactionRow& row)
{
    const bool settled = row.serverSettlementRecorded || !row.serverSettlementMessageV1.empty();
    return 4 * settled + 2 * row.matchEntryRecorded + row.matchNetRecorded;
}

// Whether a row that came over the wire can stand in a ledger.
inline bool IsSoundRow(const TransactionRow& row)
{
    constexpr int64_t LastTickOfTheYear9999 = 3'155'378'975'999'999'999;
    return !row.historyId.empty() && row.utcTicks > 0 && row.utcTicks <= LastTickOfTheYear9999;
}
