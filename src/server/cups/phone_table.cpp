#include "server/cups/phone_table.h"

#include "table/physics/table_geometry.h"
#include "wire/packet.h"
#include "wire/table_state.h"

#include <algorithm>
#include <cmath>

namespace server {

namespace {

using Geometry = physics::VRXTableGeometry;

float Share(float value, float from, float to)
{
    const float share = (value - from) / (to - from);
    return std::isfinite(share) ? std::clamp(share, 0.0f, 1.0f) : 0.5f;
}

} // namespace

PhoneTable::PhoneTable(const Match& match, int level) : level(level)
{
    for (const physics::RackedBall& ball : physics::RackLevel(level, match.id))
        balls.push_back({ball.Number, ball.Pixel.x, ball.Pixel.y, true});
    const bool isSnooker = rules::OfLevel(level).game == rules::Game::Snooker;
    opensFrame = isSnooker && match.table.empty();
    const auto told = engine::FromJson<PoolOnlineTableState>(match.table);
    if (!told || told->pictureCorners.size() != 4) return;
    const std::vector<float>& corners = told->pictureCorners; // places are in the phone's own world, y up
    for (WatchedBall& ball : balls) {
        const auto found = std::ranges::find(told->balls, ball.n, &PoolOnlineBallState::number);
        if (found == told->balls.end()) continue;
        ball.x = Share(found->x, corners[0], corners[2]) * Geometry::SourceWidth;
        ball.y = Share(found->y, corners[1], corners[3]) * Geometry::SourceHeight;
        ball.alive = found->simulated;
    }
    pocketed = {told->seat0PocketedBallNumbersV1164, told->seat1PocketedBallNumbersV1164};
    if (isSnooker) pocketed = {told->seat0SnookerPots, told->seat1SnookerPots}; // it has no trays
    constexpr size_t MostPots = 200; // a phone may tell anything, and all who are in the cup would get it
    for (std::vector<int>& tray : pocketed) {
        std::erase_if(tray, [&](int number) { return !std::ranges::count(balls, number, &WatchedBall::n); });
        if (tray.size() > MostPots) tray.resize(MostPots);
    }
    scores = {int(pocketed[0].size()), int(pocketed[1].size())};
    if (isSnooker) scores = {told->playerScore, told->opponentScore};
    const auto sane = [](int count) { return std::clamp(count, 0, 1000); }; // a phone may tell anything
    shots = sane(told->playerShots) + sane(told->opponentShots);
    opensFrame = told->snookerOpeningBreakPendingV166;
}

void PhoneTable::TellHowItStands(LegendTournamentMatch& match) const
{
    match.scores = scores;
    match.pocketed = pocketed;
    match.shotCount = shots;
}

std::optional<physics::Stroke> PhoneTable::StrokeOf(const Match& match) const
{
    const auto stroke = engine::FromJson<PoolOnlinePacket>(match.stroke);
    const float length = stroke ? std::hypot(stroke->aimX, stroke->aimY) : 0;
    if (!(length > 1e-3f) || !std::isfinite(length) || !balls.front().alive) return std::nullopt;
    const auto within = [](float value, float least, float most) {
        return std::isfinite(value) ? std::clamp(value, least, most) : 0;
    };
    return physics::Stroke{.level = level,
                           .balls = OnTable(balls),
                           .aim = {stroke->aimX / length, -stroke->aimY / length},
                           .spin = {within(stroke->spinX, -1, 1), within(stroke->spinY, -1, 1)},
                           .power = within(stroke->power, 0, 1.2f),
                           .cuePower = float(std::clamp(stroke->shotCuePowerStatV18, 0, 8)) / 8,
                           .opensFrame = opensFrame};
}

std::optional<RollingBalls> PhoneTable::Replay(const Match& match)
{
    const auto stroke = StrokeOf(match);
    return stroke ? std::optional(Roll(balls, physics::Play(*stroke))) : std::nullopt;
}

} // namespace server
