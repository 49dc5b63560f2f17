#include "table/physics/table_geometry.h"
#include "table/physics/venue_tables.h"
#include "table/rules/levels.h"

#include <algorithm>

namespace physics {

namespace {

using Layout = VantrelPlusDonorGeometryV1::Layout;

constexpr float HoleRadiusByVenueSlot[8][6]{
    {32.3f, 35.7f, 32, 34.9f, 37.3f, 34.5f},    // top left, middle, right, bottom left, middle, right
    {29.8f, 31, 29.8f, 29.8f, 30, 30},          //
    {27.9f, 28, 28.2f, 27.9f, 29.1f, 26.9f},    //
    {18.4f, 25.3f, 17.2f, 21.6f, 26.4f, 20.5f}, //
    {17.5f, 17.7f, 15.8f, 19.1f, 20, 17},       //
    {20.6f, 19.9f, 20.5f, 20.6f, 21, 20.4f},    //
    {16.3f, 12.6f, 14.9f, 14.8f, 11, 13.5f},    //
    {14.9f, 18.4f, 16.4f, 14.8f, 19.7f, 16.6f},
};

struct BreakSpots {
    Vec2 head, foot;
};
constexpr BreakSpots SpotsByLevelPair[7]{
    {{364, 332}, {825, 332}},
    {{369, 331}, {819, 331}},
    {{352, 330}, {840, 330}},
    {{345, 329}, {851, 329}},
    {{349, 334}, {838, 334}},
    {{339, 330}, {852, 330}},
    {{344.13388f, 329.41788f}, {848.8636f, 329.41788f}},
};

int VenueSlot(int venue) { return std::clamp((venue - 1) / 2, 0, 7); }

// The numbers are points: x, y, x, y ...
void Scale(std::span<float> points, float x, float y)
{
    for (size_t i = 0; i < points.size(); ++i) points[i] *= i % 2 ? y : x;
}

} // namespace

VRXTableGeometry::VRXTableGeometry(int venue, const Layout& layout, float explicitBallRadiusPx)
    : Venue(venue), BallRadiusPx(explicitBallRadiusPx > 0 ? explicitBallRadiusPx : BallRadiusPxForVenue(venue))
{
    for (int line = 0; line < LineCount; ++line) {
        const float* ends =
            line < RailCount ? &layout.Rails[4 * RailSourceOrder[line]] : &layout.Jaws[4 * (line - RailCount)];
        LineA[line] = {ends[0], ends[1]};
        LineB[line] = {ends[2], ends[3]};
    }
    for (int jaw : NoAimJaws) NoAim[RailCount + jaw] = true;
    for (int pocket = 0; pocket < PocketCount; ++pocket) {
        const float* points = &layout.Pockets[6 * pocket];
        Capture[pocket] = {points[0], points[1]};
        Inside[pocket] = {points[2], points[3]};
        Pivot[pocket] = {points[4], points[5]};
    }
    std::ranges::copy(HoleRadiusByVenueSlot[VenueSlot(venue)], HoleRadiusPx.begin());
    Left = LineA[0].x;
    Top = LineA[1].y;
    Bottom = LineA[3].y;
    Right = LineA[5].x;
}

const VRXTableGeometry& VRXTableGeometry::ForVenue(int donorVenue)
{
    static const auto all = [] {
        auto make = [](int venue) { return VRXTableGeometry(venue, VantrelPlusDonorGeometryV1::ForVenue(venue), 0); };
        return std::array{make(1), make(3), make(5), make(7), make(9), make(11), make(13), make(15)};
    }();
    return all[VenueSlot(donorVenue)];
}

float VRXTableGeometry::BallRadiusPxForVenue(int donorVenue)
{
    switch (donorVenue) {
    case 1:
    case 3:
        return 19;
    case 5:
    case 7:
        return 15.7f;
    case 13:
        return 10.5f;
    }
    return 13;
}

void VRXTableGeometry::Royal1314ArtPixelsToLegacyV143(std::span<float> coordinates)
{
    Scale(coordinates, 0.9974895f, 1.0043228f);
}

Layout VRXTableGeometry::Royal1314FeltLayoutV143()
{
    Layout layout = RoyalArtLayout();
    Royal1314ArtPixelsToLegacyV143(layout.Rails);
    Royal1314ArtPixelsToLegacyV143(layout.Jaws);
    return layout;
}

const VRXTableGeometry& VRXTableGeometry::ForRoyal1314ArtV142()
{
    static const VRXTableGeometry royal = [] {
        VRXTableGeometry table(13, Royal1314FeltLayoutV143(), 13);
        const VRXTableGeometry& pockets = ForVenue(11);
        table.Capture = pockets.Capture;
        table.Inside = pockets.Inside;
        table.Pivot = pockets.Pivot;
        table.HoleRadiusPx = pockets.HoleRadiusPx;
        // The art's pocket backs do not fit these pockets: as points they touch nothing.
        for (int jaw : NoAimJaws) table.LineB[RailCount + jaw] = table.LineA[RailCount + jaw];
        return table;
    }();
    return royal;
}

const VRXTableGeometry& VRXTableGeometry::Carom()
{
    static const VRXTableGeometry carom = [] {
        VRXTableGeometry table;
        table.Venue = 9;
        table.BallRadiusPx = 16;
        table.HasPockets = false;
        table.Right = 1000;
        table.Bottom = 500;
        constexpr Vec2 ends[RailCount][2]{{{0, 0}, {0, 500}},     {{0, 0}, {500, 0}},        {{500, 0}, {1000, 0}},
                                          {{0, 500}, {500, 500}}, {{500, 500}, {1000, 500}}, {{1000, 0}, {1000, 500}}};
        for (int line = 0; line < RailCount; ++line) {
            table.LineA[line] = ends[line][0];
            table.LineB[line] = ends[line][1];
        }
        return table;
    }();
    return carom;
}

VRXTableGeometry VRXTableGeometry::FromLegendMiniLayout(const Layout& layout)
{
    return VRXTableGeometry(13, layout, LegendMiniBallRadiusPx);
}

const VRXTableGeometry& LegendTournamentTableSource::MiniGeometry()
{
    static const VRXTableGeometry mini = [] {
        Layout layout = MiniSnookerArtLayout();
        for (std::span<float> points : {std::span<float>(layout.Rails), {layout.Jaws}, {layout.Pockets}})
            Scale(points, 1.0153322f, 1.0234948f);
        return VRXTableGeometry::FromLegendMiniLayout(layout);
    }();
    return mini;
}

const VRXTableGeometry& GeometryForLevel(int level)
{
    const rules::Table table = rules::OfLevel(level).table;
    if (table == rules::Table::Mini) return LegendTournamentTableSource::MiniGeometry();
    if (table == rules::Table::Carom) return VRXTableGeometry::Carom();
    return table == rules::Table::Royal ? VRXTableGeometry::ForRoyal1314ArtV142()
                                        : VRXTableGeometry::ForVenue(int(table));
}

Vec2 PrintedPoolBreakSpotSourcePixelV152(int level, bool cue)
{
    const BreakSpots& spots = SpotsByLevelPair[(std::clamp(level, 1, 14) - 1) / 2];
    return cue ? spots.head : spots.foot;
}

Vec2 SnookerSpotSourcePixel(int value, bool mini)
{
    if (mini) {
        constexpr Vec2 spots[]{{269, 410}, {269, 257}, {269, 333}, {588, 333}, {741, 333}, {992, 333}};
        return spots[std::clamp(value, 2, 7) - 2];
    }
    // The proportions of a full-size table, whose bed is 8.4 units long here.
    const VRXTableGeometry& table = GeometryForLevel(15);
    float unit = (table.Right - table.Left) / 8.4f;
    Vec2 centre{(table.Left + table.Right) / 2, (table.Top + table.Bottom) / 2};
    float baulk = table.Left + 1.7346034f * unit;
    float radius = 0.68725127f * unit;
    switch (value) {
    case 2:
        return {baulk, centre.y + radius};
    case 3:
        return {baulk, centre.y - radius};
    case 4:
        return {baulk, centre.y};
    case 6:
        return {centre.x + 2.1f * unit, centre.y};
    case 7:
        return {table.Right - 0.76256645f * unit, centre.y};
    }
    return centre;
}

} // namespace physics
