#pragma once

#include "engine/core/event.h"

#include <optional>
#include <string>
#include <vector>

class PoolOnlineRuntime;
struct PoolOnlinePacket;

// Keeps the player's ledger alike here and on the game server: new rows go up in small batches, and whatever the server
// knows besides comes back. One exchange at a time; one without an answer is simply begun anew.
class HistorySync {
public:
    explicit HistorySync(PoolOnlineRuntime& online);

    void ResetProfileHistorySync(bool supported); // at each welcome by the server, and at the sign-out
    void PrioritizeProfileHistory();              // soon, instead of at the next round
    void TickProfileHistory();
    bool HandleHistoryMessage(const PoolOnlinePacket& packet); // false: another room's

private:
    bool CanSyncProfileHistory() const;

    PoolOnlineRuntime& online;
    engine::Subscription ledgerChanged;
    bool isSupported = false;
    double nextAt = 0, lastSentAt = -1000; // real seconds
    int sequence = 0;
    std::string revision;                              // of the server's ledger, as merged last
    std::optional<std::vector<std::string>> uploading; // the exchange in flight
    std::vector<std::string> downloading;
};
