#pragma once

#include "engine/graphics/material.h"

#include <cstddef>
#include <span>

namespace engine {

// A packaged mesh is text, a line each: "v x y z nx ny nz u v" for a vertex, "t a b c" for a triangle, counted from 0
// and clockwise as the viewer sees it. None when a line makes no sense.
Ref<Mesh> ReadMesh(std::span<const std::byte> file);

} // namespace engine
