#include "table/physics/geometry_file.h"
#include "table/physics/table_world.h"
#include "table/physics/venue_tables.h"

#include <gtest/gtest.h>

#include <fstream>
#include <sstream>
#include <stdexcept>

using namespace physics;

namespace {

// Level 5: rails from 106.5 to 1088.2 and 83 to 576, in pixels with y down.
const VRXTableWorld& PixelTable()
{
    static const VRXTableWorld table(GeometryForLevel(5), [](Vec2 pixel) { return pixel; });
    return table;
}
constexpr float Radius = 15.7f;

} // namespace

// The art is made from the file, the balls roll by the built-in numbers: `simulate --geometry` writes it anew.
TEST(Table, TheArtScriptsReadTheSameGeometry)
{
    std::stringstream file;
    file << std::ifstream(SOURCE_FOLDER "/assets/tables/geometry.json").rdbuf();
    EXPECT_EQ(file.str(), GeometryJson());
}

TEST(Table, EveryLevelHasItsGeometry)
{
    struct {
        int level, venue;
        float radius;
    } cases[]{{-3, 1, 19},    {2, 1, 19},   {4, 3, 19},   {6, 5, 15.7f},   {7, 9, 13},
              {10, 7, 15.7f}, {12, 11, 13}, {14, 13, 13}, {15, 13, 10.5f}, {99, 13, 10.5f}};
    for (auto [level, venue, radius] : cases) {
        EXPECT_EQ(GeometryForLevel(level).Venue, venue) << level;
        EXPECT_EQ(GeometryForLevel(level).BallRadiusPx, radius) << level;
    }
    EXPECT_EQ(&VRXTableGeometry::ForVenue(-5), &VRXTableGeometry::ForVenue(2));
    EXPECT_EQ(&VRXTableGeometry::ForVenue(99), &VRXTableGeometry::ForVenue(15));
    EXPECT_THROW(VantrelPlusDonorGeometryV1::ForVenue(2), std::out_of_range);
    const std::array<float, 23> tooFew{};
    EXPECT_THROW(VantrelPlusDonorGeometryV1::Layout(tooFew, {}, {}), std::logic_error);
}

TEST(Table, TouchesIncludeTheExactDistance)
{
    const VRXTableWorld& table = PixelTable();
    Vec2 hit;
    EXPECT_EQ(table.FirstLineTouch({300, 93}, 10, hit), 1);
    EXPECT_EQ(hit, (Vec2{300, 83}));
    EXPECT_EQ(table.FirstLineTouch({300, 93.01f}, 10, hit), -1);
    EXPECT_EQ(table.PocketAt({94.25f + 31, 70}, 31), 0);
    EXPECT_EQ(table.PocketAt({94.25f + 31.01f, 70}, 31), -1);
    EXPECT_EQ(table.NearestPocket({1000, 500}), 5);

    VRXTableWorld carom(VRXTableGeometry::Carom(), [](Vec2 pixel) { return pixel; });
    EXPECT_EQ(carom.PocketAt({0, 0}, 100), -1);
    EXPECT_EQ(carom.NearestPocket({0, 0}), -1);
    // A collapsed line touches nothing: the back of the first pocket of levels 13 and 14.
    VRXTableWorld royal(GeometryForLevel(13), [](Vec2 pixel) { return pixel; });
    EXPECT_FALSE(royal.TouchLine(royal.A[7], 100, 7, hit));
}

// On a table that lies askew no shortcut may miss a touch.
TEST(Table, ATurnedTableTouchesAlike)
{
    VRXTableWorld turned(GeometryForLevel(5), [](Vec2 p) {
        return Vec2{p.x * 0.8f - p.y * 0.6f, p.x * 0.6f + p.y * 0.8f};
    });
    for (int x = 110; x < 1088; x += 7) {
        Vec2 hit, hitTurned;
        Vec2 at{float(x), 90};
        EXPECT_EQ(turned.FirstLineTouch({at.x * 0.8f - at.y * 0.6f, at.x * 0.6f + at.y * 0.8f}, Radius, hitTurned),
                  PixelTable().FirstLineTouch(at, Radius, hit))
            << x;
    }
    // A ball that got out beside a corner comes back there, not in some other corner of the world's box.
    Vec2 out = turned.Axes.ToWorld({1200, 40}), speed = turned.Axes.ToWorld({3, -1});
    EXPECT_TRUE(turned.ClampToTable(out, speed, Radius));
    EXPECT_LT(Length(turned.Axes.FromWorld(out) - Vec2{1088.2f - Radius, 83 + Radius}), 0.1f);
    EXPECT_LT(Length(turned.Axes.FromWorld(speed) - Vec2{-3, 1}), 1e-4f);
}

TEST(Table, EscapedBallsComeBack)
{
    Vec2 near{106.5f - 1.9f * Radius, 300}, velocity{-1, 2};
    EXPECT_FALSE(PixelTable().ClampToTable(near, velocity, Radius));
    Vec2 far{106.5f - 2.1f * Radius, 300};
    EXPECT_TRUE(PixelTable().ClampToTable(far, velocity, Radius));
    EXPECT_EQ(far, (Vec2{106.5f + Radius, 300}));
    EXPECT_EQ(velocity, (Vec2{1, 2}));
    Rectangle rect;
    EXPECT_FALSE(PixelTable().TryGetPlayableRect(300, rect));
    EXPECT_EQ(PixelTable().ClampInside({0, 0}, 300), Vec2{});
    EXPECT_EQ(PixelTable().ClampInside({0, 0}, 10), (Vec2{116.5f, 93}));
}

TEST(Table, TheAimStopsAtTheFirstWallOrPocket)
{
    const VRXTableWorld& table = PixelTable();
    AimCast wall = table.CastAim({300, 300}, {0, -1}, Radius, 2 * Radius, 2000);
    EXPECT_EQ(wall.Kind, AimStopKind::Wall);
    EXPECT_NEAR(wall.Travel, 300 - 83 - Radius, 1e-3);
    EXPECT_EQ(wall.Normal, (Vec2{0, 1}));
    AimCast pocket = table.CastAim({597.35f, 300}, {0, -1}, Radius, 2 * Radius, 2000);
    EXPECT_EQ(pocket.Kind, AimStopKind::Pocket);
    EXPECT_EQ(pocket.Index, 1);
    EXPECT_NEAR(pocket.Travel, 300 - 50.7f - 2 * Radius, 1e-3);
    EXPECT_EQ(table.CastAim({300, 300}, {0, -1}, Radius, 2 * Radius, 100).Kind, AimStopKind::None);
    // From inside the cushion: out freely, but not deeper.
    EXPECT_EQ(table.CastAim({300, 90}, {0, 1}, Radius, 2 * Radius, 100).Kind, AimStopKind::None);
    EXPECT_EQ(table.CastAim({300, 90}, {0, -1}, Radius, 2 * Radius, 100).Travel, 0);
}
