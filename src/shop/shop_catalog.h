#pragma once

#include "shop/shop_product.h"

#include <string>
#include <string_view>
#include <vector>

// Every product of the game. The game server pushes the list, the last one is kept for the next start, and the one
// packaged with the game stands in before. Each load makes new records: hold ids, not products.
class VantrelGlobalShopCatalog {
public:
    static const std::vector<const ShopProduct*>& Products(); // all but avatars, in the list's order
    static const std::vector<const ShopProduct*>& AvatarProducts();
    static const ShopProduct* Find(std::string_view id); // none when unknown

    // The last piece of a path, without its ending.
    static std::string Canonical(std::string_view idOrPath);
    // The cue that an id, a file name or a picture's path means.
    static std::string ResolveCueId(std::string_view idOrPath);
    static const ShopProduct* FindCue(std::string_view idOrPath);
    static std::string GetCueVisualPath(std::string_view cueId);

    static bool IsSectionVisibleV204(std::string_view section);
    static int VisibilityRevisionV204(); // another one after each load

    static bool ApplyDashboardCatalogJson(const std::string& json); // false: not a catalogue, nothing changed
    static void ReloadCatalog();
    // Shown until the next load, for authors who try prices. The server always takes its own.
    static void TryPrices(std::string_view id, int price, int sellPrice);
};
