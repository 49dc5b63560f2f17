#pragma once

#include "engine/graphics/texture.h"

#include <string_view>

// Some cues live: their picture changes all the time, from a packaged sheet of frames.
class VantrelGlobalAtlasAnimator {
public:
    static engine::Ref<engine::Sprite> FrameNow(std::string_view animationKey); // none: no such animation
    static bool IsAlive(std::string_view cueId);
    // A cue as it looks now, alive or not; none for a cue without a packaged picture.
    static engine::Ref<engine::Sprite> PictureOfCue(std::string_view cueId);
};
