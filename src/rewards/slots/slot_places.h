#pragma once

#include "engine/core/math.h"

#include <array>

// Where the pieces of a slot machine stand, around the middle of its page.
struct SlotPlaces {
    engine::Vec2 page{1364, 768}; // every screen shows all of it
    std::array<float, 3> reelX{-340, 0, 340};
    float middleY = 30.72f, rowSpacing = 163, windowWidth = 300;
    float windowY = 22, windowHeight = 498; // what a reel shows between its rims while it turns
    engine::Vec2 prize{0, -319.2f}, coins{260, 337.6f}, gold{514, 337.6f}; // the numbers
    engine::Vec2 trouble{262, -307}, troubleSize{240, 92};                 // what went wrong, in words
    std::array<int, 9> first{0, 0, 0, 1, 1, 1, 2, 2, 2};                   // the symbols before anybody has played

    constexpr engine::Vec2 Cell(int place) const // in the grid
    {
        return {reelX[size_t(place / 3)], middleY + rowSpacing * float(1 - place % 3)};
    }
    constexpr float FootY() const { return middleY - 1.5f * rowSpacing; }
};
