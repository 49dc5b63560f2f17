#include "shop/product_texts.h"

#include "engine/data/text.h"
#include "wire/shop.h"

#include <algorithm>
#include <cctype>

namespace shop {

std::string NameOf(const ShopProduct& product)
{
    if (!engine::IsBlank(product.skin)) return engine::ToUpper(engine::Trim(product.skin));
    std::string name = engine::ToUpper(product.id);
    for (const char* prefix : {"CUE_", "PRINT_", "VRX_FX_"})
        if (name.starts_with(prefix)) name.erase(0, std::string_view(prefix).size());
    std::replace(name.begin(), name.end(), '_', ' ');
    return name;
}

std::string NameOfId(std::string_view id, std::string_view prefix)
{
    if (engine::EqualIgnoringCase(id.substr(0, prefix.size()), prefix)) id.remove_prefix(prefix.size());
    std::string name;
    for (const char c : id) {
        const char before = name.empty() ? ' ' : name.back();
        if (std::isupper(uint8_t(c)) && std::islower(uint8_t(before))) name += ' ';
        name += c == '_' ? ' ' : std::isalnum(uint8_t(before)) ? c : char(std::toupper(uint8_t(c)));
    }
    return name;
}

std::string PriceText(const ShopProduct& product) { return engine::Grouped(product.Price()); }
std::string SellPriceText(const ShopProduct& product) { return engine::Shortened(product.SellPrice()); }

bool IsPricedInGold(const ShopProduct& product) { return IsGold(product.currency); }

} // namespace shop
