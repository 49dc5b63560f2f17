/*
 * Builds the rising list of stakes for a machine from fixed round amounts and the machine's own
 * limits, and picks the entry closest to a wanted stake.
 */
#include "rewards/slots/bets.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace {

constexpr int64_t BaseBetLadder[] = {10,    50,    100,   200,   300,   400,   500,   600,   700,  800,
                                     900,   1000,  2000,  3000,  4000,  5000,  6000,  7000,  8000, 9000,
                                     10000, 20000, 30000, 40000, 50000, 80000, 90000, 100000};

} // namespace

std::vector<int64_t> BetLadder(const RemoteSlotsBet& rules, std::optional<int64_t> chosen)
{
    // Both limits are rounded inwards to whole steps: with a step of 20, a minimum of 50 becomes
    // 60 and a maximum of 990 becomes 980.
    const int64_t step = std::max<int64_t>(rules.step, 1), lowest = (rules.min + step - 1) / step * step;
    const int64_t highest = std::max(lowest, rules.max / step * step);
    std::set<int64_t> bets(std::begin(BaseBetLadder), std::end(BaseBetLadder));
    for (int64_t power = 100'000; power <= highest; power *= 10)
        for (int64_t digit = 1; digit <= 9; ++digit) bets.insert(digit * power);
    bets.insert({lowest, highest, rules.usual, chosen.value_or(lowest)});
    // A usual or chosen bet outside the limits or off the step drops out here again.
    std::erase_if(bets, [&](int64_t bet) { return bet < lowest || bet > highest || bet % step != 0; });
    return {bets.begin(), bets.end()};
}

int64_t NearestBet(const std::vector<int64_t>& ladder, int64_t wanted)
{
    if (ladder.empty()) return wanted;
    // Of equal distances min_element keeps the first, so on a rising ladder 150 between 100 and
    // 200 gives 100.
    return *std::min_element(ladder.begin(), ladder.end(),
                             [&](int64_t a, int64_t b) { return std::abs(a - wanted) < std::abs(b - wanted); });
}
