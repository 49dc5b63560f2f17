#pragma once

#include "engine/graphics/render_target.h"

#include <span>
#include <vector>

namespace engine {

// Drawing the world takes most of a frame, and little of it moves. What lies under the lowest thing that does is kept
// as a picture, and shown again instead of being drawn.
class StillWorld {
public:
    static void Want(); // from now on; it lasts a second longer, in which the next one may begin
    static bool IsWanted();
    // `digests` has one for each thing that is to be drawn, the lowest first. Puts the kept picture onto the surface,
    // and tells how many of them it shows.
    static size_t ShowAgain(RenderTarget& surface, std::span<const uint64_t> digests);
    static size_t KeepsAfter() { return keepsAfter; } // so many of them are to be drawn in this frame; 0: it keeps none
    static void Keep(const RenderTarget& surface);
    static void Forget(); // the card's memory with it

private:
    static Ref<RenderTarget> kept;
    static std::vector<uint64_t> last, shown; // what was drawn in the last frame, and what the kept picture shows
    static double wantedAt;
    static size_t keepsAfter;
    static int growing; // frames in which it could have shown more
    static bool isPicture;
    static int shownOn; // which surface
};

} // namespace engine
