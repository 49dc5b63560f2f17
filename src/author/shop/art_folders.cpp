#include "author/shop/art_folders.h"

#include "author/tools/choices.h"
#include "desk/shop/overlay.h"
#include "desk/shop/parts.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "shop/catalog_trial.h"
#include "shop/shop_catalog.h"

#include <algorithm>

using engine::Assets;
using Catalog = VantrelGlobalShopCatalog;

namespace {

// The record beside a folder of art: "cue" in it is the cue, "background" the ground of its card.
struct FolderCueData {
    std::string id, catalogId; // the latter when it stands for a product that exists
    std::string name, category, folderPath;
    int price = 100;
    std::string currency = "COINS";
    bool purchasable = true;
    int fromRank = 1, power = 2, spin = 2, aim = 2, time = 8;
    std::string animationKey;
    RECORD(FolderCueData, id, catalogId, name, category, folderPath, price, currency, purchasable, fromRank, power,
           spin, aim, time, animationKey)

    ShopProduct Product() const
    {
        ShopProduct product;
        if (const ShopProduct* known = Catalog::Find(catalogId)) product = *known;
        if (product.id.empty()) product.id = id;
        product.group = "cue";
        product.enabled = true;
        product.skin = name;
        product.shopTab = category;
        product.visualPath = folderPath + "/cue";
        product.price = price;
        product.currency = currency;
        product.purchasable = purchasable;
        product.fromRank = fromRank;
        product.power = power;
        product.spin = spin;
        product.aim = aim;
        product.time = time;
        product.animationKey = animationKey;
        return product;
    }
};

void ShowFolders()
{
    for (const std::string& path : Assets::List(classic::FolderArt)) {
        const auto text = Assets::Text(path);
        if (!text) continue; // a picture
        const auto record = engine::FromJson<FolderCueData>(*text);
        if (!record)
            engine::LogWarning(path + " can't be read: " + record.error.message);
        else if (!record->name.empty() && Assets::Sprite(record->folderPath + "/cue"))
            TryProduct(record->Product());
    }
}

} // namespace

void AddArtFolders()
{
    Choices::Looks().Add({.text = "Art folders",
                          .arabic = "مجلدات الصور",
                          .isHere = [] { return bool(engine::FindFirst<PoolClassicShopOverlay>()); },
                          .set =
                              [](int on) {
                                  on ? ShowFolders() : Catalog::ReloadCatalog();
                                  if (const auto shop = engine::FindFirst<PoolClassicShopOverlay>()) shop->Refresh();
                              }});
}
