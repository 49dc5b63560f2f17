#pragma once

#include "engine/graphics/texture.h"

// Pictures of the match's head line that are worked out rather than drawn.
struct HudArt {
    static engine::Ref<engine::Sprite> PowerGradient(); // deep blue over green and yellow to red
    static engine::Ref<engine::Sprite> ClockRing();     // thin and white
    static engine::Ref<engine::Sprite> Capsule(float widthToHeight);
    static engine::Ref<engine::Sprite> StartBall();         // grey: nobody's yet
    static engine::Ref<engine::Sprite> SignalBars(int lit); // of four; the others are faint
};
