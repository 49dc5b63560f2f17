#include "device/transaction_ledger.h"

#include "device/account_session.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "device/server_clock.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"

#include <algorithm>

using engine::Preferences;
using Ledger = TransactionLedger;

engine::Event<> Ledger::Changed;

std::string Ledger::ProfileHistoryUid()
{
    if (!VantrelSocialAuthRuntime::HasAuthenticatedSession()) return {};
    return std::string(engine::Trim(VantrelSocialAuthRuntime::Current().userId));
}

std::string Ledger::ScopedHistoryKey(const std::string& uid)
{
    return prefs::AccountHistory + std::to_string(engine::Utf16Length(uid)) + "_" + uid;
}

TransactionStore Ledger::ReadHistory(const std::string& uid)
{
    const std::string key = ScopedHistoryKey(uid), text = Preferences::GetString(key);
    auto store = engine::FromJson<TransactionStore>(text);
    if (store) return std::move(*store);
    if (engine::IsBlank(text)) return {};
    // The next row would write over what somebody may still be able to read.
    engine::LogWarning("The transactions cannot be read and are put aside: " + store.error.message);
    VRXPrefsV1::SetString(key + "_UNREADABLE", text);
    VRXPrefsV1::DeleteKey(key);
    VRXPrefsV1::Save();
    return {};
}

void Ledger::WriteHistory(const std::string& uid, TransactionStore& store)
{
    TrimTransactionHistoryV4(store);
    VRXPrefsV1::SetString(ScopedHistoryKey(uid), engine::ToJson(store));
    VRXPrefsV1::Save();
}

TransactionStore Ledger::LoadTransactionsStatic() { return ReadHistory(ProfileHistoryUid()); }

void Ledger::SaveTransactionHistory(TransactionStore& store)
{
    WriteHistory(ProfileHistoryUid(), store);
    Changed.Raise();
}

// What the ledger itself has dropped need not be uploaded any more: so the queue ends, too.
void Ledger::TrimTransactionHistoryV4(TransactionStore& store)
{
    int matches = 0, others = 0;
    std::vector<std::string> dropped;
    std::erase_if(store.rows, [&](const TransactionRow& row) {
        const bool keep =
            IsMatchRow(row) ? ++matches <= TransactionMatchRetentionV4 : ++others <= TransactionOtherRetentionV4;
        if (!keep) dropped.push_back(HistoryRowKey(row));
        return !keep;
    });
    if (dropped.empty()) return;
    std::erase_if(store.pending, [&](const TransactionRow& row) {
        return std::find(dropped.begin(), dropped.end(), HistoryRowKey(row)) != dropped.end();
    });
}

void Ledger::QueueHistoryRow(TransactionStore& store, const TransactionRow& row)
{
    if (ProfileHistoryUid().empty()) return;
    const auto waiting = std::find_if(store.pending.begin(), store.pending.end(), [&](const TransactionRow& other) {
        return HistoryRowKey(other) == HistoryRowKey(row);
    });
    if (waiting == store.pending.end())
        store.pending.push_back(row);
    else
        *waiting = row;
}

void Ledger::RecordTransaction(std::string_view currency, int64_t amount, std::string_view message)
{
    const TransactionRow row =
        MoneyRow(engine::IsBlank(currency) ? std::string(CoinCurrency) : engine::ToUpper(currency), amount,
                 engine::IsBlank(message) ? "Transaction" : message, ServerClock::UtcTicks());
    TransactionStore store = LoadTransactionsStatic();
    store.rows.insert(store.rows.begin(), row);
    QueueHistoryRow(store, row);
    SaveTransactionHistory(store);
}

std::vector<std::string> Ledger::PendingHistoryUpload(const std::string& uid)
{
    std::vector<std::string> batch;
    size_t bytes = 0;
    for (const TransactionRow& row : ReadHistory(uid).pending) {
        std::string text = engine::ToJson(row);
        bytes += text.size();
        if (bytes > HistoryBatchBytes || batch.size() == HistoryUploadBatchSize) break;
        batch.push_back(std::move(text));
    }
    return batch;
}

// The server's copy counts unless this device knows more of the match.
bool Ledger::MergeHistoryRow(TransactionStore& store, TransactionRow incoming)
{
    const auto known = std::find_if(store.rows.begin(), store.rows.end(), [&](const TransactionRow& row) {
        return HistoryRowKey(row) == HistoryRowKey(incoming);
    });
    incoming.localMoneyCounted = known != store.rows.end() && known->localMoneyCounted;
    if (known == store.rows.end()) {
        store.rows.push_back(std::move(incoming));
        return true;
    }
    if (HistoryRowQuality(incoming) < HistoryRowQuality(*known) || engine::ToJson(incoming) == engine::ToJson(*known))
        return false;
    if (RemoveConfirmedMatchMoneyV3(*known)) {
        incoming.localMoneyCounted = false;
        CountConfirmedMatchMoneyV3(incoming);
    }
    *known = std::move(incoming);
    return true;
}

void Ledger::NewestFirst(TransactionStore& store)
{
    std::stable_sort(store.rows.begin(), store.rows.end(), [](const TransactionRow& a, const TransactionRow& b) {
        return a.utcTicks != b.utcTicks ? a.utcTicks > b.utcTicks : HistoryRowKey(a) > HistoryRowKey(b);
    });
}

bool Ledger::MergeAccountHistory(const std::string& uid, const std::vector<std::string>& downloaded,
                                 const std::vector<std::string>& acknowledged, bool& hasMore)
{
    hasMore = false;
    if (uid.empty() || uid != ProfileHistoryUid()) return false;
    TransactionStore store = ReadHistory(uid);
    const size_t known = store.rows.size();
    const int64_t newest = known > 0 ? store.rows.front().utcTicks : INT64_MAX; // a new device gets old ones
    bool merged = false;
    for (const std::string& text : downloaded) {
        const auto row = engine::FromJson<TransactionRow>(text);
        if (row && IsSoundRow(*row)) merged |= MergeHistoryRow(store, *row);
    }
    for (size_t i = known; i < store.rows.size(); ++i)
        if (store.rows[i].utcTicks > newest) hearNews(store.rows[i]);
    // A row that has changed since it was sent is another text, and stays for the next time.
    const size_t sent = std::erase_if(store.pending, [&](const TransactionRow& row) {
        return std::find(acknowledged.begin(), acknowledged.end(), engine::ToJson(row)) != acknowledged.end();
    });
    if (merged) NewestFirst(store);
    if (merged || sent > 0) WriteHistory(uid, store);
    hasMore = !store.pending.empty();
    if (merged) Changed.Raise();
    return true;
}

void Ledger::ApplyAccountMatchStat(const std::string& uid, const std::string& stat, int value, bool present)
{
    const std::string key = ScopedHistoryKey(uid) + "_" + stat;
    if (present) VRXPrefsV1::SetInt(key, std::max(value, 0));
    VRXPrefsV1::SetInt(prefs::ProfileStat + stat, Preferences::GetInt(key));
}

int Ledger::ReadAccountMatchStat(const std::string& stat)
{
    const std::string uid = ProfileHistoryUid();
    return uid.empty() ? 0 : Preferences::GetInt(ScopedHistoryKey(uid) + "_" + stat);
}
