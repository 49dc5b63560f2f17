#include "shop/shop_product.h"

#include "engine/data/text.h"

#include <algorithm>
#include <initializer_list>

namespace {

bool IsOneOf(std::string_view text, std::initializer_list<std::string_view> names)
{
    return std::any_of(names.begin(), names.end(),
                       [=](std::string_view name) { return engine::EqualIgnoringCase(text, name); });
}

} // namespace

bool ShopProduct::IsCue() const { return IsOneOf(group, {"cue"}); }
bool ShopProduct::IsAvatar() const { return IsOneOf(group, {"avatar"}); }
bool ShopProduct::IsTablePrint() const { return IsOneOf(group, {"tableprint", "table_print", "print"}); }
bool ShopProduct::IsCelebration() const { return IsOneOf(group, {"celebration", "effect", "firework"}); }

bool ShopProduct::IsAnimated() const { return !engine::IsBlank(animationKey) || !engine::IsBlank(remoteFrames); }

bool ShopProduct::HasRemoteArt() const
{
    const std::string path = engine::ToLower(engine::Trim(visualPath));
    return path.starts_with("http://") || path.starts_with("https://");
}

int ShopProduct::Price() const { return std::max(price, 0); }
int ShopProduct::SellPrice() const { return hasSellPrice ? std::max(sellPrice, 0) : Price() / 2; }

std::string_view ShopProduct::Section() const
{
    return IsCue() ? "cues" : IsCelebration() ? "celebrations" : IsTablePrint() ? "tableprints" : "";
}

std::string_view ShopProduct::CueShelf() const
{
    if (IsOneOf(shopTab, {"national"})) return "national";
    if (IsOneOf(shopTab, {"recommended", "animated"})) return "recommended";
    if (IsOneOf(shopTab, {"premium"})) return "premium";
    return "standard";
}
