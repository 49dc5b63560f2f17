// Older releases kept one ledger for the whole device. It goes to the account that the server knew there last.
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "device/transaction_ledger.h"
#include "engine/data/digest.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"

#include <algorithm>

using engine::Preferences;
using Ledger = TransactionLedger;

namespace {

constexpr const char *OlderRows = "VRK_PROFILE_TRANSACTIONS_V465", *OwnerOfRows = "VRX_ACCOUNT_HISTORY_LEGACY_OWNER_V1",
                     *OlderMoney = "VRK_TX_MATCH_MONEY_STATS_V3";

// The same row gets the same id on every device.
void EnsureHistoryId(TransactionRow& row)
{
    if (row.historyId.empty()) row.historyId = engine::Sha256::HexOf(engine::ToJson(row)).substr(0, 32);
}

} // namespace

void Ledger::MigrateLegacyProfileHistory()
{
    const std::string last(engine::Trim(Preferences::GetString(prefs::LastProfileUid)));
    if (Preferences::Has(OlderRows)) {
        if (!Preferences::Has(OwnerOfRows)) VRXPrefsV1::SetString(OwnerOfRows, last);
        if (const std::string owner = Preferences::GetString(OwnerOfRows); !owner.empty()) TakeOlderRows(owner);
    }
    if (last.empty()) return;
    const std::string key = ScopedHistoryKey(last), money = Preferences::GetString(OlderMoney);
    for (const char* stat : {"Wins", "Draws", "Losses", "BestScore"})
        if (const std::string own = key + "_" + stat, older = std::string(prefs::ProfileStat) + stat;
            !Preferences::Has(own) && Preferences::Has(older))
            VRXPrefsV1::SetInt(own, Preferences::GetInt(older));
    const auto totals = engine::FromJson<MatchMoneyStatsV3>(money);
    const std::string account = Preferences::GetString(prefs::AccountId);
    if (totals && !account.empty() && totals->accountId == account && !Preferences::Has(key + "_MatchMoney")) {
        VRXPrefsV1::SetString(key + "_MatchMoney", money);
        VRXPrefsV1::DeleteKey(OlderMoney);
    }
    VRXPrefsV1::Save();
}

void Ledger::TakeOlderRows(const std::string& owner)
{
    const auto older = engine::FromJson<TransactionStore>(Preferences::GetString(OlderRows));
    if (!older) return;
    TransactionStore store = ReadHistory(owner);
    for (TransactionRow row : older->rows) {
        EnsureHistoryId(row);
        const auto known = std::ranges::find(store.rows, HistoryRowKey(row), HistoryRowKey);
        if (known == store.rows.end() || HistoryRowQuality(row) > HistoryRowQuality(*known))
            MergeHistoryRow(store, row);
    }
    NewestFirst(store);
    WriteHistory(owner, store);
    VRXPrefsV1::DeleteKey(OlderRows);
}
