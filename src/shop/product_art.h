#pragma once

#include "engine/graphics/texture.h"
#include "shop/shop_product.h"

#include <string>

namespace shop {

// How a cue, a table print or a celebration looks now. None while it is on its way from the web.
engine::Ref<engine::Sprite> PictureOf(const ShopProduct& product);
engine::Color LightOf(const std::string& cueId); // what falls on the case that it lies in

} // namespace shop
