#pragma once

#include "engine/graphics/camera.h"

namespace engine {

// Drawing the world takes most of a frame. While something heavy plays over it, and nothing in it moves, the picture of
// the last frame is shown again.
class StillWorld {
public:
    static void Want(); // from now on; it lasts a second longer, in which the next one may begin
    // Whether it was enough to show the kept picture; `digest` is that of all that is to be drawn.
    static bool ShowAgain(RenderTarget& surface, uint64_t digest);
    static void Drawn(const RenderTarget& surface);
    static bool IsWanted();
    static void Forget(); // the card's memory with it

private:
    static Ref<RenderTarget> kept;
    static uint64_t last;
    static double wantedAt;
    static bool isKept, isStill, isPicture;
};

} // namespace engine
