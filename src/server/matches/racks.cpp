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

} // namespace

int TableLevel(std::string_view cup, int level)
{
    return cup == CaromCup ? rules::CaromLevel : cup == MiniSnookerCup ? rules::MiniSnookerLevel : level;
}

Vec2 Rack::PixelOf(int ball) const { return std::ranges::find(balls, ball, &RackedBall::Number)->Pixel; }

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

Rack Racks::Of(int level, std::string_view matchId, const physics::StandingTable& table) const
{
    const Rack printed{physics::RackLevel(level, matchId), {}};
    Rack rack = printed;
    const rules::Game game = rules::OfLevel(level).game;
    if (rules::KindOf(game).isRotation)
        if (const auto apex = nineBall.ApexOf(level)) {
            using Geometry = physics::VRXTableGeometry;
            const Vec2 moved = Vec2{apex->x * Geometry::SourceWidth, apex->y * Geometry::SourceHeight} -
                               physics::PrintedPoolBreakSpotSourcePixelV152(level, false);
            for (RackedBall& ball : rack.balls)
                if (ball.Number != 0) ball.Pixel += moved;
        }
    if (game != rules::Game::Snooker) return rack;

    const auto packed = snooker.find(level);
    const auto starts = packed == snooker.end() ? SnookerStarts{} : packed->second;
    const auto moved = [&](int ball, std::string_view name) {
        const auto start = std::ranges::find(starts.elements, name, &SnookerStarts::Start::name);
        if (start == starts.elements.end()) return Vec2{};
        const Vec2 by = table.ToPixel({start->localX, start->localY}) - printed.PixelOf(ball);
        return physics::Length(by) > RoundingPixels ? by : Vec2{};
    };
    for (RackedBall& ball : rack.balls) // the reds keep their triangle
        ball.Pixel +=
            moved(rules::IsRed(ball.Number) ? rules::FirstRed : ball.Number, SnookerStarts::NameOf(ball.Number));

    std::vector<Vec2> limits, printedLimits;
    for (const auto& [name, ball] : SnookerStarts::LimitsOfD) {
        printedLimits.push_back(table.ToWorld(printed.PixelOf(ball)));
        limits.push_back(table.ToWorld(printed.PixelOf(ball) + moved(ball, name)));
    }
    if (physics::Length(limits[0] - limits[2]) < SnookerStarts::LeastD) limits = printedLimits;
    rack.d.emplace(limits[0], limits[1], limits[2], table.ToWorld(rack.PixelOf(0)));
    return rack;
}

} // namespace server
