#include "shop/shelves.h"

#include "engine/data/text.h"
#include "shop/cue_inventory.h"
#include "shop/print_inventory.h"
#include "shop/product_art.h"
#include "shop/shop_catalog.h"
#include "shop/video_link.h"

#include <algorithm>
#include <tuple>

using Catalog = VantrelGlobalShopCatalog;
using Cues = VantrelGlobalCueInventory;
using PrintServer = VRXMobileTablePrintServerBridgeV355014C;

namespace shop {

namespace {

constexpr ShelfLook Looks[ShelfCount] = {
    {"MY CUES", "shared__graphicShopDividerMyCues"},     {"FEATURED", "shared__graphicShopDividerFeaturedCues"},
    {"TOUR CUES", "shared__graphicShopDividerTourCues"}, {"NATIONAL CUES", "shared__graphicShopDividerCountryCues"},
    {"PRINTS", "shared__graphicShopDividerPrints"},      {"CELEBRATIONS", "shared__graphicShopDividerCelebrations"},
};

bool Shows(std::string_view section) { return Catalog::IsSectionVisibleV204(section); }

bool IsForSale(const ShopProduct& product)
{
    if (product.IsCelebration()) // nobody pays for one that can't be set off
        return Shows("celebrations") && product.purchasable && (product.IsAnimated() || PictureOf(product));
    if (!product.IsTablePrint()) return Shows(product.CueShelf());
    return Shows(product.id == "vip_video_print" ? "vipVideoPrint" : "printsNational");
}

} // namespace

const ShelfLook& LookOf(int shelf) { return Looks[shelf]; }

bool IsShelfVisible(int shelf)
{
    switch (shelf) {
    case MyCues:
        return Shows("purchased") && Shows("purchasedCues");
    case Featured:
        return Shows("cues") && (Shows("recommended") || Shows("premium"));
    case TourCues:
        return Shows("cues") && Shows("standard");
    case NationalCues:
        return Shows("cues") && Shows("national");
    case Celebrations:
        return Shows("celebrations");
    default:
        return Shows("prints") && (Shows("printsNational") || Shows("vipVideoPrint"));
    }
}

int ShelfOf(const ShopProduct& product)
{
    if (product.IsTablePrint()) return Prints;
    if (product.IsCelebration()) return Celebrations;
    const std::string tab = engine::ToLower(product.shopTab), id = engine::ToLower(product.id);
    std::string path = engine::ToLower(product.visualPath);
    std::replace(path.begin(), path.end(), '\\', '/');
    const auto has = [](const std::string& text, const char* piece) { return text.find(piece) != text.npos; };
    if (has(tab, "nation") || has(tab, "country") || id.starts_with("cue_flag") || id.starts_with("flag") ||
        has(path, "/national/"))
        return NationalCues;
    const std::string_view section = product.CueShelf();
    return section == "recommended" || section == "premium" ? Featured : TourCues;
}

std::array<std::vector<std::string>, ShelfCount> FillShelves()
{
    std::array<std::vector<const ShopProduct*>, ShelfCount> products;
    for (const ShopProduct* product : Catalog::Products()) {
        if (!product->enabled || product->Section().empty()) continue;
        if (product->IsCue() && Cues::IsOwned(product->id))
            products[MyCues].push_back(product);
        else if (IsForSale(*product))
            products[size_t(ShelfOf(*product))].push_back(product);
    }
    std::array<std::vector<std::string>, ShelfCount> shelves;
    for (size_t shelf = 0; shelf < ShelfCount; ++shelf) {
        if (!IsShelfVisible(int(shelf))) continue;
        const auto place = [](const ShopProduct* p) {
            return std::tuple(p->dashboardOrder, p->priority, engine::ToLower(p->id));
        };
        std::sort(products[shelf].begin(), products[shelf].end(),
                  [&](const ShopProduct* a, const ShopProduct* b) { return place(a) < place(b); });
        for (const ShopProduct* product : products[shelf]) shelves[shelf].push_back(product->id);
    }
    return shelves;
}

Standing StandingOf(const ShopProduct& product)
{
    if (product.IsCue()) {
        const bool isOwned = Cues::IsOwned(product.id);
        return {isOwned, isOwned && engine::EqualIgnoringCase(product.id, Cues::SelectedCue()), false};
    }
    if (product.IsCelebration()) return {}; // bought again and again
    const bool isKnown = PrintServer::IsOwned(product.id), isOwned = isKnown || PrintsOnDevice::IsOwned(product.id);
    const bool isChosen = engine::EqualIgnoringCase(PrintsOnDevice::Selected(), product.id);
    const bool isHidden = VRXVipVideoPrintSettings::Enabled(); // by the film, which lies there instead
    return {isOwned, isOwned && isChosen && !isHidden, isOwned && !isKnown};
}

} // namespace shop
