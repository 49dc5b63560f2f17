#include "device/account_level.h"

#include "device/level_access.h"
#include "table/rules/levels.h"
#include "wire/level_economy.h"

#include <algorithm>

int64_t PoolAccountLevelProgression::GetWinnerRequiredForAccountLevel(int level)
{
    level = std::clamp(level, 1, MaxAccountLevel);
    return level <= rules::VenueCount ? PoolLevelAccessRequirements::GetWinnerRequired(level)
                                      : WinnersForHighAccountLevel(level);
}

int PoolAccountLevelProgression::ResolveAccountLevel()
{
    const int playable = PoolLevelAccessRequirements::ResolveHighestPlayableLevel();
    if (playable < 16) return std::max(playable, 1);
    const int64_t winners = PoolLevelAccessRequirements::GetWinnerBalance();
    int level = 16;
    while (level < MaxAccountLevel && winners >= GetWinnerRequiredForAccountLevel(level + 1)) ++level;
    return level;
}

int64_t PoolAccountLevelProgression::GetNextLevelWinnerTarget()
{
    return GetWinnerRequiredForAccountLevel(ResolveAccountLevel() + 1);
}

float PoolAccountLevelProgression::GetWinnerProgressToNextAccountLevel01()
{
    return GetWinnerProgressToNextAccountLevel01(ResolveAccountLevel(),
                                                 PoolLevelAccessRequirements::GetWinnerBalance());
}

float PoolAccountLevelProgression::GetWinnerProgressToNextAccountLevel01(int current, int64_t have)
{
    if (current >= MaxAccountLevel) return 1;
    const int64_t from = GetWinnerRequiredForAccountLevel(current), to = GetWinnerRequiredForAccountLevel(current + 1);
    if (to <= from) return 1;
    return float(std::clamp(double(have - from) / double(to - from), 0.0, 1.0));
}
