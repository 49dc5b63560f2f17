#include "desk/shop/sections.h"

#include "device/account_level.h"
#include "device/wallet.h"
#include "engine/data/text.h"
#include "match/cosmetics/celebration_player.h"
#include "shop/cue_animation.h"
#include "shop/cue_database.h"
#include "shop/product_art.h"
#include "shop/product_texts.h"
#include "shop/shelves.h"
#include "shop/shop_catalog.h"

#include <algorithm>
#include <cctype>
#include <set>
#include <tuple>

using Catalog = VantrelGlobalShopCatalog;
using engine::EqualIgnoringCase;
using engine::ToLower;

namespace classic {

namespace {

constexpr const char *TabTitles[TabCount] = {"Offers", "Cues", "Table Prints", "Purchased"},
                     *TabKeys[TabCount] = {"offers", "cues", "prints", "purchased"};

constexpr struct {
    Tab tab;
    const char *title, *key; // the key by which the catalogue hides it
} Sections[SectionCount] = {{Offers, "Golden Wheel", "goldenWheel"},
                            {Offers, "Mystery Boxes", "mysteryBoxes"},
                            {Offers, "Celebrations", "celebrations"},
                            {Cues, "Recommended", "recommended"},
                            {Cues, "Premium", "premium"},
                            {Cues, "Standard", "standard"},
                            {Cues, "National", "national"},
                            {Prints, "All Prints", "printsNational"},
                            {Prints, "VIP Video Print", "vipVideoPrint"},
                            {Purchased, "Cues", "purchasedCues"},
                            {Purchased, "Table Prints", "purchasedPrints"}};

constexpr int Best = 8;

// Owned cues stand in this order, before all others.
constexpr std::string_view RecommendedFirst[] = {
    "cue_cornerPub", "cue_maple",   "cue_midnight", "cue_eightBall", "cue_star",     "cue_heart3",
    "cue_copper",    "cue_jade",    "cue_flagBRA",  "cue_flagDEU",   "cue_flagEGY",  "cue_flagESP",
    "cue_flagFRA",   "cue_flagGBR", "cue_flagITA",  "cue_flagSAU",   "cue_sapphire", "cue_ruby"};

// Whose flag a cue or a print without a name of its own shows.
constexpr std::pair<std::string_view, const char*> Countries[] = {
    {"ARG", "Argentina"},  {"AUS", "Australia"},     {"BEL", "Belgium"},   {"BIH", "Bosnia and Herzegovina"},
    {"BRA", "Brazil"},     {"CHE", "Switzerland"},   {"CHL", "Chile"},     {"COL", "Colombia"},
    {"CRI", "Costa Rica"}, {"DEU", "Germany"},       {"DZA", "Algeria"},   {"ECU", "Ecuador"},
    {"ENG", "England"},    {"ESP", "Spain"},         {"FRA", "France"},    {"GBR", "United Kingdom"},
    {"GRC", "Greece"},     {"HRV", "Croatia"},       {"IDN", "Indonesia"}, {"IND", "India"},
    {"IRL", "Ireland"},    {"ITA", "Italy"},         {"JPN", "Japan"},     {"KOR", "South Korea"},
    {"MEX", "Mexico"},     {"NLD", "Netherlands"},   {"NOR", "Norway"},    {"PAK", "Pakistan"},
    {"PER", "Peru"},       {"POL", "Poland"},        {"PRT", "Portugal"},  {"ROU", "Romania"},
    {"RUS", "Russia"},     {"SRB", "Serbia"},        {"SWE", "Sweden"},    {"THA", "Thailand"},
    {"TUR", "Turkey"},     {"USA", "United States"}, {"VEN", "Venezuela"}, {"ZAF", "South Africa"}};

bool BeginsWith(const std::string& text, std::string_view beginning) { return ToLower(text).starts_with(beginning); }

bool IsVideoPrint(const ShopProduct& product) { return EqualIgnoringCase(product.id, "vip_video_print"); }
bool IsNational(const ShopProduct& product)
{
    return EqualIgnoringCase(engine::Trim(product.shopTab), "national") || BeginsWith(product.id, "cue_flag") ||
           BeginsWith(product.id, "flag") || BeginsWith(product.id, "print_flag");
}

bool HasPicture(const ShopProduct& cue)
{
    const bool isSent = !engine::IsBlank(cue.visualPath) || !engine::IsBlank(cue.remoteFrames);
    return isSent || shop::PictureOf(cue);
}

Section SectionOfCue(const ShopProduct& cue)
{
    if (IsNational(cue)) return National;
    const bool isAlive = cue.IsAnimated() || VantrelGlobalAtlasAnimator::IsAlive(cue.id);
    if (isAlive || cue.CueShelf() == "recommended") return Recommended;
    return std::min({cue.power, cue.spin, cue.aim}) >= Best ? Premium : Standard;
}

bool StandsIn(Section section, const ShopProduct& product)
{
    if (!product.enabled) return false;
    if (product.IsCelebration()) // nobody pays for one that can't be set off
        return section == Celebrations && product.purchasable && CelebrationPlayer::CanPlay(product);
    if (product.IsCue() ? !HasPicture(product) : !product.IsTablePrint()) return false;
    const bool isOwned = shop::StandingOf(product).isOwned;
    if (TabOf(section) == Purchased) return isOwned && (section == OwnedCues) == product.IsCue();
    // The video print keeps its place: from there its owner sets what it shows.
    if (IsVideoPrint(product)) return section == VideoPrint;
    if (isOwned || !product.purchasable) return false;
    return section == (product.IsCue() ? SectionOfCue(product) : AllPrints);
}

// Of two with the same id or name the later one stays.
void DropDoubles(std::vector<const ShopProduct*>& products)
{
    std::set<std::string> ids, names;
    for (size_t i = products.size(); i-- > 0;) {
        std::string name = ToLower(NameOf(*products[i]));
        std::erase_if(name, [](char c) { return !std::isalnum(uint8_t(c)) && uint8_t(c) < 128; });
        const bool isNewId = ids.insert(ToLower(Catalog::Canonical(products[i]->id))).second,
                   isNewName = names.insert(name).second;
        if (!isNewId || !isNewName) products.erase(products.begin() + long(i));
    }
}

auto ByCatalogue(const ShopProduct& product)
{
    const auto first = std::find_if(std::begin(RecommendedFirst), std::end(RecommendedFirst),
                                    [&](std::string_view id) { return EqualIgnoringCase(id, product.id); });
    return std::tuple(first - std::begin(RecommendedFirst), product.dashboardOrder, product.fromRank, -product.priority,
                      product.Price(), ToLower(product.id));
}

} // namespace

const char* TitleOf(Tab tab) { return TabTitles[tab]; }
const char* TitleOf(Section section) { return Sections[section].title; }
Tab TabOf(Section section) { return Sections[section].tab; }

bool HasProducts(Section section)
{
    if (section != Premium && section != VideoPrint) return true;
    return std::ranges::any_of(Catalog::Products(), [=](const ShopProduct* product) {
        if (!product->enabled) return false;
        return product->IsCue() ? SectionOfCue(*product) == section : section == VideoPrint && IsVideoPrint(*product);
    });
}

bool IsVisible(Section section)
{
    return Catalog::IsSectionVisibleV204(TabKeys[TabOf(section)]) &&
           Catalog::IsSectionVisibleV204(Sections[section].key) && (section != VideoPrint || HasProducts(section));
}

std::vector<Section> SectionsOf(Tab tab)
{
    std::vector<Section> visible;
    for (int i = 0; i < SectionCount; ++i)
        if (const Section section = Section(i); TabOf(section) == tab && IsVisible(section)) visible.push_back(section);
    return visible;
}

std::vector<std::string> ProductsOf(Section section)
{
    std::vector<const ShopProduct*> products;
    for (const ShopProduct* product : Catalog::Products())
        if (StandsIn(section, *product)) products.push_back(product);
    DropDoubles(products);
    const auto byPrice = [](const ShopProduct& p) { return std::tuple(p.Price(), ToLower(NameOf(p)), ToLower(p.id)); };
    const auto countriesFirst = [](const ShopProduct& p) {
        return std::tuple(!IsNational(p), IsNational(p) ? ToLower(NameOf(p)) : std::string(), ByCatalogue(p));
    };
    std::sort(products.begin(), products.end(), [&](const ShopProduct* a, const ShopProduct* b) {
        return TabOf(section) == Cues     ? byPrice(*a) < byPrice(*b)
               : TabOf(section) == Prints ? countriesFirst(*a) < countriesFirst(*b)
                                          : ByCatalogue(*a) < ByCatalogue(*b);
    });
    std::vector<std::string> ids;
    for (const ShopProduct* product : products) ids.push_back(product->id);
    return ids;
}

std::string NameOf(const ShopProduct& product)
{
    std::string name(engine::Trim(engine::IsBlank(product.skin) ? product.id : product.skin));
    for (const char* prefix : {"cue_", "print_", "avatar_"})
        if (BeginsWith(name, prefix)) name.erase(0, std::string_view(prefix).size());
    if (BeginsWith(name, "flag") && name.size() > 4) {
        const std::string code = engine::ToUpper(name.substr(4));
        for (const auto& [known, country] : Countries)
            if (known == code) return country;
        return code;
    }
    std::string spaced; // "cornerPub" reads "Corner Pub"
    for (const char c : name) {
        const bool isCapital = std::isupper(uint8_t(c)) != 0;
        if (isCapital && !spaced.empty() && spaced.back() != ' ' && !std::isupper(uint8_t(spaced.back())))
            spaced += ' ';
        spaced += spaced.empty() ? char(std::toupper(uint8_t(c))) : c;
    }
    return spaced;
}

std::string ObstacleTo(const ShopProduct& product)
{
    if (!product.purchasable) return "UNAVAILABLE";
    if (const int rank = std::max(product.fromRank, 1); PoolAccountLevelProgression::ResolveAccountLevel() < rank)
        return "RANK " + std::to_string(rank);
    const bool isGold = shop::IsPricedInGold(product);
    if ((isGold ? PoolCurrency64::GetGold() : PoolCurrency64::GetCoins()) >= product.Price()) return {};
    return isGold ? "NEED GOLD" : "NEED COINS";
}

// Everyone keeps the starter cue, and a print can only be sold where the server knows of it.
bool CanSell(const ShopProduct& product)
{
    const shop::Standing standing = shop::StandingOf(product);
    return standing.isOwned && !standing.isOnlyHere && product.id != VantrelGlobalCueDatabase::StarterCue;
}

} // namespace classic
