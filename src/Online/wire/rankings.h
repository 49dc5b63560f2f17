#pragma once

#include "engine/data/record.h"

#include <string>
#include <vector>

// The best players of a day, a week or of all time, as they travel in a packet's `stateJson`.
struct LeaderboardRowV86 {
    std::string userId, displayName, country;
    int level = 1;
    int64_t winnerCount = 0;
    int matchesPlayed = 0, avatarId = 0;
    int64_t allTimeWinners = -1;
    bool operator==(const LeaderboardRowV86&) const = default;
    RECORD(LeaderboardRowV86, userId, displayName, country, level, winnerCount, matchesPlayed, avatarId, allTimeWinners)
};
struct LeaderboardPayloadV86 {
    std::string period; // "daily", "weekly" or "alltime"
    bool previous = false;
    std::vector<LeaderboardRowV86> rows;
    RECORD(LeaderboardPayloadV86, period, previous, rows)
};

// Their avatars are asked for apart, a few at a time.
struct TopAvatarRequestV1225659 {
    std::vector<std::string> ids;
    RECORD(TopAvatarRequestV1225659, ids)
};
struct TopAvatarRowV1225659 {
    std::string userId, avatarPayload;
    RECORD(TopAvatarRowV1225659, userId, avatarPayload)
};
struct TopAvatarResponseV1225659 {
    std::vector<TopAvatarRowV1225659> rows;
    RECORD(TopAvatarResponseV1225659, rows)
};
