#include "server/cups/carom_table.h"

#include "table/rules/judge.h"

#include <algorithm>
#include <cmath>

namespace server {

namespace {

constexpr int64_t FirstTurnMs = 2'000;

// A hundredth of a unit is less than any phone can show, and a third of the message.
LegendTournamentVector Place(physics::Vec2 at) { return {std::round(at.x * 100) / 100, std::round(at.y * 100) / 100}; }

std::vector<LegendTournamentVector> Places(const physics::CaromBalls& balls)
{
    std::vector<LegendTournamentVector> places;
    for (const physics::Vec2 ball : balls) places.push_back(Place(ball));
    return places;
}

LegendTournamentCaromEvent Tell(const physics::CaromContact& contact)
{
    const auto [x, y] = Place(contact.at);
    const bool isCushion = contact.other < 0;
    return {contact.seconds,
            x,
            y,
            contact.speed,
            isCushion ? "table" : "ball",
            contact.ball,
            contact.other,
            contact.points,
            physics::CaromNumbers[size_t(isCushion ? contact.ball : contact.other)]};
}

} // namespace

int SeatOf(const LegendTournamentMatch& match, std::string_view uid)
{
    const auto found = std::find(match.ids.begin(), match.ids.end(), uid);
    return found == match.ids.end() ? -1 : int(found - match.ids.begin());
}

bool IsReady(const LegendTournamentMatch& match, int seat)
{
    return std::find(match.ready.begin(), match.ready.end(), match.ids[size_t(seat)]) != match.ready.end();
}

bool HasBegun(const LegendTournamentMatch& match) { return match.ready.size() == 2; }

void LayBalls(LegendTournamentMatch& match, int firstSeat)
{
    match.turnSeat = firstSeat;
    match.scores = {0, 0};
    match.stats.assign(2, {});
    match.balls = Places(physics::CaromStart);
}

physics::CaromBalls BallsOf(const LegendTournamentMatch& match)
{
    physics::CaromBalls balls = physics::CaromStart;
    for (size_t i = 0; i < std::min(balls.size(), match.balls.size()); ++i)
        balls[i] = {match.balls[i].x, match.balls[i].y};
    return balls;
}

void GiveTurn(LegendTournamentMatch& match, int seat, int64_t atMs)
{
    match.turnSeat = seat;
    match.active = match.ids[size_t(seat)];
    match.turnAt = atMs;
}

void TakeSeat(LegendTournamentMatch& match, int seat, int64_t nowMs)
{
    if (IsReady(match, seat)) return;
    match.ready.push_back(match.ids[size_t(seat)]);
    if (HasBegun(match)) GiveTurn(match, match.turnSeat, nowMs + FirstTurnMs);
}

void PassTurn(LegendTournamentMatch& match, int64_t nowMs)
{
    match.stats[size_t(match.turnSeat)].elapsed += nowMs - match.turnAt;
    match.stats[size_t(match.turnSeat)].run = 0;
    GiveTurn(match, 1 - match.turnSeat, nowMs);
}

int Leader(const LegendTournamentMatch& match)
{
    if (match.scores[0] == match.scores[1]) return 1 - match.turnSeat;
    return match.scores[0] > match.scores[1] ? 0 : 1;
}

CaromStrokeResult Strike(LegendTournamentMatch& match, const physics::CaromStroke& stroke, int targetScore,
                         int64_t nowMs, int64_t haste)
{
    const physics::CaromRun run = physics::PlayCarom(BallsOf(match), stroke);
    const auto seat = size_t(match.turnSeat);
    const rules::Ruling ruling = rules::Judge(run.shot, {.game = rules::Game::Carom,
                                                         .shooterScore = match.scores[seat],
                                                         .otherScore = match.scores[1 - seat],
                                                         .targetScore = targetScore});
    RariviZavevivaraVtats& stats = match.stats[seat];
    ++stats.shots;
    stats.accurate += ruling.points > 0;
    stats.triples += run.shot.touched.size() == physics::CaromStart.size() - 1;
    stats.maxShot = std::max(stats.maxShot, ruling.points);
    stats.run = ruling.points > 0 ? std::max(stats.run, 0) + 1 : 0;
    stats.longestRun = std::max(stats.longestRun, stats.run);
    stats.elapsed += std::max<int64_t>(nowMs - match.turnAt, 0);

    CaromStrokeResult result;
    LegendTournamentCaromShot& shot = result.shot;
    for (const physics::CaromBalls& balls : run.pictures) shot.frames.push_back(Places(balls));
    for (const physics::CaromContact& contact : run.contacts) {
        shot.events.push_back(Tell(contact));
        stats.cushions += contact.ball == 0 && contact.other < 0;
    }
    result.seconds = double(run.pictures.size() - 1) / physics::CaromRun::PicturesPerSecond;
    if (ruling.winner) result.winnerSeat = int(seat);

    match.scores[seat] += ruling.points;
    match.balls = shot.frames.back();
    ++match.sequence;
    ++match.shotCount;
    const int next = ruling.next == rules::Side::Shooter ? int(seat) : 1 - int(seat);
    shot.matchID = match.id;
    shot.shooter = match.active;
    shot.points = ruling.points;
    shot.scores = match.scores;
    shot.sequence = match.sequence;
    GiveTurn(match, next, nowMs + int64_t(result.seconds * 1000) / haste);
    shot.active = match.active;
    return result;
}

} // namespace server
