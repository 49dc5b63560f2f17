#pragma once

#include "wire/rankings.h"

#include <string>
#include <vector>

// What the list of the best players shows of the rows that the server told.
namespace ranking {

enum class Tab { Friends, Country, World };

std::vector<LeaderboardRowV86> Shown(const std::vector<LeaderboardRowV86>& world, Tab tab); // best first
bool IsMe(const LeaderboardRowV86& row);
int LevelOf(const LeaderboardRowV86& row);
std::string ShortCount(int64_t winners);                            // 999, 1.5K, 2.5M
std::string TimeLeft(const std::string& period, double utcSeconds); // 07:05:09 until the period begins anew

} // namespace ranking
