#include "online/match/matchmaking.h"

#include "device/account_session.h"
#include "device/own_profile.h"
#include "device/player_identity.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "online/match/online_match.h"
#include "online/online_runtime.h"
#include "online/session/account_sync.h"
#include "online/session/connection.h"
#include "shop/cue_inventory.h"
#include "table/rules/levels.h"
#include "wire/packet.h"
#include "wire/refusals.h"

#include <algorithm>

using engine::Time;

namespace {

constexpr double SearchSeconds = 180, QueueSeconds = 30, RebuildAfter = 3;
constexpr double ShortBreak = 5; // of the link: it mends by itself, and the player needn't know
constexpr double ComputerAfter = 10, AnswerSeconds = 8, RetryAfter = 4, BusyRetryAfter = 10;
constexpr const char *Looking = "Looking for opponent...", *Connecting = "Please wait...",
                     *Reconnecting = "Reconnecting to server...", *Verifying = "Verifying account...";

} // namespace

void Matchmaking::BeginMatchmaking(int level, Found onFound, Failed onFailed)
{
    if (online.match.HasActiveMatch()) return onFailed("A match is already active.");
    if (!VantrelSocialAuthRuntime::HasAuthenticatedSession()) return onFailed("Please sign in with Google first.");
    found = std::move(onFound);
    failed = std::move(onFailed);
    queuedLevel = rules::NearestVenue(level);
    searching = true;
    queued = computerRefused = takesAnyLevel = false;
    startedAt = linkedAt = Time::Real();
    rebuildAt = -1;
    computerNotBefore = startedAt + ComputerAfter;
    online.account.NoteWish();
    Connect();
}

// A ready link is used as it is; else the account is told to the server anew before the player can queue.
void Matchmaking::Connect()
{
    queued = false;
    joinedAt = -1;
    status = Connecting;
    if (online.account.IsAccountVerified()) {
        engine::LogInfo("VRX_MATCH_REUSE_AUTH_V26: joinMatch on verified socket.");
        return Join();
    }
    if (online.account.IsAccountSyncPending()) engine::LogInfo("VRX_MATCH_AWAIT_EXISTING_HELLO_V26");
    online.account.SyncAuthenticatedAccountV74([this](bool loaded, const std::string& reason) {
        if (!searching || joinedAt >= 0) return; // two searches may have asked, and the second one goes on
        if (loaded) return Join();
        engine::LogWarning("VANTREL ONLINE: matchmaking error: " + reason);
        Fail(VantrelSocialAuthRuntime::IsExpired ? "Game session expired. Please sign in again."
                                                 : "Connection unavailable. Please try again.");
    });
}

void Matchmaking::Join()
{
    joinedAt = Time::Real();
    status = Looking;
    PoolOnlinePacket packet;
    packet.type = message::Search;
    packet.level = packet.levelID = queuedLevel;
    packet.productID = VantrelGlobalCueInventory::SelectedCue();
    packet.profile.country = toldCountry = PlayerIdentity::Country();
    online.connection.Send(packet);
    engine::LogInfo({"VRX_MATCH_JOIN_SENT_V26 level=", queuedLevel});
}

void Matchmaking::CancelMatchmaking()
{
    if (!searching) return;
    searching = false;
    found = nullptr;
    failed = nullptr;
    if (joinedAt < 0) return;
    online.connection.Send({.type = message::CancelSearch});
}

void Matchmaking::Fail(const std::string& reason)
{
    if (!searching) return;
    engine::LogWarning("VRX_PUBLIC_SEARCH_EXIT_V17: " + reason);
    const Failed call = failed;
    CancelMatchmaking();
    if (call) call(reason);
}

void Matchmaking::FinishSearchWith(const PoolOnlinePacket& packet)
{
    if (!searching) return;
    searching = false;
    failed = nullptr;
    if (const Found call = std::exchange(found, nullptr)) call(packet);
}

void Matchmaking::AskForQuickMatch()
{
    if (!searching) return;
    engine::LogInfo({"VRX_QUICK_MATCH_CLICKED connected=", online.connection.IsReady(), " level=", queuedLevel});
    takesAnyLevel = true;
    online.connection.Send({.type = message::QuickMatch});
}

void Matchmaking::RebuildQueueSoon(const std::string& reason)
{
    queued = false;
    if (rebuildAt < 0) {
        rebuildAt = Time::Real() + RebuildAfter;
        engine::LogWarning("VRX_PUBLIC_QUEUE_REPAIR_V17: " + reason);
    }
    status = Connecting;
}

// Until it is asked for the first time: what comes after that depends on the server.
double Matchmaking::SecondsUntilComputer() const
{
    return searching && queued && !computerRefused ? std::max(startedAt + ComputerAfter - Time::Real(), 0.0) : 0;
}

void Matchmaking::UpdateMatchmaking()
{
    if (!searching) return;
    const double now = Time::Real();
    if (online.connection.IsReady()) linkedAt = now;
    if (now - startedAt >= SearchSeconds)
        return Fail(queued ? "No opponent found. Please try again." : "Connection unavailable. Please try again.");
    if (online.account.IsAccountSyncPending()) {
        status = online.connection.IsReady() ? Verifying : now - linkedAt < ShortBreak ? Connecting : Reconnecting;
        return;
    }
    // The player has gone on to another device: two that search would throw each other out without end.
    if (online.account.IsSentAway()) return Fail(std::string(online.account.WhySentAway()));
    const bool unanswered = !queued && joinedAt >= 0 && now - joinedAt >= QueueSeconds;
    if ((rebuildAt >= 0 && now >= rebuildAt) || unanswered) {
        rebuildAt = -1;
        online.connection.Close();
    }
    if (!online.connection.IsReady()) return Connect();
    if (queued && !computerRefused && now >= computerNotBefore) AskForComputer();
}

void Matchmaking::AskForComputer()
{
    computerNotBefore = Time::Real() + AnswerSeconds;
    engine::LogInfo({"VRX_AUTO_BOT_AFTER_SEARCH_V2 level=", queuedLevel});
    online.connection.Send({.type = message::PlayBot, .level = queuedLevel});
}

bool Matchmaking::HandleSearchMessage(const PoolOnlinePacket& packet)
{
    if (packet.type == message::QueueStatus) {
        if (packet.status == status::Waiting) OwnProfile::NoteTold({.country = toldCountry});
        if (!searching) return true;
        if (packet.status == status::Waiting) {
            queued = true;
            rebuildAt = -1;
            status = Looking;
            if (takesAnyLevel)
                online.connection.Send({.type = message::QuickMatch}); // the wish was lost with the last link
            engine::LogInfo({"VRX_MATCH_QUEUE_READY_V26 level=", queuedLevel});
        } else if (packet.status == status::Canceled) {
            RebuildQueueSoon(packet.status);
        }
        return true;
    }
    if (packet.type == message::BotStatus) {
        HandleBotStatus(packet);
        return true;
    }
    return packet.type == message::Error && searching && HandleSearchError(packet.reason);
}

// A refusal never ends the search.
void Matchmaking::HandleBotStatus(const PoolOnlinePacket& packet)
{
    const bool isBusy = packet.reason == "server_busy";
    computerNotBefore = Time::Real() + (isBusy ? BusyRetryAfter : RetryAfter);
    if (packet.status != status::Unavailable || !searching) return;
    if (packet.reason == reason::NotWaiting || packet.reason == reason::InMatch) RebuildQueueSoon(packet.reason);
    computerRefused = packet.reason == reason::NoBots || packet.reason == reason::WithFriend;
}

bool Matchmaking::HandleSearchError(const std::string& reason)
{
    for (const char* passing : {reason::NotWaiting, "server_busy", "queue_full", "auth_invalid", "auth_required"})
        if (reason == passing) {
            RebuildQueueSoon(reason);
            return true;
        }
    if (queued || reason.empty() || reason == "client_update_required") return false;
    joinedAt = -1; // there is nothing to take back
    Fail(InWords(reason, &Refusal::online, "Unable to start match. Please try again."));
    return true;
}
