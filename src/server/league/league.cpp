#include "server/league/league.h"

#include "engine/data/digest.h"

#include <algorithm>

namespace server {

namespace {

constexpr int64_t SevenDaysMs = 7 * 24 * 3'600'000; // time began on a Thursday
constexpr int64_t Fee = 10, PeopleFirstMs = 5000;
constexpr int Levels = 14;

} // namespace

League::League(Database& database, Accounts& accounts, Sessions& sessions, Matches& matches, Clock& clock)
    : database(database), accounts(accounts), sessions(sessions), matches(matches), clock(clock), weekMs(SevenDaysMs),
      week(WeekNow())
{
    sessions.OnRequest("getWeeklyLeague", [this](const auto& userId, const auto&) { return Show(userId); });
    sessions.OnRequest("joinWeeklyLeague", [this](const auto& userId, const auto&) { return Join(userId); });
    sessions.OnRequest("leaveWeeklyLeague", [this](const auto& userId, const auto&) {
        StopSearch(userId);
        return std::string("{}");
    });
    matches.leagueMatchSettles = [this](const Match& match) { Count(match); };

    auto rows = database.Select("SELECT value FROM settings WHERE name = 'league_week'");
    if (const auto stored = rows.Next() ? engine::FromJson<Week>(rows.Text(0)) : engine::Result<Week>{}) week = *stored;
    // Nobody has stayed connected through a restart.
    for (auto waiting = database.Select("SELECT user_id FROM league_searches"); waiting.Next();)
        searches.push_back({waiting.Text(0), 0});
    while (!searches.empty()) StopSearch(std::string(searches.front().userId));
    Step();
}

std::vector<League::Search>::const_iterator League::Find(const std::string& userId) const
{
    return std::find_if(searches.begin(), searches.end(), [&](const Search& s) { return s.userId == userId; });
}

std::string League::Join(const std::string& userId)
{
    if (IsSearching(userId)) return Show(userId);
    if (matches.IsPlaying(userId)) return Sessions::Refusal("A match is already active.");
    if (isBusy(userId)) return Sessions::Refusal("You are already entered in a tournament.");
    Transaction transaction(database);
    bool hasPaid = false;
    accounts.Change(userId, [&](Account& account) {
        hasPaid = account.coins >= Fee;
        if (hasPaid) account.coins -= Fee;
    });
    if (!hasPaid) return Sessions::Refusal("Not enough Coins.");
    database.Run("INSERT INTO league_searches (user_id) VALUES (?1)", userId);
    transaction.Commit();
    searches.push_back({userId, clock.Now()});
    sessions.PushAccount(userId);
    std::string answer = Show(userId);
    clock.In(0, [this] { Pair(); }); // the answer goes first
    return answer;
}

void League::StopSearch(const std::string& userId)
{
    const auto search = Find(userId);
    if (search == searches.end()) return;
    Transaction transaction(database);
    accounts.Change(userId, [](Account& account) { account.coins += Fee; });
    database.Run("DELETE FROM league_searches WHERE user_id = ?1", userId);
    transaction.Commit();
    sessions.PushAccount(userId);
    searches.erase(search);
}

void League::Step()
{
    if (clock.Now() >= week.endMs) EndWeek();
    Pair();
    clock.In(1, [this] { Step(); });
}

// People meet each other; whoever finds nobody for a while plays a bot.
void League::Pair()
{
    while (searches.size() >= 2) Seat(std::string(searches[0].userId), std::string(searches[1].userId));
    if (!searches.empty() && clock.Now() - searches[0].sinceMs >= PeopleFirstMs)
        Seat(std::string(searches[0].userId), "");
}

void League::Seat(const std::string& first, const std::string& second)
{
    Match match;
    match.id = "m" + engine::NewGuid();
    match.level = week.level;
    match.tournamentID = "league" + std::to_string(week.startMs);
    match.tournamentCup = WeeklyLeagueCup;
    match.entryCost = Fee;
    match.seats = {{.userId = first, .paid = true}, {.userId = second, .paid = true}};
    match.seats[1].bot = BotInLeague(int(random() % BotsThatPlay));
    match.turnSeat = second.empty() ? 0 : int(random() % 2);
    std::erase_if(searches, [&](const Search& s) { return s.userId == first || s.userId == second; });
    Transaction transaction(database);
    database.Run("DELETE FROM league_searches WHERE user_id IN (?1, ?2)", first, second);
    matches.Begin(std::move(match));
    transaction.Commit();
}

// Within the transaction that settles the match. It counts for the week in which it ends.
void League::Count(const Match& match)
{
    for (int seat = 0; seat < 2; ++seat) {
        const std::string& userId = match.seats[size_t(seat)].userId;
        if (userId.empty()) continue;
        database.Run("INSERT INTO league (user_id, played, points) VALUES (?1, 1, ?2) ON CONFLICT (user_id) "
                     "DO UPDATE SET played = played + 1, points = points + excluded.points",
                     userId, int64_t(match.winnerSeat == seat ? PointsForWin : PointsForLoss));
        clock.In(0, [this, userId] { sessions.PushEvent(userId, "weeklyLeagueChanged", "{}"); });
    }
}

std::string League::Show(const std::string& userId)
{
    constexpr size_t Longest = 300, WithFaces = 20;
    WeeklyLeague shown;
    shown.searching = IsSearching(userId);
    shown.playing = matches.IsPlaying(userId);
    shown.enabled = true;
    shown.entryFee = Fee;
    shown.endsAt = week.endMs;
    for (const int64_t prize : LeaguePrizes) shown.prizePool += prize;
    shown.rows.emplace();
    const std::vector<Standing> standings = Standings();
    for (size_t place = 0; place < standings.size(); ++place) {
        if (place < Longest) shown.rows->push_back(Describe(standings[place], place, place < WithFaces));
        if (standings[place].userId == userId) shown.own = Describe(standings[place], place, true);
    }
    return engine::ToJson(shown);
}

League::Week League::WeekNow()
{
    const int64_t number = clock.Now() / weekMs;
    return {number * weekMs, (number + 1) * weekMs, int(number % Levels) + 1};
}

void League::SetWeek(int minutes)
{
    weekMs = minutes > 0 ? minutes * 60'000 : SevenDaysMs;
    week = WeekNow();
    SaveWeek();
}

void League::SaveWeek()
{
    database.Run("INSERT INTO settings (name, value) VALUES ('league_week', ?1) "
                 "ON CONFLICT (name) DO UPDATE SET value = excluded.value",
                 engine::ToJson(week));
}

} // namespace server
