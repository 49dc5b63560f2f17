// Whoever is out of a carom cup, or waits for its next round, may look on at the other tables.
#include "GameRebuild/physics/table_geometry.h"
#include "server/cups/cups.h"

namespace server {

namespace {

WatchedTable Describe(const LegendTournamentMatch& match, int level)
{
    const physics::VRXTableGeometry& bed = physics::VRXTableGeometry::Carom();
    WatchedTable table{"carom", int(bed.Right), int(bed.Bottom), level, bed.BallRadiusPx, {}};
    for (const LegendTournamentVector& ball : match.balls)
        table.balls.push_back({int(table.balls.size()), ball.x, ball.y, true});
    return table;
}

} // namespace

std::string Cups::Watch(const std::string& userId, const std::string& matchId)
{
    watching.erase(userId);
    if (matchId.empty()) return "{}";
    const Cup* cup = CurrentOf(userId);
    const LegendTournamentMatch* match = cup ? cup->shown.FindMatch(matchId) : nullptr;
    if (!match || match->balls.empty()) return Sessions::Refusal("This match cannot be watched.");
    watching[userId] = matchId;
    WatchedMatch seen{Describe(*match, cup->shown.rank), {}};
    if (const auto shot = rolling.find(matchId); shot != rolling.end() && clock.Now() < shot->second.endsAt)
        seen.shot = shot->second.shot;
    return engine::ToJson(seen);
}

void Cups::ShowToWatchers(const Table& at, const LegendTournamentCaromShot& shot)
{
    std::erase_if(rolling, [this](const auto& entry) { return entry.second.endsAt < clock.Now(); });
    const LegendTournamentMatch& match = MatchAt(at);
    WatchedShot told;
    told.matchID = match.id;
    told.sequence = shot.sequence;
    told.startsAt = clock.Now();
    told.fps = LegendTournamentCaromShot::PicturesPerSecond;
    told.state = Describe(match, cups.at(at.cup).shown.rank);
    for (const auto& picture : shot.frames) {
        auto& frame = told.frames.emplace_back();
        for (const LegendTournamentVector& ball : picture) frame.insert(frame.end(), {ball.x, ball.y});
    }
    PushToWatchers(match.id, "tournamentWatchShot", engine::ToJson(told));
    rolling[match.id] = {std::move(told), match.turnAt};
}

void Cups::PushToWatchers(const std::string& matchId, const std::string& event, const std::string& data)
{
    for (const auto& [userId, watched] : watching)
        if (watched == matchId) sessions.PushEvent(userId, event, data);
}

} // namespace server
