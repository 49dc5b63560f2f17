#pragma once

#include "table/physics/vector.h"

#include <array>
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

namespace physics {

// Ball numbers by position, and the twist of the whole rack. Everything follows from the match id, so that
// both devices of a match build the same rack without sending it.
struct OpeningRack {
    explicit OpeningRack(std::string_view matchId);
    Vec2 Turn(Vec2 offset) const { return {offset.x * Cos - offset.y * Sin, offset.y * Cos + offset.x * Sin}; }

    std::array<int, 15> EightBall; // row by row from the apex, the black in the middle of the third row
    // Row by row too: the 1 leads, the ball that wins lies in the middle of the third row.
    std::vector<int> Rotation(int winningBall) const;
    float Cos = 1, Sin = 0;

private:
    uint32_t rotationState;
};

// Ids are plain ASCII: their bytes are the characters that every device hashes.
uint32_t OpeningRackSeed(std::string_view matchId);
uint32_t NextOpeningRackRandom(uint32_t& state);
void ShuffleOpeningRack(std::span<int> order, uint32_t& state);

// In world units, for a table shown at the given scale of its art.
float SourceBallDiameterWorld(float sourceRadiusPx, float tableScale);

// The black pocket and the tight rack of 8-ball go by level.
bool UsesCompactPoolRack(int level); // the balls touch
float PoolRackSpacing(int level, float ballDiameter);
float PoolRackRowXStep(int level, float ballDiameter);

// Where balls stand from the rack's start point, x away from the cue ball. The start point is the black's
// place or the apex.
Vec2 PoolRackOffset(const OpeningRack& rack, int position, int level, float ballDiameter);
Vec2 DiamondRackOffset(const OpeningRack& rack, int slot, float ballDiameter);
Vec2 SnookerRedOffset(int red, float ballDiameter); // from 0, the one behind the pink

struct RackedBall {
    int Number;
    Vec2 Pixel;
};
// A whole table before the break, in source pixels and in the order in which the match creates its balls. These may be
// smaller than the level's own.
std::vector<RackedBall> RackLevel(int level, std::string_view matchId, float ballScale = 1);

} // namespace physics
