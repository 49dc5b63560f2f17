#pragma once

#include "engine/core/object.h"

namespace cups {

// The way home, the player, and the balances at the place where the home has them.
void AddHeader(engine::Ref<engine::Object> screen);

} // namespace cups
