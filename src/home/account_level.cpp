#include "home/account_level.h"

#include "app/level_access.h"

#include <algorithm>
#include <cmath>

namespace {

// From one level to the next the step grows by a constant amount; the first step is given, and all steps add up to the
// band's rise.
struct Band {
    int startLevel;
    int64_t startThreshold;
    int endLevel;
    int64_t endThreshold, firstIncrement;
};
constexpr Band To50{16, 1'000'000, 50, 30'000'000, 100'000}, To70{50, 30'000'000, 70, 777'000'000, 2'000'000};

int64_t ArithmeticThreshold(const Band& band, int level)
{
    const int n = band.endLevel - band.startLevel, k = std::clamp(level - band.startLevel, 0, n);
    if (k == 0) return band.startThreshold;
    if (k == n) return band.endThreshold;
    const double rise = double(2 * (band.endThreshold - band.startThreshold));
    const double d = (rise / n - 2.0 * double(band.firstIncrement)) / (n - 1);
    return std::llround(k * 0.5 * (2.0 * double(band.firstIncrement) + (k - 1) * d) + double(band.startThreshold));
}

struct ReferencePoint {
    int level;
    int64_t winners;
};
constexpr ReferencePoint Reference[] = {
    {70, 777'000'000},    {74, 1'250'000'000},   {76, 1'539'000'000}, {77, 1'708'000'000}, {80, 2'330'000'000},
    {81, 2'605'000'000},  {82, 2'900'000'000},   {83, 3'245'000'000}, {84, 3'665'000'000}, {85, 4'000'000'000},
    {87, 5'000'000'000},  {88, 5'450'000'000},   {89, 6'000'000'000}, {91, 7'500'000'000}, {95, 12'000'000'000},
    {96, 14'000'000'000}, {100, 20'000'000'000},
};

int64_t ReferenceThreshold(int level)
{
    const ReferencePoint* above = std::find_if(std::begin(Reference) + 1, std::end(Reference) - 1,
                                               [=](const ReferencePoint& p) { return p.level >= level; });
    const ReferencePoint& below = above[-1];
    if (level >= above->level) return above->winners;
    if (level == below.level) return below.winners;
    const double t = double(level - below.level) / (above->level - below.level);
    return std::llround(std::pow(double(above->winners) / double(below.winners), t) * double(below.winners));
}

} // namespace

int64_t PoolAccountLevelProgression::GetWinnerRequiredForAccountLevel(int level)
{
    level = std::clamp(level, 1, MaxAccountLevel);
    if (level <= 16) return PoolLevelAccessRequirements::GetWinnerRequired(level);
    if (level <= 50) return ArithmeticThreshold(To50, level);
    if (level <= 70) return ArithmeticThreshold(To70, level);
    return ReferenceThreshold(level);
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
