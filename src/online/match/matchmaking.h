#pragma once

#include <functional>
#include <string>

class PoolOnlineRuntime;
struct PoolOnlinePacket;

// The search for an opponent, from the wish to the seat. The server looks among the waiting players; after ten seconds
// it is asked for a computer opponent. A search survives a lost link and ends after three minutes.
class Matchmaking {
public:
    explicit Matchmaking(PoolOnlineRuntime& online) : online(online) {}

    using Found = std::function<void(const PoolOnlinePacket&)>;
    using Failed = std::function<void(const std::string&)>; // in words for the player
    void BeginMatchmaking(int level, Found onFound, Failed onFailed);
    void CancelMatchmaking();
    void AskForQuickMatch(); // also at a lower level
    bool IsSearching() const { return searching; }
    const std::string& SearchStatus() const { return status; }
    double SecondsUntilComputer() const; // who waits sees them pass

    void UpdateMatchmaking();
    // False: the message is not for the search.
    bool HandleSearchMessage(const PoolOnlinePacket& packet);
    void FinishSearchWith(const PoolOnlinePacket& found);

private:
    void Connect();
    void Join();
    void Fail(const std::string& reason);
    void RebuildQueueSoon(const std::string& reason);
    void AskForComputer();
    void HandleBotStatus(const PoolOnlinePacket& packet);
    bool HandleSearchError(const std::string& reason);

    PoolOnlineRuntime& online;
    Found found;
    Failed failed;
    std::string status, toldCountry;
    int queuedLevel = 1;
    bool searching = false, queued = false, computerRefused = false, takesAnyLevel = false;
    double startedAt = 0, linkedAt = 0, joinedAt = -1, rebuildAt = -1, computerNotBefore = 0; // real seconds
};
