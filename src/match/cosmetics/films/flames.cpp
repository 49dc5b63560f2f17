/*
 * Builds the triangles of comets and blasts, while two materials draw the fire on them. A corner's
 * colour is no colour here: it carries the tail's length, a seed and the strength, and its texture
 * coordinates tell the place in radii from the middle of the fire. The shapes gather whatever is
 * added until `Clear`, so a film that moves its fire has to clear them before each showing. The
 * materials and the noise are made once and shared.
 */
#include "match/cosmetics/films/flames.h"

#include "engine/graphics/material.h"
#include "engine/graphics/painting.h"

using engine::Color;
using engine::Vec2;

namespace {

constexpr int Side = 128;
constexpr float LongestTail = 16; // in radii: what fits into a colour's byte

float Dice(int x, int y, int salt)
{
    uint32_t h = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + uint32_t(salt) * 2246822519u;
    h = (h ^ (h >> 13)) * 1274126177u;
    return float((h ^ (h >> 16)) & 0xffff) / 65535;
}

// Each octave is finer than the one before, and counts for less.
float NoiseAt(int x, int y, int cells, int octaves)
{
    // The parts count 1, 0.6, 0.36 and so on; dividing by their sum keeps the result from 0 to 1
    // for any number of octaves.
    float sum = 0, whole = 0, part = 1;
    for (int octave = 0; octave < octaves; ++octave, cells *= 2, part *= 0.6f) {
        const float fx = float(x * cells) / Side, fy = float(y * cells) / Side;
        const int cx = int(fx), cy = int(fy);
        const float tx = engine::SmoothStep(0, 1, fx - float(cx)), ty = engine::SmoothStep(0, 1, fy - float(cy));
        const auto corner = [&](int dx, int dy) {
            // The remainder makes the corners past the last cell those of the first, which is why
            // the edges join. The salts differ for each octave and for both colours: 28 to 31 with
            // four octaves, 14 and 15 with two.
            return Dice((cx + dx) % cells, (cy + dy) % cells, octave + octaves * 7);
        };
        sum += part * engine::Lerp(engine::Lerp(corner(0, 0), corner(1, 0), tx),
                                   engine::Lerp(corner(0, 1), corner(1, 1), tx), ty);
        whole += part;
    }
    // Summed noise crowds around the middle, so it is spread: 0.7 becomes 0.88, and what lies
    // below about 0.24 becomes 0.
    return engine::Clamp01((sum / whole - 0.5f) * 1.9f + 0.5f);
}

// Smooth noise that joins at its edges: fine in red, coarse in green.
engine::Ref<engine::Texture> Noise()
{
    static const auto noise = [] {
        const auto made = engine::Paint(Side, Side, [](Vec2 fromMiddle) {
            // Counts from the corner instead of the middle, as the cells in `NoiseAt` must not be
            // negative.
            const int x = int(fromMiddle.x + Side / 2), y = int(fromMiddle.y + Side / 2);
            return Color(NoiseAt(x, y, 6, 4), NoiseAt(x, y, 3, 2), 0);
        });
        made->sampling.x = made->sampling.y = engine::Texture::Wrap::Repeat;
        return made;
    }();
    return noise;
}

void AddSquare(ui::Shape& shape, Vec2 middle, Vec2 x, Vec2 y, const engine::Rect& uv, const Color& kind)
{
    // `uv` serves twice: it places the corner along the two axes, and is handed on as the texture
    // coordinate.
    const ui::Shape::Vertex corners[] = {{middle + x * uv.x + y * uv.y, kind, {uv.x, uv.y}},
                                         {middle + x * uv.x + y * uv.Top(), kind, {uv.x, uv.Top()}},
                                         {middle + x * uv.Right() + y * uv.Top(), kind, {uv.Right(), uv.Top()}},
                                         {middle + x * uv.Right() + y * uv.y, kind, {uv.Right(), uv.y}}};
    for (const int corner : {0, 1, 2, 0, 2, 3}) shape.triangles.push_back(corners[corner]);
}

} // namespace

Flames::Flames(EffectStage& stage) : comets(stage.AddShape("FIRE")), blasts(stage.AddShape("BLAST"))
{
    static const auto fire = engine::Material::Create("Vantrel/Fire"),
                      blast = engine::Material::Create("Vantrel/Blast");
    comets->material = fire;
    blasts->material = blast;
    comets->texture = blasts->texture = Noise();
}

void Flames::Clear()
{
    comets->triangles.clear();
    blasts->triangles.clear();
}

void Flames::AddComet(Vec2 at, Vec2 way, float radius, float length, float strength, float seed)
{
    // Both axes are one radius long, so the square is measured in radii. `way` needs a length and
    // `radius` must not be 0, as both are divided by.
    const Vec2 back = -glm::normalize(way) * radius, across(-back.y, back.x);
    // From 1.9 radii before the middle to the tail's end, and 2.3 to either side. A radius of 92
    // with a tail of 620 ends at 6.74, and 6.74 / 16 = 0.42 goes into the colour.
    AddSquare(*comets, at, back, across, {-1.9f, -2.3f, length / radius + 1.9f, 4.6f},
              {length / radius / LongestTail, seed, 0, strength});
}

void Flames::AddBlast(Vec2 at, float reach, float strength, float seed)
{
    constexpr int Corners = 12;
    constexpr float Widest = 1.3f; // no flame gets further
    const auto corner = [&](int i) {
        const float angle = 2 * engine::Pi * float(i) / Corners;
        // The corners lie a little outside the circle, at 1.3 / cos(15°) = 1.35, so that the sides
        // touch it and cut nothing off.
        const Vec2 place = Vec2(std::cos(angle), std::sin(angle)) * (Widest / std::cos(engine::Pi / Corners));
        return ui::Shape::Vertex{at + place * reach, {0, seed, 0, strength}, place};
    };
    // A fan of ten triangles from the first corner.
    for (int i = 1; i + 1 < Corners; ++i)
        for (const int c : {0, i, i + 1}) blasts->triangles.push_back(corner(c));
}
