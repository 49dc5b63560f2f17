#include "server/economy/economy.h"

#include "server/store/settings.h"
#include "table/rules/levels.h"

namespace server {

namespace {

constexpr int64_t HighestFee = 100'000'000;
constexpr std::string_view SettingName = "level_economy";

} // namespace

Economy::Economy(Database& database) : database(database)
{
    table.ok = true;
    for (int level = 1; level <= rules::VenueCount; ++level) {
        const LevelPrices& prices = BuiltInPrices(level);
        table.levels.push_back({.level = level,
                                .entryCurrency = "C",
                                .entryCost = prices.coinRequired,
                                .winnerCoins = prices.coinPayout,
                                .winnerPoints = prices.winnerReward,
                                .winnerRequired = prices.winnerRequired,
                                .enabled = true});
    }
    auto stored = engine::FromJson<LevelResponse>(ReadSetting(database, SettingName).value_or(""));
    if (stored && stored->levels.size() == rules::VenueCount) table = std::move(*stored);
}

const LevelRow& Economy::Of(int level) const { return table.levels[size_t(rules::NearestVenue(level) - 1)]; }

bool Economy::SetFee(int level, int64_t coins)
{
    if (!rules::IsVenue(level) || coins < 0 || coins > HighestFee) return false;
    LevelRow& row = table.levels[size_t(level - 1)];
    row.entryCost = coins;
    row.winnerCoins = 2 * coins;
    KeepSetting(database, SettingName, engine::ToJson(table));
    return true;
}

} // namespace server
