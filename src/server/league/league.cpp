#include "server/league/league.h"

#include "engine/data/clock.h"
#include "server/store/settings.h"

#include <algorithm>

namespace server {

namespace {

using engine::DayMs;
constexpr int64_t SevenDaysMs = 7 * DayMs; // time began on a Thursday
constexpr int64_t Fee = 10, PeopleFirstMs = 5000;
constexpr int Levels = 14;
constexpr int64_t TableKeptMs = 4000;
constexpr size_t LongestTable = 300;
constexpr size_t MostOfAvatars = 400'000; // with more a table of all that can be worn would fit into no message
constexpr std::string_view WeekSetting = "league_week";

} // namespace

League::League(Database& database, Accounts& accounts, Sessions& sessions, Matches& matches, History& history,
               Clock& clock)
    : database(database), accounts(accounts), sessions(sessions), matches(matches), history(history), clock(clock),
      weekMs(SevenDaysMs), week(WeekNow())
{
    sessions.OnRequest(request::League,
                       [this](const auto& userId, const auto& request) { return Show(userId, request.sequence); });
    sessions.OnRequest(request::JoinLeague, [this](const auto& userId, const auto&) { return Join(userId); });
    sessions.OnRequest(request::EnterDeviceLeague,
                       [this](const auto& userId, const auto&) { return EnterOnDevice(userId); });
    sessions.OnRequest(request::LeaveLeague, [this](const auto& userId, const auto&) {
        StopSearch(userId);
        return std::string("{}");
    });
    matches.leagueMatchSettles = [this](const Match& match) { Count(match); };

    if (const auto stored = engine::FromJson<Week>(ReadSetting(database, WeekSetting).value_or("")))
        week = *stored;
    else
        Save(week);
    // Nobody has stayed connected through a restart.
    for (auto waiting = database.Select("SELECT user_id FROM league_searches"); waiting.Next();)
        searches.push_back({waiting.Text(0), 0});
    while (!searches.empty()) StopSearch(std::string(searches.front().userId));
    clock.Every(1, [this] { Step(); });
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
    if (database.Select("SELECT 1 FROM league WHERE user_id = ?1 AND played >= ?2", userId, MostMatches).Next())
        return Sessions::Refusal("Weekly match limit reached.");
    Transaction transaction(database);
    bool hasPaid = false;
    accounts.Change(userId, [&](Account& account) {
        hasPaid = account.coins >= Fee;
        if (hasPaid) account.coins -= Fee;
    });
    if (!hasPaid) return Sessions::Refusal("Not enough Coins.");
    database.Run("INSERT INTO league_searches (user_id) VALUES (?1)", userId);
    transaction.Commit();
    matches.stopSearches(userId);
    searches.push_back({userId, clock.Steady()});
    sessions.PushAccount(userId);
    std::string answer = Show(userId);
    clock.In(0, [this] { Pair(); }); // the answer goes first
    return answer;
}

// A league that the phone runs by itself, from Wednesday to Wednesday: only its fee is paid here, once a week.
std::string League::EnterOnDevice(const std::string& userId)
{
    constexpr int64_t DeviceFee = 500;
    const int64_t wednesday = (clock.Now() / DayMs + 1) / 7;
    Transaction transaction(database);
    if (database.Select("SELECT 1 FROM device_leagues WHERE user_id = ?1 AND week = ?2", userId, wednesday).Next())
        return "{}";
    bool hasPaid = false;
    accounts.Change(userId, [&](Account& account) {
        const Account before = account;
        hasPaid = account.gold >= DeviceFee;
        if (hasPaid) account.gold -= DeviceFee;
        history.AddChange("Bet in Weekly League", before, account);
    });
    if (!hasPaid) return Sessions::Refusal("Not enough G. You need G 500.");
    database.Run("INSERT OR REPLACE INTO device_leagues (user_id, week) VALUES (?1, ?2)", userId, wednesday);
    transaction.Commit();
    sessions.PushAccount(userId);
    return "{}";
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
    if (clock.Now() >= week.endMs)
        EndWeek();
    else if (clock.HasCome(week.endMs, weekMs))
        PutWeekRight();
    Pair();
}

// People meet each other, the same two once a day; whoever finds nobody for a while plays a bot.
void League::Pair()
{
    if (const int64_t day = clock.Now() / DayMs; std::exchange(metDay, day) != day) met.clear();
    for (size_t i = 0; i < searches.size();) {
        const std::string first = searches[i].userId;
        const auto other = std::find_if(searches.begin() + long(i) + 1, searches.end(),
                                        [&](const Search& search) { return !HaveMet(first, search.userId); });
        if (other != searches.end()) {
            const std::string second = other->userId;
            Seat(first, second);
            met.insert(std::minmax(first, second));
        } else if (botsAllowed && clock.Steady() - searches[i].sinceMs >= PeopleFirstMs) {
            Seat(first, "");
        } else {
            ++i;
        }
    }
}

void League::Seat(const std::string& first, const std::string& second)
{
    Match match;
    match.id = NewMatchId();
    match.level = week.level;
    match.tournamentID = "league" + std::to_string(week.startMs);
    match.tournamentCup = WeeklyLeagueCup;
    match.entryCost = Fee;
    match.seats = {{.userId = first, .paid = true}, {.userId = second, .paid = true}};
    match.seats[1].bot = BotInLeague(int(random() % BotsThatPlay));
    match.turnSeat = second.empty() ? 0 : int(random() % 2);
    const std::vector<Search> before = searches;
    std::erase_if(searches, [&](const Search& s) { return s.userId == first || s.userId == second; });
    try {
        Transaction transaction(database);
        database.Run("DELETE FROM league_searches WHERE user_id IN (?1, ?2)", first, second);
        matches.Begin(std::move(match));
        transaction.Commit();
    } catch (...) {
        searches = before; // they go on searching, and their fee isn't lost
        throw;
    }
}

// Within the transaction that settles the match. It counts for the week in which it ends. Whoever gave up or left gets
// no point for having been there.
void League::Count(const Match& match)
{
    table.clear();
    for (int seat = 0; seat < 2; ++seat) {
        const std::string& userId = match.seats[size_t(seat)].userId;
        if (userId.empty()) continue;
        const int points = match.winnerSeat == seat ? PointsForWin : match.WasLeft() ? 0 : PointsForLoss;
        database.Run("INSERT INTO league (user_id, played, points) VALUES (?1, 1, ?2) ON CONFLICT (user_id) "
                     "DO UPDATE SET played = played + 1, points = points + excluded.points",
                     userId, int64_t(points));
        clock.In(0, [this, userId] { sessions.PushEvent(userId, news::LeagueChanged, "{}"); });
    }
}

// The table is the same for everybody, and asked for every few seconds while it is shown.
void League::Refresh()
{
    if (!table.empty() && clock.Steady() - tableMs < TableKeptMs) return;
    table = Standings();
    tableMs = clock.Steady();
    const std::string before = engine::ToJson(shown);
    shown.clear();
    size_t avatars = 0;
    for (size_t place = 0; place < std::min(table.size(), LongestTable); ++place) {
        shown.push_back(Describe(place));
        std::string& avatar = shown.back().avatar_data;
        if (avatars + avatar.size() > MostOfAvatars) avatar.clear();
        avatars += avatar.size();
    }
    if (engine::ToJson(shown) != before) edition = std::max(edition + 1, clock.Now());
}

std::string League::Show(const std::string& userId, int64_t knownEdition)
{
    Refresh();
    WeeklyLeague league;
    league.searching = IsSearching(userId);
    league.playing = matches.IsPlaying(userId);
    league.enabled = true;
    league.entryFee = Fee;
    league.maxMatches = MostMatches;
    league.endsAt = week.endMs;
    for (const int64_t prize : LeaguePrizes) league.prizePool += prize;
    league.edition = edition;
    if (knownEdition != edition) league.rows = shown;
    league.own = OwnRow(userId);
    return engine::ToJson(league);
}

std::optional<WeeklyLeagueRow> League::OwnRow(const std::string& userId)
{
    const auto own = std::ranges::find(table, userId, &Standing::userId);
    return own == table.end() ? std::nullopt : std::optional(Describe(size_t(own - table.begin())));
}

League::Week League::WeekNow()
{
    const int64_t number = clock.Now() / weekMs;
    return {number * weekMs, (number + 1) * weekMs, int(number % Levels) + 1};
}

// It began by a clock that was ahead. What was played since counts for the true one.
void League::PutWeekRight()
{
    const Week now = WeekNow();
    Save(now);
    week = now;
    table.clear();
}

void League::SetWeek(int minutes)
{
    weekMs = minutes > 0 ? minutes * 60'000 : SevenDaysMs;
    PutWeekRight();
}

void League::Save(const Week& week) { KeepSetting(database, WeekSetting, engine::ToJson(week)); }

} // namespace server
