#pragma once

#include "shop/shop_product.h"

#include <array>
#include <string>
#include <vector>

// The six shelves of the shop, from left to right, and what stands on them.
namespace shop {

enum Shelf { MyCues, Featured, TourCues, NationalCues, Prints, Celebrations, ShelfCount };

struct ShelfLook {
    const char *caption, *divider; // the divider's picture
};
const ShelfLook& LookOf(int shelf);

bool IsShelfVisible(int shelf);
int ShelfOf(const ShopProduct& product);                        // of one that the player does not own
std::array<std::vector<std::string>, ShelfCount> FillShelves(); // ids, in the order in which they are shown

// What the player may do with a product.
struct Standing {
    bool isOwned = false, isChosen = false;
    bool isOnlyHere = false; // a print that the server does not know of
};
Standing StandingOf(const ShopProduct& product);

} // namespace shop
