#pragma once

#include "match/core/match_types.h"

#include <memory>

struct ShopProduct;

// Where authors want the prints of a level, whichever is chosen: from the cloth's middle, in its own units.
struct PrintPlace {
    Vec2 moved{0, 0}, times{1, 1}; // the latter below 0: mirrored
    float turn = 0; // degrees
    bool operator==(const PrintPlace&) const = default;
};

// A table print as it lies in a cloth: a picture that covers felt only, so that neither rails nor pockets show any of
// it. It has the cloth's own pixels, and is put where the cloth is. None while the print is still on its way. Only the
// last few are kept here: who needs one for longer holds it.
std::shared_ptr<Sprite> WovenPrint(const ShopProduct& print, const Sprite& cloth, const PrintPlace& place = {});
