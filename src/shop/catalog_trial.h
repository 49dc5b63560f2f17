#pragma once

#include "shop/shop_product.h"

// For authors: the product stands in the catalogue until the next load, in place of the one with its id if there is one.
// The server knows nothing of it.
void TryProduct(ShopProduct product);
