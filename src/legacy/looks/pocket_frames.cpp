/*
 * Builds two tables of 30 pocket pictures, with the cut and pivot of each, by easing from a first
 * shape to the smallest and on to a last one. At picks the frame for a moment and starts over when
 * the time runs out.
 */
#include "legacy/looks/pocket_frames.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

using Frames = PocketAnimationFrames;

namespace {

struct Shape {
    engine::Rect rect;
    engine::Vec2 pivot;
};

// The pocket is smallest half way, and nearly as large as at first when it ends.
Frames::Animation Make(const Shape& first, const Shape& smallest, const Shape& last, bool isCorner)
{
    // Bit k tells whether the corner's picture k ends in "_0"; the middle pocket takes the
    // opposite. Bit 1 is set, so the corner uses pocket_00001_0 and the middle pocket_00001.
    constexpr int SuffixedInCorner = 1 << 1 | 1 << 2 | 1 << 3 | 1 << 4 | 1 << 6 | 1 << 7 | 1 << 9 | 1 << 10 | 1 << 18 |
                                     1 << 21 | 1 << 24 | 1 << 25 | 1 << 27 | 1 << 28 | 1 << 29;
    constexpr int Half = 15;
    Frames::Animation all;
    for (int k = 0; k < 30; ++k) {
        // Shifts the later frames by half a step: frame 7 starts at 7/30 s, frame 8 at 8.5/30 and
        // frame 29 at 1 s, which leaves it 1/60 s.
        const float late = k < 8 ? 0 : k < 22 ? 0.5f : 1;
        const Shape& from = k <= Half ? first : smallest;
        const Shape& to = k <= Half ? smallest : last;
        const float way = k <= Half ? float(k) / Half : float(k - Half) / (29 - Half);
        // Starts and ends gently: a third of the way, at k = 5, gives t = 0.25.
        const float t = (1 - std::cos(way * engine::Pi)) / 2;
        const auto between = [t](float a, float b) { return a + (b - a) * t; };
        char name[16];
        std::snprintf(name, sizeof name, "pocket_000%02d", k);
        const bool suffixed = bool(SuffixedInCorner >> k & 1) == isCorner;
        all[size_t(k)] = {(float(k) + late) / 30,
                          std::string("PocketOriginal/pocket/") + name + (suffixed ? "_0" : ""),
                          name,
                          {between(from.rect.x, to.rect.x), between(from.rect.y, to.rect.y),
                           between(from.rect.w, to.rect.w), between(from.rect.h, to.rect.h)},
                          engine::Lerp(from.pivot, to.pivot, t)};
    }
    return all;
}

} // namespace

const Frames::Animation Frames::Corner =
    Make({{71.02675f, 78.011116f, 142.93697f, 133.92917f}, {0.55250406f, 0.53751463f}},
         {{90.02675f, 75.01291f, 125.93034f, 118.95081f}, {0.47624147f, 0.63040423f}},
         {{71.07612f, 78.07612f, 142.91791f, 133.84775f}, {0.55223227f, 0.53735596f}}, true);
const Frames::Animation Frames::Middle =
    Make({{70.051315f, 113.07612f, 157.8814f, 88.91984f}, {0.50638443f, 0.41524908f}},
         {{75.04291f, 128.07613f, 146.93904f, 81.910965f}, {0.51012373f, 0.26765493f}},
         {{71.051315f, 113.02675f, 155.93188f, 87.905975f}, {0.50630236f, 0.42059997f}}, false);

// Serves both animations, as their durations are equal. Frames must be in order of time. At 1.2 s,
// t is 0.183, the first later frame is 6 at 0.2, and so frame 5 shows. A negative time gives the
// first frame.
const Frames::FrameSpec& Frames::At(const Animation& animation, float seconds)
{
    const float t = std::fmod(seconds, CornerDuration);
    const auto next = std::ranges::upper_bound(animation, t, {}, &FrameSpec::time);
    return next == animation.begin() ? animation.front() : *(next - 1);
}
