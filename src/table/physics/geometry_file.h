#pragma once

#include <string>

namespace physics {

// All tables as the text of assets/tables/geometry.json, which the art scripts read. The game itself has the
// numbers built in; `simulate --geometry` writes the file anew after a change.
std::string GeometryJson();

} // namespace physics
