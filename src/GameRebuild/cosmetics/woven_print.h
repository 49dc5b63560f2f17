#pragma once

#include "GameRebuild/match/match_types.h"

struct ShopProduct;

// A table print as it lies in a cloth: a picture that covers felt only, so that neither rails nor pockets show any of
// it. It has the cloth's own pixels, and is put where the cloth is. None while the print is still on its way.
Ref<Sprite> WovenPrint(const ShopProduct& print, const Sprite& cloth);
