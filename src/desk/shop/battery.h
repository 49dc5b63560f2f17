#pragma once

#include "desk/shop/parts.h"

namespace classic {

// How many shots a cue has left, always as it is now. A press opens the window that recharges it.
void AddBattery(Ref<Object> card, const std::string& cueId, const ui::Centre& place);

} // namespace classic
