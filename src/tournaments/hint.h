#pragma once

#include "engine/core/object.h"

#include <string>

namespace cups {

// Words in a bubble above the object while a mouse rests on it. Fingers never see them, so they must not be needed.
void AddHint(engine::Object& object, std::string words);

} // namespace cups
