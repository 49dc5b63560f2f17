#pragma once

#include "engine/core/object.h"

#include <string_view>

namespace cups {

// What a bracket stands on: a blue net, and the cup's cover faintly over it.
void AddBracketGround(engine::Ref<engine::Object> screen, std::string_view definition);

} // namespace cups
