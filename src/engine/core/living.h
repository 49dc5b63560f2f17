#pragma once

#include "engine/core/ref.h"

#include <functional>

namespace engine {

// Everything that exists: objects, components, textures, sprites. For reports; it takes its time.
void ForEachLiving(const std::function<void(Managed&)>& visit);

} // namespace engine
