#pragma once

#include "engine/data/record.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Of which time somebody wants the best players.
namespace period {
inline constexpr const char *Day = "daily", *Week = "weekly", *Ever = "alltime";
inline constexpr const char* Previous = ":previous"; // behind the first two: the one before
} // namespace period

// They travel in a packet's `stateJson`.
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
    std::string period;
    bool previous = false;
    std::vector<LeaderboardRowV86> rows;
    RECORD(LeaderboardPayloadV86, period, previous, rows)
};

// Their avatars are asked for apart, a few at a time: more are not answered.
inline constexpr size_t AvatarsAtOnce = 6;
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

// The three best of a week are paid. Everybody may ask for them, so they go by a key that only tells players who know
// the account already.
std::string PublicAvatarKey(std::string_view userId);

struct WeekPeriod {
    std::string weekKey;
    int64_t startMs = 0, endMs = 0, lockAtMs = 0, serverNowMs = 0;
    std::string timezone;
    RECORD(WeekPeriod, weekKey, startMs, endMs, lockAtMs, serverNowMs, timezone)
};
struct WeeklyLeader {
    int rank = 0; // 1 to 3
    std::string publicId, name, avatarKey;
    int64_t weeklyWinner = 0, weeklyMatches = 0, coins = 0, gold = 0;
    bool paid = false;
    RECORD(WeeklyLeader, rank, publicId, name, avatarKey, weeklyWinner, weeklyMatches, coins, gold, paid)
};
struct WeeklyState {
    bool ok = false;
    std::optional<WeekPeriod> period;
    bool frozen = false, awardsConfigured = false;
    std::vector<WeeklyLeader> leaders, lastWeekWinners;
    RECORD(WeeklyState, ok, period, frozen, awardsConfigured, leaders, lastWeekWinners)
};
