#pragma once

namespace engine {

// The pictures that `Assets::LoadAhead` has begun to bring, and those that drawing lacks.
struct PicturesAhead {
    static bool Any();
    static void BringToCard(); // a piece, once a frame
};

} // namespace engine
