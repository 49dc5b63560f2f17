#pragma once

#include "engine/core/event.h"
#include "wire/transaction.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct PoolOnlinePacket;

// One account's rows, newest first, and those that the server doesn't know yet.
struct TransactionStore {
    std::vector<TransactionRow> rows, pending;
    RECORD(TransactionStore, rows, pending)
};

// What paid matches have brought and cost on this device.
struct MatchMoneyStatsV3 {
    std::string accountId;
    int64_t confirmedMatches = 0, wonNetCoins = 0, lostNetCoins = 0, entryCoins = 0, grossWonCoins = 0;
    RECORD(MatchMoneyStatsV3, accountId, confirmedMatches, wonNetCoins, lostNetCoins, entryCoins, grossWonCoins)
};

// The player's history of coins, gold and online matches, kept for each account on this device and, through the game
// server, beyond it. It only writes down: whoever changes a balance does so first and tells it here.
class TransactionLedger {
public:
    static TransactionStore LoadTransactionsStatic(); // of whoever is signed in
    static void RecordTransaction(std::string_view currency, int64_t amount, std::string_view message);

    // An online match, from its entry fee to the server's word on the money, which may come before or after the result.
    static void CapturePaidMatchEntryV3(const std::string& matchId, const std::string& opponent, int level, int fee,
                                        int prize);
    static void RecordOnlineMatchTransactionV67(const std::string& matchId, bool won, const std::string& opponent,
                                                int level);
    struct PaidMatch {
        std::string opponent;
        int level = 0, prize = 0; // none: a match of the league, which pays when its week ends
    };
    static std::optional<PaidMatch>
    FindUnfinished(const std::string& matchId); // that was begun here: nobody saw its end
    static void ApplyServerMatchSettlementV1(const PoolOnlinePacket& receipt);
    static MatchMoneyStatsV3 LoadMatchMoneyStatsV3();

    // The exchange with the server. False: the rows are of another account than the one that is signed in.
    static std::vector<std::string> PendingHistoryUpload(const std::string& uid);
    static bool MergeAccountHistory(const std::string& uid, const std::vector<std::string>& downloaded,
                                    const std::vector<std::string>& acknowledged, bool& hasMore);

    // Wins, losses and the like, as the server counts them. One that it left out keeps its last value.
    static void ApplyAccountMatchStat(const std::string& uid, const std::string& stat, int value, bool present);
    static int ReadAccountMatchStat(const std::string& stat);

    // Before another account is noted as the one that the server knew last.
    static void MigrateLegacyProfileHistory();

    static engine::Event<> Changed;
    // Of each row that the server has added since this device has looked last.
    static inline std::function<void(const TransactionRow&)> hearNews = [](const TransactionRow&) {};

private:
    static std::string ProfileHistoryUid(); // empty: nobody is signed in, and nothing is uploaded
    static std::string ScopedHistoryKey(const std::string& uid);
    static TransactionStore ReadHistory(const std::string& uid);
    static void WriteHistory(const std::string& uid, TransactionStore& store);
    static void SaveTransactionHistory(TransactionStore& store);
    static void TrimTransactionHistoryV4(TransactionStore& store);
    static void QueueHistoryRow(TransactionStore& store, const TransactionRow& row);
    static bool MergeHistoryRow(TransactionStore& store, TransactionRow incoming);
    static void NewestFirst(TransactionStore& store);
    static void TakeOlderRows(const std::string& owner);
    static void CountConfirmedMatchMoneyV3(TransactionRow& row);
    static bool RemoveConfirmedMatchMoneyV3(TransactionRow& row); // false: it was not counted
};
