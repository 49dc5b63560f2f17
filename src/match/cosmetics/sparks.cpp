/*
 * Turns streaks and glows into plain triangles appended to the caller's list, which is never
 * cleared here, so many can share one shape.
 */
#include "match/cosmetics/sparks.h"

using engine::Vec2;

void sparks::AddStreak(Triangles& out, Vec2 head, Vec2 tail, float width, const engine::Color& bright, float tailAlpha)
{
    const Vec2 along = head - tail;
    // Shorter than 0.01 there is no direction to normalize, and nothing is added.
    if (glm::dot(along, along) < 1e-4f) return;
    const Vec2 side = glm::normalize(Vec2(-along.y, along.x)) * width;
    const engine::Color dim = bright.WithAlpha(bright.a * tailAlpha);
    // From head (100, 0) to tail (0, 0) with width 3 the flanks lie at (84, 3) and (84, -3): width
    // counts to each side.
    const Vec2 widest = head - along * 0.16f;
    for (const Vec2 flank : {widest - side, widest + side}) {
        out.push_back({head, bright});
        out.push_back({flank, bright});
        out.push_back({tail, dim});
    }
}

void sparks::AddGlow(Triangles& out, Vec2 middle, Vec2 radii, const engine::Color& color)
{
    constexpr float Large = 2500; // then a disc is worth cutting off the square's clear corners
    if (radii.x * radii.y > Large) {
        // The eight-sided rim covers about 2.99 of the square's 4, a quarter less to fill, for six
        // triangles instead of two. A radius of 50 gives just 2500 and stays a square.
        constexpr float Seen = 0.95f, Side = Seen * 0.41421356f; // half of one of eight
        constexpr Vec2 Rim[] = {{Seen, -Side}, {Seen, Side},   {Side, Seen},   {-Side, Seen},
                                {-Seen, Side}, {-Seen, -Side}, {-Side, -Seen}, {Side, -Seen}};
        for (size_t i = 1; i + 1 < std::size(Rim); ++i)
            for (const Vec2 at : {Rim[0], Rim[i], Rim[i + 1]}) out.push_back({middle + at * radii, color, at});
        return;
    }
    const ui::Shape::Vertex corners[] = {{middle + Vec2(-radii.x, -radii.y), color, {-1, -1}},
                                         {middle + Vec2(-radii.x, radii.y), color, {-1, 1}},
                                         {middle + Vec2(radii.x, radii.y), color, {1, 1}},
                                         {middle + Vec2(radii.x, -radii.y), color, {1, -1}}};
    for (const int corner : {0, 1, 2, 0, 2, 3}) out.push_back(corners[corner]);
}
