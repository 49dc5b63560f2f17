#include "shop/shop_catalog.h"

#include "engine/core/per_run.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "engine/storage/files.h"
#include "shop/catalog_trial.h"
#include "wire/shop.h"

#include <algorithm>
#include <deque>
#include <memory>
#include <optional>
#include <set>
#include <unordered_map>

using engine::ToLower;

namespace {

constexpr const char *Packaged = "VantrelGlobalV403/Data/ShopCatalog", *Saved = "vantrel_shop_catalog.json";
constexpr size_t MostResolved = 1024;

struct ProductCollection {
    std::optional<std::vector<ShopProduct>> products;
    std::vector<std::string> hiddenShopSections;
    RECORD(ProductCollection, products, hiddenShopSections)
};

struct Loaded {
    std::deque<ShopProduct> products; // a deque: pointers into it stay good
    std::vector<const ShopProduct*> storefront, avatars;
    std::unordered_map<std::string, const ShopProduct*> byId;  // lower case; the last of an id counts
    std::unordered_map<std::string, std::string> resolvedCues; // what callers ask for every frame
    std::set<std::string> hidden;
};
std::unique_ptr<Loaded> loaded;
std::string unsaved; // the server's list, where the device had no room for it
const engine::PerRun run(loaded, unsaved);
int revision = 0;

void Tidy(ShopProduct& product)
{
    product.id = VantrelGlobalShopCatalog::Canonical(product.id);
    product.fromRank = std::max(product.fromRank, 0);
    product.price = std::max(product.price, 0);
    product.sellPrice = std::max(product.sellPrice, 0);
    for (int* rating : {&product.power, &product.spin, &product.aim}) *rating = std::clamp(*rating, 0, 8);
    if (product.time < 1 || product.time > 8) product.time = 8;
    if (!product.IsAvatar()) return;
    product.currency = IsGold(product.currency) ? "GOLD" : "COINS";
}

std::optional<ProductCollection> Read(const std::optional<std::string>& text, const char* from)
{
    if (!text || engine::IsBlank(*text)) return {};
    auto read = engine::FromJson<ProductCollection>(*text);
    if (read && read->products) return std::move(*read);
    engine::LogError(std::string("VANTREL GLOBAL V8: Legacy ShopCatalog parse failed: ") + from + ": " +
                     (read ? "no products" : read.error.message));
    return {};
}

void Add(ShopProduct product)
{
    Tidy(product);
    if (product.id.empty()) return;
    const ShopProduct& added = loaded->products.emplace_back(std::move(product));
    loaded->byId[ToLower(added.id)] = &added;
    (added.IsAvatar() ? loaded->avatars : loaded->storefront).push_back(&added);
}

const Loaded& Catalog()
{
    if (loaded) return *loaded;
    loaded = std::make_unique<Loaded>();
    ++revision;
    auto list = !unsaved.empty()               ? Read(unsaved, "the server")
                : engine::Files::Exists(Saved) ? Read(engine::Files::Read(Saved), Saved)
                                               : std::nullopt;
    auto packaged = Read(engine::Assets::Text(Packaged), Packaged);
    if (!list) {
        list = std::move(packaged);
        packaged.reset();
    }
    if (!list) {
        engine::LogWarning("VANTREL V115B: donor ShopCatalog.json was not found.");
        return *loaded;
    }
    for (const std::string& section : list->hiddenShopSections)
        if (!engine::IsBlank(section)) loaded->hidden.insert(ToLower(section));
    for (ShopProduct& product : *list->products) Add(std::move(product));
    // The server tells of cues, prints, celebrations and avatars only; all else is always as packaged.
    if (packaged)
        for (ShopProduct& product : *packaged->products)
            if (product.Section().empty() && !product.IsAvatar() &&
                !loaded->byId.contains(ToLower(VantrelGlobalShopCatalog::Canonical(product.id))))
                Add(std::move(product));
    return *loaded;
}

std::string WithoutPng(std::string path)
{
    if (ToLower(path).ends_with(".png")) path.resize(path.size() - 4);
    return path;
}

// As packaged pictures are asked for: below the folder of resources, without an ending.
std::string ResourcePath(std::string_view text)
{
    std::string path(engine::Trim(text));
    std::replace(path.begin(), path.end(), '\\', '/');
    constexpr std::string_view Root = "/resources/";
    if (const size_t at = ToLower(path).find(Root); at != std::string::npos) path.erase(0, at + Root.size());
    return WithoutPng(path);
}

std::string ResolveUncached(std::string_view idOrPath)
{
    const std::string path = ResourcePath(idOrPath), id = VantrelGlobalShopCatalog::Canonical(path);
    if (const ShopProduct* product = VantrelGlobalShopCatalog::Find(id); product && product->IsCue())
        return product->id;
    for (const ShopProduct* product : Catalog().storefront)
        if (product->IsCue() && !engine::IsBlank(product->visualPath) &&
            engine::EqualIgnoringCase(ResourcePath(product->visualPath), path))
            return product->id;
    // Older lists name a cue by the first frame of its sheet.
    if (id.starts_with("cue_") && id.ends_with("_0"))
        if (const ShopProduct* product = VantrelGlobalShopCatalog::Find(id.substr(0, id.size() - 2));
            product && product->IsCue())
            return product->id;
    return id;
}

} // namespace

const std::vector<const ShopProduct*>& VantrelGlobalShopCatalog::Products() { return Catalog().storefront; }
const std::vector<const ShopProduct*>& VantrelGlobalShopCatalog::AvatarProducts() { return Catalog().avatars; }

void TryProduct(ShopProduct product)
{
    const ShopProduct* found = VantrelGlobalShopCatalog::Find(product.id);
    const auto place =
        std::ranges::find_if(loaded->products, [=](const ShopProduct& known) { return &known == found; });
    if (place == loaded->products.end()) {
        Add(std::move(product));
    } else {
        Tidy(product);
        *place = std::move(product);
    }
    loaded->resolvedCues.clear();
    ++revision;
}

void VantrelGlobalShopCatalog::TryPrices(std::string_view id, int price, int sellPrice)
{
    const ShopProduct* found = Find(id);
    if (!found) return;
    ShopProduct product = *found;
    product.price = price;
    if (sellPrice != found->SellPrice()) { // else it goes on following the price, where it did
        product.hasSellPrice = true;
        product.sellPrice = sellPrice;
    }
    TryProduct(std::move(product));
}

const ShopProduct* VantrelGlobalShopCatalog::Find(std::string_view id)
{
    const auto& byId = Catalog().byId;
    const auto found = byId.find(ToLower(Canonical(id)));
    return found == byId.end() ? nullptr : found->second;
}

std::string VantrelGlobalShopCatalog::Canonical(std::string_view idOrPath)
{
    std::string id(idOrPath);
    std::replace(id.begin(), id.end(), '\\', '/');
    id = std::string(engine::Trim(id));
    if (const size_t slash = id.rfind('/'); slash != std::string::npos && slash + 1 < id.size()) id.erase(0, slash + 1);
    return WithoutPng(id);
}

std::string VantrelGlobalShopCatalog::ResolveCueId(std::string_view idOrPath)
{
    if (engine::IsBlank(idOrPath)) return {};
    Catalog();
    auto& known = loaded->resolvedCues;
    const std::string asked(idOrPath);
    if (const auto found = known.find(asked); found != known.end()) return found->second;
    if (known.size() >= MostResolved) known.clear();
    return known[asked] = ResolveUncached(idOrPath);
}

const ShopProduct* VantrelGlobalShopCatalog::FindCue(std::string_view idOrPath)
{
    const ShopProduct* product = Find(ResolveCueId(idOrPath));
    return product && product->IsCue() ? product : nullptr;
}

std::string VantrelGlobalShopCatalog::GetCueVisualPath(std::string_view cueId)
{
    const std::string id = engine::IsBlank(cueId) ? StarterCue : Canonical(cueId);
    const ShopProduct* cue = Find(id);
    if (!cue || !cue->IsCue() || engine::IsBlank(cue->visualPath)) return "vantrelglobal/Cues/" + id;
    std::string path(engine::Trim(cue->visualPath));
    std::replace(path.begin(), path.end(), '\\', '/');
    return path;
}

bool VantrelGlobalShopCatalog::IsSectionVisibleV204(std::string_view section)
{
    return !Catalog().hidden.contains(ToLower(section));
}

int VantrelGlobalShopCatalog::VisibilityRevisionV204()
{
    Catalog();
    return revision;
}

bool VantrelGlobalShopCatalog::ApplyDashboardCatalogJson(const std::string& json)
{
    if (engine::IsBlank(json)) return false;
    const auto read = engine::FromJson<ProductCollection>(json);
    if (!read || !read->products) {
        engine::LogWarning("VANTREL V115B: dashboard catalog rejected: " + read.error.message);
        return false;
    }
    if (json == (unsaved.empty() ? engine::Files::Read(Saved) : unsaved)) return true; // as at most sign-ins
    const bool isSaved = engine::Files::Write(Saved, json);
    if (!isSaved) engine::LogWarning("VANTREL V115B: dashboard catalog could not be saved, and holds for now");
    unsaved = isSaved ? "" : json;
    ReloadCatalog();
    return true;
}

void VantrelGlobalShopCatalog::ReloadCatalog()
{
    loaded.reset();
    Catalog();
}
