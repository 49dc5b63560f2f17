#pragma once

#include "table/physics/vector.h"

#include <array>
#include <span>

namespace physics {

struct TableLayout;

// One table in the pixels of its art, y down: the 28 lines that balls bounce off, the six pockets and the
// box of the rails. Lines 0 to 5 are the rails (left end, top left, top right, bottom left, bottom right,
// right end), 6 to 27 the jaws, grouped by pocket. Pockets run top left to top right, then bottom left to
// bottom right; the one opposite pocket i is 5 - i.
class VRXTableGeometry {
public:
    static constexpr int RailCount = 6, JawCount = 22, LineCount = 28, PocketCount = 6;
    static constexpr float SourceWidth = 1192, SourceHeight = 697;
    static constexpr float LegendMiniBallRadiusPx = 15.2f;
    static constexpr std::array<int, 6> NoAimJaws{1, 5, 9, 12, 16, 20}; // the backs of the pockets
    static constexpr std::array<int, 6> RailSourceOrder{4, 0, 1, 2, 3, 5};

    // A ball radius of 0 or less takes the venue's own.
    VRXTableGeometry(int venue, const TableLayout& layout, float explicitBallRadiusPx);

    static const VRXTableGeometry& ForVenue(int donorVenue); // any number: the nearest venue answers
    static float BallRadiusPxForVenue(int donorVenue);
    static const VRXTableGeometry& ForRoyal1314ArtV142(); // levels 13 and 14
    static const VRXTableGeometry& Carom();               // 1000 x 500, no pockets
    static VRXTableGeometry FromLegendMiniLayout(const TableLayout& layout);
    static TableLayout Royal1314FeltLayoutV143();
    // From pixels of the 1195 x 694 art of levels 13 and 14 to those that every other table uses.
    static void Royal1314ArtPixelsToLegacyV143(std::span<float> coordinates);

    int Venue = 0; // whose cushions it has: 13 is the royal table too, and mini snooker; 9 also carom
    float BallRadiusPx = 0;
    std::array<Vec2, LineCount> LineA, LineB;
    std::array<bool, LineCount> NoAim{}; // these stop the aim guide without counting as a cushion
    std::array<Vec2, PocketCount> Capture, Inside, Pivot;
    std::array<float, PocketCount> HoleRadiusPx{};
    float Left = 0, Right = 0, Top = 0, Bottom = 0;
    bool HasPockets = true;
    bool Royal1314MouthCaptureV146 = false; // balls drop at the pivots instead of the capture points

private:
    VRXTableGeometry() = default;
};

// The mini snooker table of the cups.
struct LegendTournamentTableSource {
    static const VRXTableGeometry& MiniGeometry();
};

const VRXTableGeometry& GeometryForLevel(int level);

// Where the cue ball and the rack's foot stand before a break, as printed on the cloth of levels 1 to 14.
Vec2 PrintedPoolBreakSpotSourcePixelV152(int level, bool cue);

// The spot of a snooker colour by its value, 2 yellow to 7 black. Green, brown and yellow are also the top,
// the centre and the bottom of the D.
Vec2 SnookerSpotSourcePixel(int value, bool mini);

} // namespace physics
