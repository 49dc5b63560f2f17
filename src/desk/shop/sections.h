#pragma once

#include "shop/shop_product.h"

#include <span>
#include <string>
#include <vector>

// What stands where in the shop for players at a desk: four tabs, each with its sections, each with its products.
namespace classic {

enum Tab { Offers, Cues, Prints, Purchased, TabCount };

enum Section {
    GoldenWheel,
    MysteryBoxes,
    Celebrations,
    Recommended,
    Premium,
    Standard,
    National,
    AllPrints,
    VideoPrint,
    OwnedCues,
    OwnedPrints,
    SectionCount
};

const char* TitleOf(Tab tab);
const char* TitleOf(Section section);
Tab TabOf(Section section);
std::vector<Section> SectionsOf(Tab tab); // those that the catalogue shows now
inline bool IsVisible(Tab tab) { return !SectionsOf(tab).empty(); }
bool IsVisible(Section section);
bool HasProducts(Section section); // false: the catalogue has none of its kind, owned or not

std::vector<std::string> ProductsOf(Section section); // ids, as they stand on the pages
std::string NameOf(const ShopProduct& product);       // "Corner Pub", "Brazil"

// Why the player can't buy it now; empty when he can. The server asks the same.
std::string ObstacleTo(const ShopProduct& product);
bool CanSell(const ShopProduct& product);

} // namespace classic
