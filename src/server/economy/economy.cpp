#include "server/economy/economy.h"

#include "table/rules/levels.h"

namespace server {

namespace {

constexpr int64_t HighestFee = 100'000'000;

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
    auto rows = database.Select("SELECT value FROM settings WHERE name = 'level_economy'");
    if (!rows.Next()) return;
    if (auto stored = engine::FromJson<LevelResponse>(rows.Text(0));
        stored && stored->levels.size() == rules::VenueCount)
        table = std::move(*stored);
}

const LevelRow& Economy::Of(int level) const { return table.levels[size_t(rules::NearestVenue(level) - 1)]; }

bool Economy::SetFee(int level, int64_t coins)
{
    if (!rules::IsVenue(level) || coins < 0 || coins > HighestFee) return false;
    LevelRow& row = table.levels[size_t(level - 1)];
    row.entryCost = coins;
    row.winnerCoins = 2 * coins;
    database.Run("INSERT INTO settings (name, value) VALUES ('level_economy', ?1) "
                 "ON CONFLICT (name) DO UPDATE SET value = excluded.value",
                 engine::ToJson(table));
    return true;
}

} // namespace server
