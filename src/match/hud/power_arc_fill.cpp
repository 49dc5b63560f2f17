#include "match/hud/power_arc_fill.h"

#include "engine/core/object.h"
#include "engine/graphics/batch.h"

namespace {

constexpr int FullArcSegments = 96;

} // namespace

engine::Bounds PowerArcRadialFill::Bounds() const { return Owner().Get<SpriteRenderer>()->Bounds(); }

void PowerArcRadialFill::Draw(engine::Batch& batch) const
{
    if (shown <= 0 || !lit) return;
    const Vec2 size = lit->Size();
    const auto at = [&](Vec2 p) { // from the middle of the lower edge; the arc is a half circle of radius 1
        return engine::BatchVertex{Pose().PointToWorld({p.x * size.x / 2, (p.y - 0.5f) * size.y, 0}),
                                   {0.5f + p.x / 2, p.y},
                                   engine::ToBytes(color)};
    };
    const auto rim = [&](int step) {
        const float angle = engine::Pi * (1 - shown * float(step) / FullArcSegments);
        return at({std::cos(angle), std::sin(angle)});
    };
    for (int i = 0; i < FullArcSegments; i += 2)
        batch.Quad({at({0, 0}), rim(i), rim(i + 1), rim(i + 2)}, lit->Picture());
}
