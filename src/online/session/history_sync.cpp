#include "online/session/history_sync.h"

#include "device/account_session.h"
#include "device/transaction_ledger.h"
#include "engine/core/time.h"
#include "online/online_runtime.h"
#include "online/session/account_sync.h"
#include "online/session/connection.h"
#include "wire/packet.h"

#include <algorithm>

using engine::Time;

namespace {

constexpr double ProfileHistoryPollInterval = 30, ProfileHistoryRetryInterval = 12, ProfileHistoryBatchInterval = 4;

} // namespace

HistorySync::HistorySync(PoolOnlineRuntime& online) : online(online)
{
    ledgerChanged = TransactionLedger::Changed.Subscribe(&online, [this] { PrioritizeProfileHistory(); });
}

bool HistorySync::CanSyncProfileHistory() const { return isSupported && online.account.IsAccountVerified(); }

void HistorySync::ResetProfileHistorySync(bool supported)
{
    isSupported = supported;
    nextAt = 0;
    lastSentAt = -ProfileHistoryBatchInterval;
    revision.clear();
    uploading.reset();
    downloading.clear();
}

void HistorySync::PrioritizeProfileHistory()
{
    if (!uploading) nextAt = std::min(nextAt, std::max(Time::Real(), lastSentAt + ProfileHistoryBatchInterval));
}

void HistorySync::TickProfileHistory()
{
    const double now = Time::Real();
    if (now < nextAt || !CanSyncProfileHistory()) return;
    uploading = TransactionLedger::PendingHistoryUpload(VantrelSocialAuthRuntime::Current().userId);
    downloading.clear();
    lastSentAt = now;
    nextAt = now + ProfileHistoryRetryInterval;
    PoolOnlinePacket packet;
    packet.type = message::OwnHistory;
    packet.val = revision;
    packet.seq = ++sequence;
    packet.historyRows = *uploading;
    online.connection.Send(packet);
}

bool HistorySync::HandleHistoryMessage(const PoolOnlinePacket& packet)
{
    const bool isError = packet.type == message::HistoryError;
    if (!isError && packet.type != message::History) return false;
    const std::string& me = VantrelSocialAuthRuntime::Current().userId;
    if (!CanSyncProfileHistory() || !uploading || packet.seq != sequence || packet.playerId != me) return true;
    if (isError) {
        uploading.reset();
        nextAt = Time::Real() + ProfileHistoryRetryInterval;
        return true;
    }
    downloading.insert(downloading.end(), packet.historyRows.begin(), packet.historyRows.end());
    if (!packet.historyDone) return true;
    bool hasMore = false;
    const bool merged = TransactionLedger::MergeAccountHistory(me, downloading, *uploading, hasMore);
    uploading.reset();
    downloading.clear();
    if (!merged) return true;
    revision = packet.val;
    nextAt = hasMore ? lastSentAt + ProfileHistoryBatchInterval : Time::Real() + ProfileHistoryPollInterval;
    return true;
}
