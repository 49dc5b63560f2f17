/*
 * Sends the device's trophy record to the server when it differs from `known`, and merges the
 * server's answer into the store. A welcome message says whether the server keeps trophies and
 * empties `known`, so the comparison starts afresh. A change in the store ends the wait at once,
 * even the longer one after an error.
 */
#include "online/session/trophy_sync.h"

#include "device/trophy_store.h"
#include "engine/core/time.h"
#include "online/online_runtime.h"
#include "online/session/account_sync.h"
#include "online/session/connection.h"
#include "wire/packet.h"

using engine::Time;

namespace {

constexpr double AgainAfter = 10, AfterError = 30;

} // namespace

TrophySync::TrophySync(PoolOnlineRuntime& online)
    : online(online), changed(VRXTrophyStoreV12::Changed.Subscribe(&online, [this] { nextAt = 0; }))
{
}

void TrophySync::UpdateTrophySync()
{
    if (!serverKeepsTrophies || Time::Real() < nextAt || !online.account.IsAccountVerified()) return;
    // Without an answer `known` stays behind, so the same record goes out again ten seconds later.
    nextAt = Time::Real() + AgainAfter;
    PoolOnlinePacket packet;
    packet.type = message::OwnTrophies;
    packet.stateJson = VRXTrophyStoreV12::ExportCloudV1();
    if (packet.stateJson == known) return;
    sent = packet.stateJson;
    online.connection.Send(packet);
}

bool TrophySync::HandleTrophyMessage(const PoolOnlinePacket& packet)
{
    if (packet.type == message::Welcome) {
        serverKeepsTrophies = packet.trophyCloudVersion > 0;
        known.clear();
        nextAt = 0;
    }
    if (packet.type == message::TrophyError) nextAt = Time::Real() + AfterError;
    if (packet.type == message::Trophies) {
        // One that was earned while the answer was on its way is still to be sent.
        const bool isUpToDate = sent == VRXTrophyStoreV12::ExportCloudV1();
        const int64_t now = online.connection.UnixNowMs() / 1000;
        // The merge comes first in the condition so that it runs in either case. `isUpToDate` is
        // taken before it, because merging can change the export.
        if (VRXTrophyStoreV12::MergeCloudV1(packet.stateJson, now) && isUpToDate)
            known = VRXTrophyStoreV12::ExportCloudV1();
    }
    return packet.type == message::Trophies || packet.type == message::TrophyError;
}
