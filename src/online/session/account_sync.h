#pragma once

#include "device/transaction_ledger.h"
#include "engine/core/event.h"

#include <functional>
#include <string>
#include <vector>

class PoolOnlineRuntime;
struct PoolOnlinePacket;

inline constexpr const char* ElsewhereText = "You are signed in on another device.";

// After a sign-in the game server must know the account before the home opens: its balances, name and level come from
// there, and later pushes replace them. A field that the server left out never overwrites what is known.
class AccountSync {
public:
    explicit AccountSync(PoolOnlineRuntime& online);

    // All who asked are told how it ended, unless the player signs out.
    using Done = std::function<void(bool loaded, const std::string& reason)>;
    void SyncAuthenticatedAccountV74(Done done);
    void SignOutAccountV1();
    bool IsAccountSyncPending() const { return !waiting.empty(); }
    bool IsAccountVerified() const; // on this connection
    // Another device has the account now, or the server wants no link: none is opened until the player wishes for
    // something that needs it. Unless the server lets this device in once the other one has gone: then a link waits.
    void LeaveLinkClosed(std::string inWords, bool isLetInLater = false)
    {
        keepsLink = helloAcknowledged = false; // the server may still be about to close this one
        waits = isLetInLater;
        if (!isLetInLater) lookUntil = wishUntil = 0; // a refused hello may have been on its way before the wish
        whySentAway = std::move(inWords);
    }
    // The player wants something here, so the next hello takes the account from another device. One that is said only
    // because a lost link is back doesn't; nor does a look at this device, while a match is played on the other one.
    void NoteWish();
    void ComeBackHere(); // for a page that lives by the link
    void TryNow();       // to open it, if that is due in some seconds only
    bool IsSentAway() const { return !verifiedServerUidV26.empty() && !keepsLink; }
    const std::string& WhySentAway() const { return whySentAway; } // for the player
    // Another device has the account, and this one is let in once that has gone.
    bool IsElsewhere() const { return !verifiedServerUidV26.empty() && waits; }

    engine::Event<> WalletSettled; // the server has paid for a match
    // The game was closed in the middle of a match, which has ended since.
    engine::Event<const PoolOnlinePacket&, const TransactionLedger::PaidMatch&> MatchMissed;

    void SendFirebaseHelloV74();
    void HandleAccountMessage(PoolOnlinePacket& packet, const std::string& text);
    void RetryAccountSync(const std::string& reason);
    void UpdateAccountSync();
    void AskForAccount();                      // where this device may be wrong about the balance
    int64_t KnownAsOf() const { return asOf; } // by the server's time; 0: nothing is known
    void CompleteAccountSyncV74(bool loaded, const std::string& reason);

private:
    void KeepLink();
    void HearPlayer();
    void HearErrand(const std::string& account);
    void TakeWelcome(const PoolOnlinePacket& packet);
    void TakeSettlement(const PoolOnlinePacket& packet); // of a match
    void ApplyServerAccountProfileV72(const PoolOnlinePacket& packet);
    void ObserveFigures(const PoolOnlinePacket& packet);

    PoolOnlineRuntime& online;
    std::vector<Done> waiting;
    int retries = 0;
    double retryAt = 0, giveUpAt = 0, reopenAt = 0; // real seconds; 0: none
    double lookUntil = 0, wishUntil = 0;            // the next hello tells of them until then
    std::string verifiedServerUidV26, whySentAway;
    bool helloAcknowledged = false, keepsLink = false, waits = false;
    bool isUntouched = false; // since the last hello
    int64_t asOf = 0;
    engine::Subscription focus, errands;
};
