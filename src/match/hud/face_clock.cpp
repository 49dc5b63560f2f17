/*
 * Draws the clock anew from the share of time left, 1 for a full turn and 0 for none. Shade grows
 * clockwise from upright, and the ring shrinks towards upright from the other side.
 */
#include "match/hud/face_clock.h"

#include "match/presentation/bands.h"

#include <utility>

using engine::Color;
using engine::Vec2;

namespace {

constexpr Color Shade{0.03f, 0.06f, 0.08f, 0.62f};
constexpr float FaceRadius = 58, Soft = 0.8f;
constexpr float RingFrom = 53, RingTo = 56.6f, Glow = 4, HandFrom = 34;
constexpr float NoTime = 0.001f; // less can't be seen

} // namespace

void DrawFaceClock(ui::Shape& shape, float left, const Color& ring)
{
    shape.triangles.clear();
    const float gone = (1 - left) * 360;
    if (left < 1 - NoTime) {
        bands::AddBand(shape, 0, FaceRadius, gone, Shade, Shade);
        // Both straight sides of the shade get a thin fading strip, each on its outer side.
        for (const auto& [degrees, aside] : {std::pair{0.0f, -Soft}, {gone, Soft}}) {
            const Vec2 out = FaceRadius * bands::Outwards(degrees), way = aside * bands::Outwards(degrees + 90);
            bands::AddQuad(shape, {0, 0}, out, out + way, way, Shade, Shade.WithAlpha(0));
        }
    }
    if (left <= NoTime) return;
    const Color glow = ring.WithAlpha(0.3f);
    // Negative degrees run the other way: with 0.25 left the shade covers 270 degrees and the ring
    // the other 90, and the hand stands where they meet.
    bands::AddBand(shape, RingFrom - Glow, RingFrom, -left * 360, ring.WithAlpha(0), glow);
    bands::AddBand(shape, RingTo, FaceRadius, -left * 360, glow, glow);
    bands::AddArc(shape, RingFrom, RingTo, -left * 360, ring, ring, Soft);
    if (left < 1 - NoTime) bands::AddSpoke(shape, HandFrom, RingTo, gone, 1.2f, ring, Soft);
}
