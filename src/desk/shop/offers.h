#pragma once

#include "desk/shop/parts.h"
#include "desk/shop/sections.h"

class PoolClassicShopOverlay;

namespace classic {

// The tall cards of the first tab: the golden wheel, or the three mystery boxes.
void AddOffers(Ref<Object> page, Section section, PoolClassicShopOverlay& shop);

} // namespace classic
