#pragma once

#include "engine/ui/build.h"

// The home is laid out as a picture of 1280 x 768 units in the middle of the screen, as high as the screen. Places are
// the middles of things, y down; wider screens show more of the background.
namespace home {

constexpr float Width = 1280, Height = 768;
constexpr ui::Centre At(float x, float y, float w, float h) { return {x - Width / 2, Height / 2 - y, w, h}; }

} // namespace home
