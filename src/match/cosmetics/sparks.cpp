#include "match/cosmetics/sparks.h"

using engine::Vec2;

void sparks::AddStreak(Triangles& out, Vec2 head, Vec2 tail, float width, const engine::Color& bright, float tailAlpha)
{
    const Vec2 along = head - tail;
    if (glm::dot(along, along) < 1e-4f) return;
    const Vec2 side = glm::normalize(Vec2(-along.y, along.x)) * width;
    const engine::Color dim = bright.WithAlpha(bright.a * tailAlpha);
    const Vec2 widest = head - along * 0.16f;
    for (const Vec2 flank : {widest - side, widest + side}) {
        out.push_back({head, bright});
        out.push_back({flank, bright});
        out.push_back({tail, dim});
    }
}

void sparks::AddGlow(Triangles& out, Vec2 middle, Vec2 radii, const engine::Color& color)
{
    const ui::Shape::Vertex corners[] = {{middle + Vec2(-radii.x, -radii.y), color, {0, 0}},
                                         {middle + Vec2(-radii.x, radii.y), color, {0, 1}},
                                         {middle + Vec2(radii.x, radii.y), color, {1, 1}},
                                         {middle + Vec2(radii.x, -radii.y), color, {1, 0}}};
    for (const int corner : {0, 1, 2, 0, 2, 3}) out.push_back(corners[corner]);
}
