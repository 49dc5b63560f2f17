#pragma once

#include <array>
#include <span>

namespace physics {

// The cushions and pockets of every venue's table as numbers, in the pixels of the table art: 1192 x 697,
// y down. Each venue's art and geometry exist for a pair of levels and go by the odd number that starts it.
struct TableLayout {
    // Throws std::logic_error unless there are 24, 88 and 36 numbers.
    TableLayout(std::span<const float> rails, std::span<const float> jaws, std::span<const float> pockets);

    std::array<float, 24> Rails{};   // top left, top right, bottom left, bottom right, left end, right end
    std::array<float, 88> Jaws{};    // 3 for each corner, 5 for each middle pocket, in the pockets' order
    std::array<float, 36> Pockets{}; // capture point, point inside, pivot; top left to right, then bottom
};

class VantrelPlusDonorGeometryV1 {
public:
    using Layout = TableLayout;

    // Throws std::out_of_range for anything but 1, 3, 5 ... 15.
    static Layout ForVenue(int donorPairStart);
};

// Rails and jaws as drawn in the art of levels 13 and 14, which measures 1195 x 694 pixels. Their pockets
// are those of venue 11.
TableLayout RoyalArtLayout();

// The mini snooker table of the cups, in the pixels of its own picture.
TableLayout MiniSnookerArtLayout();

} // namespace physics
