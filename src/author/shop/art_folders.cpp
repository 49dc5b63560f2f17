#include "author/shop/art_folders.h"

#include "desk/shop/card.h"
#include "desk/shop/overlay.h"
#include "desk/shop/parts.h"
#include "device/flags.h"
#include "editing/choices.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "shop/catalog_trial.h"
#include "shop/shop_catalog.h"

#include <algorithm>
#include <cctype>

using engine::Assets;
using Catalog = VantrelGlobalShopCatalog;

namespace {

const std::string FinishedArt = "VANTREL_SHOP/EXTRAS", Finished = "fullcard__"; // paths are listed in small letters

// What two names have to share: "Golden_Dragon" is "Golden dragon".
std::string LettersOf(std::string_view name)
{
    std::string letters = engine::ToLower(name);
    std::erase_if(letters, [](char c) { return !std::isalnum(uint8_t(c)) && uint8_t(c) < 128; });
    return letters;
}

// The record beside a folder of art: "cue" in it is the cue, or else the first of its "Frames"; "background" is the
// ground of its card.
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

    std::string Picture() const // empty: there is none
    {
        const std::string folder = folderPath.substr(0, folderPath.find_last_not_of('/') + 1);
        if (Assets::Sprite(folder + "/cue")) return folder + "/cue";
        const auto frames = Assets::List(folder + "/Frames");
        return frames.empty() ? "" : folder + "/Frames" + frames.front().substr(frames.front().rfind('/'));
    }
    ShopProduct Product() const
    {
        constexpr int Best = 8;
        ShopProduct product;
        if (const ShopProduct* known = Catalog::Find(catalogId)) product = *known;
        if (product.id.empty()) product.id = engine::IsBlank(id) ? "cue_" + LettersOf(name) : id;
        product.group = "cue";
        product.enabled = true;
        product.skin = name;
        product.shopTab = category;
        product.visualPath = Picture();
        product.price = std::max(price, 0);
        product.currency = engine::IsBlank(currency) ? "COINS" : currency;
        product.purchasable = purchasable;
        product.fromRank = std::max(fromRank, 1);
        product.power = std::clamp(power, 0, Best);
        product.spin = std::clamp(spin, 0, Best);
        product.aim = std::clamp(aim, 0, Best);
        product.time = time > 0 ? std::min(time, Best) : Best;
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
        else if (!record->name.empty() && !record->Picture().empty())
            TryProduct(record->Product());
    }
}

const ShopProduct* OwnerOfCard(const std::string& name)
{
    const std::string letters = LettersOf(name), country = ZQOriginalFlags::Normalize(name);
    if (letters.empty()) return nullptr;
    for (const ShopProduct* product : Catalog::Products()) {
        const bool isFromThere = !country.empty() && product->id.starts_with("cue_flag") &&
                                 ZQOriginalFlags::Normalize(product->skin) == country;
        if (isFromThere || (product->IsCue() && LettersOf(product->skin) == letters)) return product;
    }
    return nullptr;
}

// "cue spain shop card" is "spain".
std::string WithoutWhatItIs(const std::string& name)
{
    std::string rest = " " + name + " ";
    for (const std::string_view what : {" cue ", " shop ", " card ", " preview ", " background ", " overview "})
        if (const size_t at = rest.find(what); at != rest.npos) rest.erase(at, what.size() - 1);
    return std::string(engine::Trim(rest));
}

// A picture that is a whole card has no record: its name says whose it is, by the product's name or its country.
void ShowFinishedCards()
{
    for (const std::string& path : Assets::List(FinishedArt)) {
        std::string name = path.substr(path.rfind('/') + 1);
        if (!name.starts_with(Finished)) continue;
        name.erase(0, Finished.size());
        std::ranges::replace(name, '_', ' ');
        const ShopProduct* owner = OwnerOfCard(name);
        if (!owner) owner = OwnerOfCard(WithoutWhatItIs(name));
        if (owner)
            classic::finishedCards[owner->id] = path;
        else
            engine::LogWarning(path + " is nobody's card: no product has that name.");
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
                                  classic::finishedCards.clear();
                                  on ? ShowFolders() : Catalog::ReloadCatalog();
                                  if (on) ShowFinishedCards();
                                  if (const auto shop = engine::FindFirst<PoolClassicShopOverlay>()) shop->Refresh();
                              }});
}
