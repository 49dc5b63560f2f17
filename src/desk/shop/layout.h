#pragma once

#include "engine/core/object.h"

namespace classic {

// Puts what an author has moved where he left it; everything else stays as it was built. Elements are named by their
// path below the page, cards by their slot: "SHOP TITLE", "CUE CARDS/0/DONOR PRODUCT NAME".
void ApplyLayout(engine::Object& page);

} // namespace classic
