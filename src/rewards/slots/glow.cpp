/*
 * Paints two round sprites pixel by pixel, a soft glow and a ragged puff of smoke, and keeps each
 * in a static local, so that all callers share one picture.
 */
#include "rewards/slots/glow.h"

#include "engine/core/math.h"
#include "engine/graphics/painting.h"

using engine::Clamp01;
using engine::Color;
using engine::PerlinNoise;
using engine::Ref;
using engine::Sprite;

namespace {

// `paint` gets the pixel, and how far it lies from the middle: 1 at the edge.
template <class Paint>
Ref<Sprite> PaintRound(int size, const char* name, Paint paint)
{
    const float middle = float(size - 1) / 2;
    const auto texture = engine::Paint(size, size, [paint, middle](engine::Vec2 fromMiddle) {
        // In the corners of the square the distance reaches about 1.41, so a painter has to clamp
        // what it derives from it.
        return paint(fromMiddle + middle, glm::length(fromMiddle) / middle);
    });
    return Sprite::Create(texture, {}, name);
}

} // namespace

Ref<Sprite> SoftGlow()
{
    static const Ref<Sprite> glow = PaintRound(64, "Soft Glow", [](engine::Vec2, float r) {
        const float a = Clamp01(1 - r);
        return engine::White.WithAlpha(a * a);
    });
    return glow;
}

Ref<Sprite> SmokePuff()
{
    static const Ref<Sprite> puff = PaintRound(128, "Smoke Puff", [](engine::Vec2 p, float r) {
        const auto noise = [p](float scale, float x, float y) { return PerlinNoise(scale * p.x + x, scale * p.y + y); };
        const float n = Clamp01(0.5f * noise(0.035f, 13.1f, 7.3f) + 0.3f * noise(0.08f, 41.7f, 3.9f) +
                                0.2f * noise(0.17f, 5.5f, 29.2f));
        // The noise moves the edge in or out by up to 0.275, which makes the outline ragged.
        const float thin = 1 - engine::SmoothStep(0, 1, (r + (n - 0.5f) * 0.55f - 0.15f) / 0.85f);
        // The first factor takes the outer 15 percent down to zero; the noise alone could leave
        // smoke at the rim.
        const float alpha = Clamp01((1 - r) / 0.15f) * (0.35f + 0.65f * n) * thin * thin, grey = 0.6f + 0.4f * n;
        return Color(grey, grey, grey, Clamp01(alpha));
    });
    return puff;
}
