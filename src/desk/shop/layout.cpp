/*
 * Puts parts of the shop's page where a stored layout wants them. A layout is a list of items that
 * name objects by their path below the page; applying it loads the list, finds each object and
 * moves, sizes, turns or hides it. Writing paths and finding by them are two halves of one format,
 * so they have to change together.
 */
#include "desk/shop/layout.h"

#include "app/prefs.h"
#include "desk/shop/card.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "engine/storage/preferences.h"

#include <charconv>
#include <cmath>
#include <optional>

using engine::Vec2;

namespace classic {

namespace {

constexpr const char *Saved = "VRX_SHOP_REFERENCE_LAYOUT_V1",
                     *Packaged = "VantrelInspectorDefaults/ReferenceShopLayout";
constexpr std::string_view Cards = "CUE CARDS/";
constexpr float SmallestSize = 4, SmallestScale = 0.05f;

struct LayoutFile {
    std::vector<LayoutItem> items;
    RECORD(LayoutFile, items)
};

// Cards are found by slot, since their products change with section and page. "CUE CARDS/2/LABEL"
// gives slot 2 and then "LABEL" inside that card; "CUE CARDS/2" gives the card itself. A slot that
// isn't a number or has no card now gives nothing.
Ref<Object> Find(const Object& page, std::string_view id)
{
    if (!id.starts_with(Cards)) return page.Find(id);
    id.remove_prefix(Cards.size());
    size_t slot = 0;
    const auto [end, error] = std::from_chars(id.data(), id.data() + id.size(), slot);
    const auto cards = page.GetBelow<VantrelGlobalShopProductMarker>();
    if (error != std::errc() || slot >= cards.size()) return {};
    id.remove_prefix(size_t(end - id.data()));
    return id.empty() ? Ref<Object>(&cards[slot]->Owner()) : cards[slot]->Owner().Find(id.substr(1));
}

void Place(Object& object, const LayoutItem& item)
{
    engine::Transform& at = object.transform;
    const Vec2 place = at.AnchoredPosition(), size = at.SizeDelta();
    const engine::Vec3 scale = at.LocalScale();
    at.SetAnchoredPosition({item.x.value_or(place.x), item.y.value_or(place.y)});
    at.SetSizeDelta(
        {item.w ? std::max(*item.w, SmallestSize) : size.x, item.h ? std::max(*item.h, SmallestSize) : size.y});
    // Keeps the sign, so that mirrored things stay mirrored: -0.01 becomes -0.05, not 0.05.
    const auto usable = [](float wanted) { return std::copysign(std::max(std::abs(wanted), SmallestScale), wanted); };
    at.SetLocalScale({item.sx ? usable(*item.sx) : scale.x, item.sy ? usable(*item.sy) : scale.y, 1});
    if (item.rz) at.SetLocalRotation(engine::TurnZ(*item.rz));
    // A layout can hide a thing but not show one that the shop has hidden, such as an arrow
    // without a page to go to.
    if (!item.active) object.SetActive(false);
}

} // namespace

std::vector<LayoutItem> LoadLayout()
{
    // The first text that can be read wins, even with an empty list of items. A damaged one is
    // logged and the next is tried.
    for (const std::string& text :
         {engine::Preferences::GetString(Saved), engine::Assets::Text(Packaged).value_or("")}) {
        if (engine::IsBlank(text)) continue;
        if (auto read = engine::FromJson<LayoutFile>(text)) return std::move(read->items);
        engine::LogWarning("A layout of the shop can't be read.");
    }
    return {};
}

void SaveLayout(const std::vector<LayoutItem>& items)
{
    VRXPrefsV1::SetString(Saved, engine::ToJson(LayoutFile{items}));
    VRXPrefsV1::Save();
}

void ApplyLayout(Object& page)
{
    for (const LayoutItem& item : LoadLayout())
        if (const auto object = Find(page, item.id)) Place(*object, item);
}

// The reverse of Find, for objects below the page. It climbs from parent to parent until it meets
// the page or a card; a card ends the climb with its slot instead of its name.
std::string IdOf(const Object& page, const Object& object)
{
    if (object.Get<VantrelGlobalShopProductMarker>()) {
        const auto cards = page.GetBelow<VantrelGlobalShopProductMarker>();
        for (size_t slot = 0; slot < cards.size(); ++slot)
            if (&cards[slot]->Owner() == &object) return Cards.data() + std::to_string(slot);
    }
    const auto above = object.Parent();
    return above.Get() == &page ? object.Name() : IdOf(page, *above) + "/" + object.Name();
}

} // namespace classic
