#pragma once

#include "engine/core/math_records.h"

#include <array>
#include <string>
#include <vector>

// Sizes of the older table, in world units.
inline constexpr float TableWidth = 9.24f, TableHeight = 4.92f, TableCenterY = -0.3f, BallRadius = 0.18f,
                       CushionFaceInset = 0.04f;

// A pocket swallows whatever touches it, and this is how that looks.
struct PoolPocket {
    engine::Vec2 center{0, 0};
    float radius = 0.32f;

    static constexpr float rimPhaseSeconds = 0.14f, // across the mouth
        dropPhaseSeconds = 0.18f, travelPastCenter = 0.07f, rotationTurns = 0.38f, finalScaleRatio = 0.16f,
                           finalBrightness = 0.6f,
                           goUnderFrameAt = 0.42f; // of the drop
};

// What balls meet: six cushions and six pockets, around the cloth. The table built in code and the placed ones fill the
// same list.
struct TableBodies {
    struct Rail {
        std::string name;
        std::vector<engine::Vec2> points;
        bool isClosed = true; // the points go around it; else they are a line
        float radius = 0;     // of its edges
    };
    std::vector<Rail> rails;
    std::array<PoolPocket, 6> pockets; // the upper ones from left to right, then the lower ones
    engine::Rect cloth;

    // Cushions along the edges of a cloth of any size; their faces stand a little inside it.
    static TableBodies Around(const engine::Rect& cloth, float faceInset = 0);
};

// Cushions as lines with jaws at their ends, for tables that authors place. All shares are of the cloth's sides.
struct PoolEditableBoundaryGrid {
    float edgeRadius = 0.018f, pocketRadius = 0.32f;
    float cornerGapRatio = 0.065f, sidePocketHalfGapRatio = 0.045f;
    float jawDepthRatio = 0.035f, jawLengthRatio = 0.03f; // how far the jaws reach in, and along the cushion
    RECORD(PoolEditableBoundaryGrid, edgeRadius, pocketRadius, cornerGapRatio, sidePocketHalfGapRatio, jawDepthRatio,
           jawLengthRatio)

    TableBodies Around(const engine::Rect& cloth) const;
};

// What a ball of that size, sent along `way` (a unit vector), would touch first.
struct SweepHit {
    float distance = 0;
    engine::Vec2 center{0, 0}; // of the ball that was sent, there
    engine::Vec2 point{0, 0}, normal{0, 0};
    int ball = -1; // which one of `balls`; none: a cushion
};
bool Sweep(const TableBodies& table, const std::vector<engine::Vec2>& balls, engine::Vec2 from, engine::Vec2 way,
           float radius, float farthest, SweepHit& hit);
