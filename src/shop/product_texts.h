#pragma once

#include "shop/shop_product.h"

#include <cstdint>
#include <string>

// How the shop writes what it sells.
namespace shop {

std::string NameOf(const ShopProduct& product);                     // its own, or made of its id
std::string NameOfId(std::string_view id, std::string_view prefix); // "avatar_coolHat" is a Cool Hat
std::string PriceText(const ShopProduct& product);                  // 12,500
std::string SellPriceText(const ShopProduct& product);
bool IsPricedInGold(const ShopProduct& product);

} // namespace shop
