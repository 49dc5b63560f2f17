#include "server/matches/racks.h"

#include "table/physics/table_geometry.h"
#include "table/rules/ball_on.h"
#include "table/rules/levels.h"
#include "wire/cup_kinds.h"

#include <algorithm>
#include <fstream>
#include <iterator>
#include <optional>

namespace server {

namespace {

using physics::RackedBall;
using physics::Vec2;

constexpr float RoundingPixels = 0.01f; // on the way to the world and back

template <class T>
std::optional<T> Read(const std::string& assets, const std::string& name)
{
    std::ifstream file(assets + "/" + name + ".json");
    return std::move(engine::FromJson<T>(std::string(std::istreambuf_iterator<char>(file), {})).record);
}

Vec2 PlaceOf(const std::vector<RackedBall>& balls, int number)
{
    return std::ranges::find(balls, number, &RackedBall::Number)->Pixel;
}

} // namespace

int TableLevel(std::string_view cup, int level)
{
    return cup == CaromCup ? rules::CaromLevel : cup == MiniSnookerCup ? rules::MiniSnookerLevel : level;
}

Racks::Racks(const std::string& assets)
    : nineBall(Read<NineBallRackLayoutV1169>(assets, NineBallRackLayoutV1169::Name).value_or(NineBallRackLayoutV1169{}))
{
    for (int level = 1; level <= rules::VenueCount; ++level) {
        if (rules::OfLevel(level).game != rules::Game::Snooker) continue;
        auto starts = Read<SnookerStarts>(assets, SnookerStarts::PathOf(level));
        if (!starts && snooker.contains(level - 1)) starts = snooker[level - 1]; // the package has one for both
        if (starts) snooker[level] = std::move(*starts);
    }
}

std::vector<RackedBall> Racks::Of(int level, std::string_view matchId, const physics::StandingTable& table) const
{
    const std::vector<RackedBall> printed = physics::RackLevel(level, matchId);
    std::vector<RackedBall> balls = printed;
    if (rules::KindOf(rules::OfLevel(level).game).isRotation)
        if (const auto apex = nineBall.ApexOf(level)) {
            using Geometry = physics::VRXTableGeometry;
            const Vec2 moved = Vec2{apex->x * Geometry::SourceWidth, apex->y * Geometry::SourceHeight} -
                               physics::PrintedPoolBreakSpotSourcePixelV152(level, false);
            for (RackedBall& ball : balls)
                if (ball.Number != 0) ball.Pixel += moved;
        }
    const auto starts = snooker.find(level);
    if (starts == snooker.end()) return balls;
    for (RackedBall& ball : balls) {
        const auto& all = starts->second.elements;
        const auto start = std::ranges::find(all, SnookerStarts::NameOf(ball.Number), &SnookerStarts::Start::name);
        if (start == all.end()) continue;
        const int first = rules::IsRed(ball.Number) ? rules::FirstRed : ball.Number; // the reds keep their triangle
        const Vec2 moved = table.ToPixel({start->localX, start->localY}) - PlaceOf(printed, first);
        if (physics::Length(moved) > RoundingPixels) ball.Pixel += moved;
    }
    return balls;
}

} // namespace server
