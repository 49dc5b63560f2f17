#include "home/top_players/ranking.h"

#include "device/account_level.h"
#include "device/flags.h"
#include "device/player_identity.h"
#include "engine/data/text.h"
#include "home/top_players/friends.h"
#include "table/rules/levels.h"
#include "wire/level_economy.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace ranking {

bool IsMe(const LeaderboardRowV86& row) { return engine::EqualIgnoringCase(row.userId, PlayerIdentity::Id()); }

std::vector<LeaderboardRowV86> Shown(const std::vector<LeaderboardRowV86>& world, Tab tab)
{
    std::vector<LeaderboardRowV86> rows;
    const std::string home = PlayerIdentity::ShownCountry().code;
    std::copy_if(world.begin(), world.end(), std::back_inserter(rows), [&](const LeaderboardRowV86& row) {
        if (tab == Tab::World || IsMe(row)) return true;
        return tab == Tab::Country ? ZQOriginalFlags::Normalize(row.country) == home
                                   : PoolTopPlayersFriendServiceV114W::IsFriend(row.userId);
    });
    std::stable_sort(rows.begin(), rows.end(), [](const auto& a, const auto& b) {
        if (a.winnerCount != b.winnerCount) return a.winnerCount > b.winnerCount;
        return engine::ToLower(a.displayName) < engine::ToLower(b.displayName);
    });
    return rows;
}

int LevelOf(const LeaderboardRowV86& row)
{
    if (IsMe(row)) return PoolAccountLevelProgression::ResolveAccountLevel();
    if (row.allTimeWinners < 0) return std::clamp(row.level, 1, 100);
    int level = rules::VenueCount;
    while (level < 100 && WinnersForHighAccountLevel(level + 1) <= row.allTimeWinners) ++level;
    return level > rules::VenueCount ? level : rules::NearestVenue(row.level);
}

std::string ShortCount(int64_t winners)
{
    if (winners < 1000) return std::to_string(std::max<int64_t>(winners, 0));
    const bool isThousands = winners < 1'000'000;
    return engine::Decimals(double(winners) / (isThousands ? 1e3 : 1e6), 1) + (isThousands ? "K" : "M");
}

std::string TimeLeft(const std::string& period, double utcSeconds)
{
    const int64_t length = period == period::Day ? 86'400 : 7 * 86'400; // time began on a Thursday, as weeks do
    const int64_t left = length - int64_t(std::floor(utcSeconds)) % length;
    char text[32];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", int(left / 3600), int(left / 60 % 60), int(left % 60));
    return text;
}

} // namespace ranking
