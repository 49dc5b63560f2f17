#pragma once

#include "desk/shop/parts.h"

namespace classic {

// After a cue was bought: it lies before turning rays, with a flash, confetti in two waves and sparks. Gives what lies
// over the shop.
Ref<Object> CelebrateCue(Ref<Object> screen, const ShopProduct& cue, std::function<void()> close);

} // namespace classic
