// Whoever is out of a cup, or waits for its next round, may look on at the other tables.
#include "server/cups/cups.h"
#include "server/cups/offers.h"
#include "server/cups/phone_table.h"
#include "table/physics/table_geometry.h"
#include "table/rules/levels.h"

#include <algorithm>

namespace server {

namespace {

constexpr double JudgingSeconds = 5; // until the phone tells how its balls lie now

} // namespace

WatchedTable Cups::Describe(const LegendTournamentCup& cup, std::vector<WatchedBall> balls)
{
    using Geometry = physics::VRXTableGeometry;
    const char* mode = cup.IsCarom() ? "carom" : TableLevel(cup) == rules::MiniSnookerLevel ? "miniSnooker" : "pool";
    const bool isBed = cup.IsCarom();
    const Geometry& table = physics::GeometryForLevel(TableLevel(cup));
    return {mode,
            int(isBed ? table.Right : Geometry::SourceWidth),
            int(isBed ? table.Bottom : Geometry::SourceHeight),
            cup.rank,
            table.BallRadiusPx,
            std::move(balls)};
}

WatchedTable Cups::Describe(const Table& at)
{
    Cup& cup = cups.at(at.cup);
    const LegendTournamentMatch& match = MatchAt(at);
    std::vector<WatchedBall> balls;
    if (cup.shown.IsCarom())
        for (const LegendTournamentVector& ball : match.balls)
            balls.push_back({int(balls.size()), ball.x, ball.y, true});
    else if (IsBetweenBots(cup, match))
        balls = BotTableAt(cup, at.round, at.index).balls;
    else
        balls = PhoneTable(matches.FindStored(match.id).value_or(Match{.id = match.id}), TableLevel(cup.shown)).balls;
    return Describe(cup.shown, std::move(balls));
}

std::optional<Cups::Table> Cups::FindTable(const LegendTournamentCup& cup, const std::string& matchId)
{
    for (size_t round = 0; round < cup.rounds.size(); ++round)
        for (size_t i = 0; i < cup.rounds[round].size(); ++i)
            if (cup.rounds[round][i].id == matchId) return Table{cup.id, round, i};
    return std::nullopt;
}

std::string Cups::Watch(const std::string& userId, const std::string& matchId)
{
    watching.erase(userId);
    if (matchId.empty()) return "{}";
    const Cup* cup = CurrentOf(userId);
    const auto at = cup ? FindTable(cup->shown, matchId) : std::nullopt;
    if (!at || !MatchAt(*at).watchable) return Sessions::Refusal("This match cannot be watched.");
    watching[userId] = matchId;
    WatchedMatch seen{Describe(*at), {}};
    if (const auto shot = rolling.find(matchId); shot != rolling.end() && clock.Steady() < shot->second.endsAt)
        seen.shot = shot->second.shot;
    return engine::ToJson(seen);
}

void Cups::ShowToWatchers(const Table& at, WatchedTable afterwards, RollingBalls rolled)
{
    std::erase_if(rolling, [this](const auto& entry) { return entry.second.endsAt < clock.Steady(); });
    const LegendTournamentMatch& match = MatchAt(at);
    WatchedShot told{match.id,
                     match.sequence,
                     clock.Now(),
                     RollingBalls::PicturesPerSecond,
                     std::move(afterwards),
                     std::move(rolled.frames)};
    PushToWatchers(match.id, "tournamentWatchShot", engine::ToJson(told));
    rolling[match.id] = {std::move(told), clock.Steady() + int64_t(rolled.seconds * 1000)};
}

// Their strokes are played once more for those who look on. Of a bot's, which only the phone knows, they see where it
// leaves the balls.
void Cups::ShowPlay(const Match& played)
{
    const auto cup = cups.find(played.tournamentID);
    const auto at = cup == cups.end() ? std::nullopt : FindTable(cup->second.shown, played.id);
    if (!at || !MatchAt(*at).IsPlaying()) return;
    PhoneTable table(played, TableLevel(cup->second.shown));
    LegendTournamentMatch& match = MatchAt(*at);
    match.turnSeat = played.turnSeat;
    table.TellHowItStands(match);
    if (!IsWatched(match.id)) return;
    ++match.sequence;
    const RollingBalls still{std::vector<std::vector<float>>(1)};
    RollingBalls rolled = table.Replay(played).value_or(still);
    rolled.seconds += JudgingSeconds;
    ShowToWatchers(*at, Describe(cup->second.shown, std::move(table.balls)), std::move(rolled));
    PushToWatchers(match.id, "tournamentUpdate", Told(cup->second.shown));
}

bool Cups::IsWatched(const std::string& matchId) const
{
    return std::ranges::any_of(watching, [&](const auto& entry) { return entry.second == matchId; });
}

void Cups::PushToWatchers(const std::string& matchId, const std::string& event, const std::string& data)
{
    for (const auto& [userId, watched] : watching)
        if (watched == matchId) sessions.PushEvent(userId, event, data);
}

} // namespace server
