#pragma once

#include "table/physics/vector.h"
#include "table/rules/levels.h"

namespace physics {

// How large a table's picture is in the pixels that its lines are counted in, and where it has the first of them. Carom
// counts from the corner of its bed.
struct TablePicture {
    Vec2 size{1192, 697}, origin{0, 0};

    static constexpr TablePicture OfLevel(int level)
    {
        constexpr Vec2 Art{1774, 887}, Corner{123, 129}, Pixel{1.528f, 1.258f}; // carom's is drawn a little too wide
        if (level != rules::CaromLevel) return {};
        return {{Art.x / Pixel.x, Art.y / Pixel.y}, {Corner.x / Pixel.x, Corner.y / Pixel.y}};
    }
};

} // namespace physics
