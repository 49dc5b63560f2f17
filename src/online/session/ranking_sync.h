#pragma once

#include "engine/core/event.h"
#include "engine/storage/kept_copies.h"
#include "wire/rankings.h"

#include <deque>
#include <map>
#include <set>
#include <string>
#include <vector>

class PoolOnlineRuntime;
struct PoolOnlinePacket;

// The lists of the best players and the avatars in them, as the server last told them. Screens may ask as often as they
// draw: what leaves for the server is kept rare here.
class RankingSync {
public:
    explicit RankingSync(PoolOnlineRuntime& online);

    // A finished period is asked for once, when somebody turns to it.
    void PollCurrentLeaderboardV28(const std::string& period);
    void RequestPreviousLeaderboardV1(const std::string& period);
    const std::vector<LeaderboardRowV86>& Rows(const std::string& period, bool previous) const;
    bool HasCome(const std::string& period, bool previous) const; // or nobody knows yet who is in it
    engine::Event<> RankingsChanged;

    // The first ones are the most urgent.
    void RequestTopAvatarsV1225659(const std::vector<std::string>& userIds);
    const std::string& GetTopAvatarPayloadV1225659(const std::string& userId); // empty: none, or not yet

    bool HandleRankingMessage(const PoolOnlinePacket& packet); // false: another room's
    void UpdateRankings();
    void ForgetRankings();

private:
    struct Avatar {
        std::string payload;
        bool isInMemory = false, isAwaited = false;
        double askedAt = -1000, toldAt = -1000, usedAt = 0; // real seconds
    };
    void Take(const TopAvatarRowV1225659& row);
    void Remember(const std::string& userId, std::string payload);
    std::vector<std::string> NextAvatars(double now);
    void Ask(const std::string& status);

    PoolOnlineRuntime& online;
    std::map<std::string, std::vector<LeaderboardRowV86>> lists; // that have come, as "weekly" or "weekly:previous"
    std::set<std::string> polled;                                // periods
    std::map<std::string, double> previousAskedAt;
    int64_t previousDay = 0; // on which it was asked
    std::deque<double> asked;
    double nextPoll = 0, nextAvatars = 0;
    std::map<std::string, Avatar> avatars;
    std::vector<std::string> wanted;
    std::deque<std::string> ahead; // of the best ever, while nobody waits for a face
    engine::KeptCopies copies;
};
