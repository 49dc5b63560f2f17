#include "GameRebuild/match/table_physics.h"

#include "GameRebuild/match/prototype_ball.h"

using physics::VRXTableGeometry;

void ManualTablePhysics::Initialize(int wantedLevel, Ref<SpriteRenderer> picture)
{
    level = wantedLevel;
    cloth = picture;
    world.reset();
    RebuildIfMoved();
    LoadLayout();
}

void ManualTablePhysics::RebuildIfMoved()
{
    if (!cloth) return;
    const engine::Bounds bounds = cloth->Bounds();
    const Rect now{bounds.Min().x, bounds.Min().y, bounds.size.x, bounds.size.y};
    if (now.w <= 0 || (world && now == area)) return;
    area = now;
    const auto place = [this](physics::Vec2 pixel) { return ToPhysics(SourcePixelToWorld(ToEngine(pixel))); };
    if (world)
        world->Rebuild(place);
    else
        world = std::make_unique<physics::VRXTableWorld>(physics::GeometryForLevel(level), place);
}

Vec2 ManualTablePhysics::SourcePixelToWorld(Vec2 pixel) const
{
    return {area.x + pixel.x / VRXTableGeometry::SourceWidth * area.w,
            area.Top() - pixel.y / VRXTableGeometry::SourceHeight * area.h};
}

Vec2 ManualTablePhysics::WorldToSourcePixel(Vec2 p) const
{
    return {(p.x - area.x) / area.w * VRXTableGeometry::SourceWidth,
            (area.Top() - p.y) / area.h * VRXTableGeometry::SourceHeight};
}

Vec2 ManualTablePhysics::ClampBallCenterInsidePlayable(Vec2 position, float radius) const
{
    return world ? ToEngine(world->ClampInside(ToPhysics(position), radius)) : position;
}
