#pragma once

#include "engine/core/object.h"
#include "shop/shop_product.h"

// Plays celebrations of all kinds over the table: films, effects drawn by the game, and pictures from the web. They go
// by themselves, and play on this device only.
struct CelebrationPlayer {
    static bool CanPlay(const ShopProduct& product); // nobody pays for one that it doesn't know
    // Whether all that it shows is there, or at least something; what isn't is asked for.
    static bool IsReady(const ShopProduct& product, bool whole = true);
    static engine::Ref<engine::Object> Play(const ShopProduct& product);
};
