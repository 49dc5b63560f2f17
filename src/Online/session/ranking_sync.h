#pragma once

#include "Online/wire/packet.h"
#include "Online/wire/rankings.h"
#include "engine/core/event.h"

#include <deque>
#include <map>
#include <string>
#include <vector>

class PoolOnlineRuntime;

// The lists of the best players and the avatars in them, as the server last told them. Screens may ask as often as they
// draw: what leaves for the server is kept rare here.
class RankingSync {
public:
    explicit RankingSync(PoolOnlineRuntime& online) : online(online) {}

    // Periods are "daily", "weekly" and "alltime". A finished period is asked for once, when somebody turns to it.
    void PollCurrentLeaderboardV28(const std::string& period);
    void RequestPreviousLeaderboardV1(const std::string& period);
    const std::vector<LeaderboardRowV86>& Rows(const std::string& period, bool previous) const;
    engine::Event<> RankingsChanged;

    // The first ones are the most urgent.
    void RequestTopAvatarsV1225659(const std::vector<std::string>& userIds);
    const std::string& GetTopAvatarPayloadV1225659(const std::string& userId) const; // empty: none, or not yet

    bool HandleRankingMessage(const PoolOnlinePacket& packet); // false: another room's
    void UpdateRankings();
    void ForgetRankings();

private:
    struct Avatar {
        std::string payload;
        double askedAt = -1000, toldAt = -1000; // real seconds
    };
    void Ask(const std::string& status);

    PoolOnlineRuntime& online;
    std::map<std::string, std::vector<LeaderboardRowV86>> lists; // by period, and by period + ":previous"
    std::map<std::string, double> previousAskedAt;
    std::deque<double> asked;
    double nextPoll = 0, nextAvatars = 0;
    std::map<std::string, Avatar> avatars;
    std::vector<std::string> wanted;
};
