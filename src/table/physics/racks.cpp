#include "table/physics/racks.h"

#include "table/physics/carom.h"
#include "table/physics/table_geometry.h"
#include "table/rules/levels.h"

#include <algorithm>
#include <numeric>

namespace physics {

namespace {

// The balls of a pool table are created in this order, and the simulation moves them in it.
constexpr int LegacyPoolBallCreationOrder[]{1, 9, 2, 3, 8, 10, 11, 4, 12, 5, 6, 13, 7, 14, 15};
// In a triangle. The middle of the third row is that of the whole rack, for the ball that wins.
constexpr int Heart = 4, UpperBackCorner = 10, LowerBackCorner = 14;

struct Place {
    int row, column;
};
Place InTriangle(int position)
{
    int row = 0;
    while (position > row) position -= ++row;
    return {row, position};
}

} // namespace

uint32_t OpeningRackSeed(std::string_view matchId)
{
    uint32_t hash = 2166136261u;
    for (unsigned char character : matchId) hash = (hash ^ character) * 16777619u;
    return std::max(hash, 1u);
}

uint32_t NextOpeningRackRandom(uint32_t& state)
{
    state ^= state << 13;
    state ^= state >> 17;
    return state ^= state << 5;
}

void ShuffleOpeningRack(std::span<int> order, uint32_t& state)
{
    for (size_t i = order.size(); i-- > 1;) std::swap(order[i], order[NextOpeningRackRandom(state) % (i + 1)]);
}

OpeningRack::OpeningRack(std::string_view matchId)
{
    uint32_t state = OpeningRackSeed(matchId);
    uint32_t size = NextOpeningRackRandom(state), side = NextOpeningRackRandom(state);

    // The libraries' sine and cosine differ between devices in the last bit; these few terms do not.
    double degrees = 1.25 + 2.75 * std::min(size % 1001 / 1000.0, 1.0);
    double angle = (side % 2 ? degrees : -degrees) * 3.14159265358979 / 180, square = angle * angle;
    Sin = float(angle * (1 - square / 6 * (1 - square / 20 * (1 - square / 42))));
    Cos = float(1 - square / 2 * (1 - square / 12 * (1 - square / 30 * (1 - square / 56))));

    rotationState = state;
    int solid = 1 + int(NextOpeningRackRandom(state) % 7);
    int stripe = 9 + int(NextOpeningRackRandom(state) % 7);
    bool stripeLow = NextOpeningRackRandom(state) % 2;
    std::array<int, 12> rest;
    auto end = rest.begin();
    for (int number = 1; number <= 15; ++number)
        if (number != 8 && number != solid && number != stripe) *end++ = number;
    ShuffleOpeningRack(rest, state);
    auto next = rest.begin();
    for (int position = 0; position < 15; ++position)
        EightBall[position] = position == Heart             ? 8
                              : position == UpperBackCorner ? (stripeLow ? solid : stripe)
                              : position == LowerBackCorner ? (stripeLow ? stripe : solid)
                                                            : *next++;
}

std::vector<int> OpeningRack::Rotation(int winningBall) const
{
    std::vector<int> order(size_t(winningBall - 2));
    std::iota(order.begin(), order.end(), 2);
    uint32_t state = rotationState;
    ShuffleOpeningRack(order, state);
    order.insert(order.begin(), 1);
    order.insert(order.begin() + Heart, winningBall);
    return order;
}

float SourceBallDiameterWorld(float sourceRadiusPx, float tableScale)
{
    return 2 * sourceRadiusPx * 0.008540269f * tableScale;
}

bool UsesCompactPoolRack(int level)
{
    const rules::Rack rack = rules::OfLevel(level).rack;
    return rack == rules::Rack::TightAroundBlack || rack == rules::Rack::TightFromApex;
}

float PoolRackSpacing(int level, float ballDiameter) { return ballDiameter * (UsesCompactPoolRack(level) ? 1 : 1.03f); }

float PoolRackRowXStep(int level, float ballDiameter)
{
    return PoolRackSpacing(level, ballDiameter) * (UsesCompactPoolRack(level) ? 0.8660254f : 0.87f);
}

Vec2 PoolRackOffset(const OpeningRack& rack, int position, int level, float ballDiameter)
{
    float step = PoolRackRowXStep(level, ballDiameter);
    auto [row, column] = InTriangle(position);
    Vec2 fromBlack{step * float(row - 2), (float(column) - float(row) / 2) * PoolRackSpacing(level, ballDiameter)};
    return Vec2{rules::OfLevel(level).rack == rules::Rack::TightFromApex ? 2 * step : 0, 0} + rack.Turn(fromBlack);
}

Vec2 DiamondRackOffset(const OpeningRack& rack, int slot, float ballDiameter)
{
    constexpr Vec2 diamond[]{{0, 0}, {1, -0.5f}, {1, 0.5f}, {2, -1}, {2, 0}, {2, 1}, {3, -0.5f}, {3, 0.5f}, {4, 0}};
    float spacing = ballDiameter * 1.01f;
    Vec2 place = diamond[std::clamp(slot, 0, 8)];
    return rack.Turn({place.x * 0.87f * spacing, place.y * spacing});
}

Vec2 SnookerRedOffset(int red, float ballDiameter)
{
    float spacing = ballDiameter * 1.035f;
    auto [row, column] = InTriangle(red);
    return {0.87f * spacing * float(row), (float(column) - float(row) / 2) * spacing};
}

namespace {

// In a rack whose balls are shuffled. No default: so the compiler names this place for a new shape.
Vec2 ShuffledOffset(const OpeningRack& rack, int position, int level, float ballDiameter)
{
    switch (rules::OfLevel(level).rack) {
    case rules::Rack::Diamond:
        return DiamondRackOffset(rack, position, ballDiameter);
    case rules::Rack::LooseAroundBlack:
    case rules::Rack::TightAroundBlack:
    case rules::Rack::TightFromApex:
        return PoolRackOffset(rack, position, level, ballDiameter);
    case rules::Rack::Triangle:
    case rules::Rack::Line:
        break; // each ball has its own place
    }
    return {};
}

} // namespace

std::vector<RackedBall> RackLevel(int level, std::string_view matchId, float ballScale)
{
    const VRXTableGeometry& table = GeometryForLevel(level);
    float diameter = 2 * table.BallRadiusPx * ballScale;
    std::vector<RackedBall> balls;
    auto add = [&balls](int number, Vec2 from, Vec2 offset) { // offsets have y up
        balls.push_back({number, from + Vec2{offset.x, -offset.y}});
    };
    const rules::Rack shape = rules::OfLevel(level).rack;
    if (shape == rules::Rack::Line) {
        for (size_t i = 0; i < CaromStart.size(); ++i) add(CaromNumbers[i], CaromStart[i], {});
        return balls;
    }
    if (level == rules::MiniSnookerLevel) {
        // Its places are printed in the pixels of its own picture, which is a little smaller than the others.
        const auto printed = [](Vec2 p) {
            return Vec2{p.x * VRXTableGeometry::SourceWidth / 1174, p.y * VRXTableGeometry::SourceHeight / 681};
        };
        add(0, printed({269, 373}), {});
        for (int red = 0; red < 6; ++red) add(101 + red, printed({786, 333}), SnookerRedOffset(red, diameter));
        for (int value = 2; value <= 7; ++value) add(200 + value, printed(SnookerSpotSourcePixel(value, true)), {});
        return balls;
    }
    if (shape == rules::Rack::Triangle) {
        Vec2 brown = SnookerSpotSourcePixel(4, false), pink = SnookerSpotSourcePixel(6, false);
        float unit = (table.Right - table.Left) / 8.4f;
        add(0, {table.Left + 1.2f * unit, brown.y}, {});
        for (int red = 0; red < 15; ++red)
            add(101 + red, pink + Vec2{diameter * 1.04f, 0}, SnookerRedOffset(red, diameter));
        for (int value = 2; value <= 7; ++value) add(200 + value, SnookerSpotSourcePixel(value, false), {});
        return balls;
    }
    OpeningRack rack(matchId);
    Vec2 foot = PrintedPoolBreakSpotSourcePixelV152(level, false);
    add(0, PrintedPoolBreakSpotSourcePixelV152(level, true), {});
    const rules::Kind kind = rules::KindOf(rules::OfLevel(level).game);
    const std::vector<int> order =
        kind.isRotation ? rack.Rotation(kind.winningBall) : std::vector(rack.EightBall.begin(), rack.EightBall.end());
    for (int number : LegacyPoolBallCreationOrder) {
        const auto found = std::ranges::find(order, number);
        if (found == order.end()) continue;
        add(number, foot, ShuffledOffset(rack, int(found - order.begin()), level, diameter));
    }
    return balls;
}

} // namespace physics
