#pragma once

#include "engine/graphics/texture.h"
#include "shop/shop_product.h"

namespace shop {

// How a cue, a table print or a celebration looks now. None while it is on its way from the web.
engine::Ref<engine::Sprite> PictureOf(const ShopProduct& product);

} // namespace shop
