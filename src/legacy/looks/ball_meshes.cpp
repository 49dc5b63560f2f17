/*
 * Makes the shapes and plain wraps of the older balls by computation. Spheres and wraps are kept
 * in static maps under what was asked for, so a second call with the same key gets the same shared
 * object, and a change made to it shows for its other users. A wrap takes its colour from the
 * ball's number or snooker value and from the level's rules, and its rows fill the sphere's v from
 * pole to pole.
 */
#include "legacy/looks/ball_meshes.h"

#include "match/core/prototype_ball.h"
#include "table/rules/levels.h"

#include <map>

using engine::Mesh;

namespace {

constexpr Color White{0.965f, 0.955f, 0.915f};
constexpr Color Pool[] = {{1, 0.72f, 0.015f},      {0.035f, 0.24f, 0.88f},  {0.92f, 0.035f, 0.045f},
                          {0.39f, 0.065f, 0.64f},  {1, 0.29f, 0.02f},       {0.02f, 0.48f, 0.16f},
                          {0.53f, 0.015f, 0.055f}, {0.018f, 0.018f, 0.022f}};
constexpr Color Snooker[] = {{0.78f, 0.035f, 0.055f}, {1, 0.82f, 0.05f},     {0.02f, 0.36f, 0.16f},
                             {0.45f, 0.22f, 0.08f},   {0.06f, 0.28f, 0.82f}, {0.95f, 0.5f, 0.62f},
                             {0.018f, 0.018f, 0.022f}};

struct Paint {
    Color color;
    bool striped = false;
};

// The order of the tests decides: number 0 is white before the snooker value is asked, and that
// goes before the level's rules. Number 11 at a level without plain balls gives (11 - 1) % 8 = 2,
// the colour of 3, and is striped; 8 gives 7 and stays whole.
Paint PaintOf(const PrototypeBall& ball, int level)
{
    const int number = ball.BallNumber;
    if (number == 0) return {White};
    if (ball.SnookerValue > 0) return {Snooker[size_t(std::min(ball.SnookerValue, 7) - 1)]};
    if (rules::OfLevel(level).plainBalls) // reds against yellows
        return {number == 8 ? Pool[7] : number < 8 ? Color(0.78f, 0.035f, 0.055f) : Color(0.995f, 0.845f, 0.08f)};
    return {Pool[size_t((number - 1) % 8)], number > 8};
}

} // namespace

Ref<Mesh> balls::Sphere(int rings, int columns)
{
    static std::map<std::pair<int, int>, Ref<Mesh>> made;
    Ref<Mesh>& mesh = made[{rings, columns}];
    if (mesh) return mesh;
    mesh = Mesh::Create();
    // Both loops run one past the count. The last column lies on the first but has u = 1 instead
    // of 0; if they shared points, the last strip would squeeze the whole wrap in backwards.
    for (int j = 0; j <= rings; ++j)
        for (int i = 0; i <= columns; ++i) {
            const float down = engine::Pi * float(j) / float(rings),
                        around = 2 * engine::Pi * float(i) / float(columns);
            const Vec3 normal(-std::cos(around) * std::sin(down), std::cos(down), -std::sin(around) * std::sin(down));
            mesh->points.push_back(normal * 0.5f);
            mesh->normals.push_back(normal);
            mesh->uv.push_back({float(i) / float(columns), 1 - float(j) / float(rings)});
        }
    // With 16 columns a row has 17 points, so cell (j 2, i 3) starts at 37 and its triangles are
    // 37, 38, 54 and 38, 55, 54.
    const auto row = uint32_t(columns + 1);
    for (uint32_t j = 0; j < uint32_t(rings); ++j)
        for (uint32_t i = 0; i < uint32_t(columns); ++i) {
            const uint32_t a = j * row + i;
            for (const uint32_t corner : {a, a + 1, a + row, a + 1, a + row + 1, a + row})
                mesh->triangles.push_back(corner);
        }
    mesh->Changed();
    return mesh;
}

Ref<Mesh> balls::Disc()
{
    constexpr int Segments = 32;
    constexpr float Radius = 0.17f;
    static const Ref<Mesh> mesh = [] {
        const auto made = Mesh::Create();
        made->points.push_back({0, 0, 0});
        // Point 0 is the middle, so rim point i has index i + 1. The last rim point lies on the
        // first and closes the fan.
        for (int i = 0; i <= Segments; ++i) {
            const float a = 2 * engine::Pi * float(i) / Segments;
            made->points.push_back({Radius * std::sin(a), Radius * std::cos(a), 0});
            if (i > 0)
                for (const int corner : {0, i, i + 1}) made->triangles.push_back(uint32_t(corner));
        }
        made->uv.assign(made->points.size(), {0.5f, 0.5f});
        made->Changed();
        return made;
    }();
    return mesh;
}

Ref<Texture> balls::PlainWrap(const PrototypeBall& ball, int level)
{
    static std::map<std::pair<int, bool>, Ref<Texture>> made;
    // The 100 keeps a snooker ball of value 5 apart from the ball numbered 5.
    const int key = ball.SnookerValue > 0 ? 100 + ball.SnookerValue : ball.BallNumber;
    Ref<Texture>& wrap = made[{key, rules::OfLevel(level).plainBalls}];
    if (wrap) return wrap;
    // Each row has one colour, so a column is enough.
    constexpr int Rows = 256;
    const Paint paint = PaintOf(ball, level);
    wrap = Texture::Create(4, Rows);
    const auto pixels = wrap->Edit();
    for (int row = 0; row < Rows; ++row) {
        const float v = (float(row) + 0.5f) / Rows, light = 0.94f + 0.08f * std::sin(engine::Pi * v);
        // Of the 256 rows, 81 to 174 get the band's colour: row 80 has v = 0.3145, just short of
        // 0.315.
        const Color color = paint.striped && (v < 0.315f || v > 0.685f) ? White : paint.color;
        std::fill_n(pixels.begin() + row * 4, 4, engine::ToBytes((color * light).WithAlpha(1)));
    }
    wrap->sampling = {Texture::Filter::Trilinear, Texture::Wrap::Repeat, Texture::Wrap::Clamp, true, 16, -0.25f};
    return wrap;
}

Ref<Texture> balls::CleanWhite()
{
    static const auto white = Texture::Create(2, 2, {255, 255, 255, 255});
    return white;
}
