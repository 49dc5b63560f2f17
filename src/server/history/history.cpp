#include "server/history/history.h"

#include "engine/data/clock.h"
#include "wire/packet.h"

#include <algorithm>
#include <cstdlib>

namespace server {

namespace {

constexpr size_t LongestRow = 4096; // as text; its own phone never writes one half as long

} // namespace

History::History(Database& database, Sessions& sessions, Clock& clock)
    : database(database), sessions(sessions), clock(clock)
{
    sessions.On(message::OwnHistory, [this](const auto& userId, const auto& packet) { Sync(userId, packet); });
}

void History::Add(const std::string& userId, std::string_view currency, int64_t amount, const std::string& message)
{
    Transaction transaction(database);
    Keep(userId, MoneyRow(currency, amount, message, engine::TicksFromUnixMs(clock.Now())));
    DropOldest(userId);
    transaction.Commit();
}

void History::AddChange(const std::string& what, const Account& before, const Account& now)
{
    if (now.coins != before.coins) Add(now.userId, CoinCurrency, now.coins - before.coins, what);
    if (now.gold != before.gold) Add(now.userId, GoldCurrency, now.gold - before.gold, what);
}

// A row that changes gets a new revision, so that other phones hear of it.
void History::Keep(const std::string& userId, const TransactionRow& row)
{
    const std::string key = HistoryRowKey(row), text = engine::ToJson(row);
    {
        auto known = database.Select("SELECT row FROM history WHERE user_id = ?1 AND row_key = ?2", userId, key);
        if (known.Next()) {
            const std::string knownText = known.Text(0);
            const auto old = engine::FromJson<TransactionRow>(knownText);
            if (knownText == text || (old && HistoryRowQuality(*old) > HistoryRowQuality(row))) return;
        }
    }
    database.Run("INSERT OR REPLACE INTO history (user_id, row_key, is_match, ticks, row) VALUES (?1, ?2, ?3, ?4, ?5)",
                 userId, key, int64_t(IsMatchRow(row)), row.utcTicks, text);
}

void History::DropOldest(const std::string& userId)
{
    for (const int64_t isMatch : {0, 1})
        database.Run("DELETE FROM history WHERE user_id = ?1 AND is_match = ?2 AND revision NOT IN (SELECT revision "
                     "FROM history WHERE user_id = ?1 AND is_match = ?2 ORDER BY ticks DESC LIMIT ?3)",
                     userId, isMatch, int64_t(isMatch ? TransactionMatchRetentionV4 : TransactionOtherRetentionV4));
}

void History::Sync(const std::string& userId, const PoolOnlinePacket& packet)
{
    Transaction transaction(database);
    for (size_t i = 0; i < std::min(packet.historyRows.size(), HistoryUploadBatchSize); ++i) {
        if (packet.historyRows[i].size() > LongestRow) continue;
        const auto row = engine::FromJson<TransactionRow>(packet.historyRows[i]);
        if (row && IsSoundRow(*row)) Keep(userId, *row);
    }
    DropOldest(userId);
    transaction.Commit();

    PoolOnlinePacket answer;
    answer.type = message::History;
    answer.seq = packet.seq;
    answer.playerId = userId;
    int64_t revision = std::strtoll(packet.val.c_str(), nullptr, 10);
    size_t bytes = 0;
    for (auto rows = database.Select("SELECT revision, row FROM history WHERE user_id = ?1 AND revision > ?2 "
                                     "ORDER BY revision",
                                     userId, revision);
         rows.Next();) {
        std::string row = rows.Text(1);
        bytes += row.size();
        if (answer.historyRows.size() == HistoryUploadBatchSize || bytes > HistoryBatchBytes) {
            sessions.Send(userId, answer);
            answer.historyRows.clear();
            bytes = row.size();
        }
        answer.historyRows.push_back(std::move(row));
        revision = rows.Whole(0);
    }
    answer.historyDone = true;
    answer.val = std::to_string(revision);
    sessions.Send(userId, std::move(answer));
}

} // namespace server
