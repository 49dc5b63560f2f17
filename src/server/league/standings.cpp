// The league's table, and what its first ones win.
#include "server/league/league.h"
#include "wire/bot_strength.h"
#include "wire/level_economy.h"

#include <algorithm>

namespace server {

namespace {

constexpr int FewestMatches = 3; // of a bot

} // namespace

// Bots spread their matches over the week; some play more than others, and some better.
League::Standing League::OfBot(int bot)
{
    const int matches = FewestMatches + int(BotLuck(bot, 1) % (MostMatches - FewestMatches + 1));
    const int winsOfHundred = 35 + int(BotLuck(bot, 2) % 35);
    const int64_t past = std::clamp<int64_t>(clock.Now() - week.startMs, 0, week.endMs - week.startMs);
    Standing standing{"", bot, int(matches * past / (week.endMs - week.startMs)), 0};
    for (int match = 0; match < standing.played; ++match)
        standing.points += int(BotLuck(bot, week.startMs + match) % 100) < winsOfHundred ? PointsForWin : PointsForLoss;
    return standing;
}

std::vector<League::Standing> League::Standings()
{
    std::vector<Standing> standings;
    const std::set<std::string> banned = accounts.Banned();
    for (auto rows = database.Select("SELECT user_id, played, points FROM league ORDER BY user_id"); rows.Next();)
        if (!banned.contains(rows.Text(0)))
            standings.push_back({rows.Text(0), 0, int(rows.Whole(1)), int(rows.Whole(2))});
    for (int i = 0; i < BotsThatPlay; ++i)
        if (Standing bot = OfBot(BotInLeague(i)); bot.played > 0) standings.push_back(std::move(bot));
    std::stable_sort(standings.begin(), standings.end(), [](const Standing& a, const Standing& b) {
        return a.points != b.points ? a.points > b.points : a.played < b.played;
    });
    return standings;
}

WeeklyLeagueRow League::Describe(size_t place)
{
    const Standing& standing = table[place];
    WeeklyLeagueRow row;
    row.position = int(place) + 1;
    row.played = standing.played;
    row.points = standing.points;
    row.prize = place < std::size(LeaguePrizes) ? LeaguePrizes[place] : 0;
    if (standing.userId.empty()) {
        const Bot& bot = BotNumber(standing.bot);
        row.uid = BotPublicId(standing.bot);
        row.name = bot.name;
        row.country = bot.country;
        row.avatar_data = bot.avatar;
        row.rank = BotStrengthOn(week.level).accountLevel + BotRankAbove(standing.bot);
        return row;
    }
    const Account account = accounts.Find(standing.userId).value_or(Account{});
    row.uid = account.publicId;
    row.name = account.displayName;
    row.country = account.profile.country;
    row.rank = AccountLevelOf(account.winner, account.coins);
    row.avatar_data = accounts.AvatarOf(account.userId);
    return row;
}

void League::EndWeek()
{
    const std::vector<Standing> standings = Standings();
    std::vector<std::string> paid;
    Transaction transaction(database);
    for (size_t place = 0; place < std::min(standings.size(), std::size(LeaguePrizes)); ++place) {
        const std::string& userId = standings[place].userId;
        if (userId.empty()) continue;
        accounts.Change(userId, [&](Account& account) { account.coins += LeaguePrizes[place]; });
        history.Add(userId, CoinCurrency, LeaguePrizes[place], "Win in Weekly League");
        paid.push_back(userId);
    }
    database.Run("DELETE FROM league");
    const Week next = WeekNow();
    Save(next);
    transaction.Commit();
    week = next;
    table.clear();
    for (const std::string& userId : paid) sessions.PushAccount(userId);
}

} // namespace server
