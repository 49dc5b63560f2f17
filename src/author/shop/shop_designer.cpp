#include "author/shop/shop_designer.h"

#include "GameRebuild/layout/calibration_seeds.h"
#include "app/prefs.h"
#include "author/tools/keys.h"
#include "author/tools/piece_names.h"
#include "desk/shop/card.h"
#include "desk/shop/hover.h"
#include "desk/shop/layout.h"
#include "desk/shop/overlay.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"
#include "engine/ui/widgets.h"
#include "shop/product_texts.h"
#include "shop/shop_catalog.h"

#include <algorithm>
#include <map>

using engine::Object;
using engine::Ref;
using BatterySeed = VRXAndroidBatteryPrefsSeedV10;
using Catalog = VantrelGlobalShopCatalog;

namespace {

enum Tab { Pieces, Hover, Battery };

// The gauge of a match reads them when it is made.
constexpr struct {
    const char *key, *english, *arabic;
    float usual, least, most;
} BatteryRows[]{{"X", "Across X", "أفقي X", -0.708f, -12, 12},
                {"Y", "Up Y", "رأسي Y", -1.828f, -8, 8},
                {"Height", "Height", "الارتفاع", 0.64f, 0.18f, 2.5f},
                {"WidthScale", "Width", "العرض", 1, 0.35f, 3},
                {"TextScale", "Text size", "حجم النص", 1, 0.35f, 3},
                {"Rotation", "Turn", "الدوران", 0, -180, 180},
                {"Alpha", "Opacity", "الشفافية", 1, 0, 1}};

// Places what stands on the shop's page, tries prices, and tunes how cues answer the mouse. The page is built anew at
// every turn: what has been moved is remembered by its name.
class ShopDesigner final : public LayoutEditing {
public:
    ShopDesigner() : LayoutEditing({"Shop designer", "محرر الشوب"}, "VRX_SHOP_DESIGNER_LOCK_")
    {
        for (const classic::LayoutItem& item : classic::LoadLayout()) items[item.id] = item;
    }
    ~ShopDesigner() override { CueHover::isShown = false; }

    void Update() override
    {
        CueHover::isShown = tab == Hover;
        if (shop && !shown) { // the page has been built anew
            const std::string chosen = Selected() ? Selected()->key : lastChosen;
            Collect();
            Select(chosen);
        }
        if (Selected()) lastChosen = Selected()->key;
        LayoutEditing::Update();
    }

protected:
    std::vector<Words> Tabs() const override
    {
        return {{"Elements", "العناصر"},
                {"Cues under the mouse", "شاشة معلومات العصا"},
                {"Battery in matches", "بطارية الجيم"}};
    }
    bool CanSnap() const override { return true; }
    bool CanFade() const override { return false; }

    std::vector<LayoutElement> Elements() override
    {
        std::vector<LayoutElement> all;
        if (!shop) return all;
        const Object& page = *shop->Page();
        if (const auto cards = page.Find("CUE CARDS")->Children(); !cards.empty()) shown = cards.back();
        std::map<std::string, bool> seen;
        for (const auto& graphic : page.GetBelow<ui::Graphic>(true)) {
            const Ref<Object> object(&graphic->Owner());
            const std::string id = object.Get() == &page ? "" : classic::IdOf(page, *object);
            if (id.empty() || std::exchange(seen[id], true)) continue;
            all.push_back(NamedElement(object, id));
        }
        return all;
    }

    void Place(const LayoutElement& element, const LocalPose& pose) override
    {
        pose.Give(*element.object);
        classic::LayoutItem& item = items[element.key];
        item.id = element.key;
        item.x = pose.position.x;
        item.y = pose.position.y;
        item.sx = pose.scale.x;
        item.sy = pose.scale.y;
        item.rz = pose.Turn();
    }

    std::optional<ElementLook> LookOf(const LayoutElement& element) const override
    {
        return ElementLook{.isHidden = !element.object->IsActive()};
    }
    void Dress(const LayoutElement& element, const ElementLook& look) override
    {
        element.object->SetActive(!look.isHidden);
        classic::LayoutItem& item = items[element.key];
        item.id = element.key;
        item.active = !look.isHidden;
    }

    bool Write(const std::vector<LayoutElement>&) override
    {
        std::vector<classic::LayoutItem> all;
        for (const auto& [id, item] : items) all.push_back(item);
        classic::SaveLayout(all);
        return true;
    }

    void DrawList(Column& column) override
    {
        if (const int to = column.Buttons({{"< Page", ""}, {"Page >", ""}}); to >= 0) shop->StepPage(to == 0 ? -1 : 1);
        if (const int to = column.Buttons({{"< Section", ""}, {"Section >", ""}}); to >= 0) {
            section = (section + (to == 0 ? classic::SectionCount - 1 : 1)) % classic::SectionCount;
            shop->GoTo(classic::Section(section));
        }
        LayoutEditing::DrawList(column);
    }

    void DrawProperties(Column& column) override
    {
        if (tab == Pieces) return LayoutEditing::DrawProperties(column);
        if (tab == Battery) return DrawBattery(column);
        if (column.Button({"As usual", "استرجاع الإعدادات"})) HoverSettings::Reset();
        column.Text({"The first cue of the page shows each change.", "كل القيم تتطبق مباشرة على المعاينة."});
        column.Scroll();
        const auto rows = HoverSettings::All();
        for (size_t i = 0; i < rows.size(); ++i) {
            const auto setting = HoverSetting(i);
            hover[i] = HoverSettings::Get(setting);
            if (column.Value({rows[i].text, ""}, hover[i],
                             {rows[i].low, rows[i].high, rows[i].usual, (rows[i].high - rows[i].low) / 100}))
                HoverSettings::Set(setting, hover[i]);
        }
    }

    void Fields(Column& column, const LayoutElement& element) override
    {
        const auto card = element.object->GetAbove<VantrelGlobalShopProductMarker>();
        const ShopProduct* product = card ? Catalog::Find(card->productId) : nullptr;
        if (!product) return;
        column.Heading({shop::NameOf(*product), "المنتج"});
        constexpr int Steps[]{100, -100, 1000, -1000};
        const auto step = [&](const Words& caption, int price) {
            column.Text({caption.english + " " + engine::Grouped(price), caption.arabic});
            const int pressed = column.Buttons({{"+100", ""}, {"-100", ""}, {"+1000", ""}, {"-1000", ""}});
            return pressed < 0 ? 0 : Steps[pressed];
        };
        const int buy = step({"Price", "سعر الشراء"}, product->Price()),
                  sell = step({"Sells for", "سعر البيع"}, product->SellPrice());
        if (buy != 0 || sell != 0) Catalog::TryPrices(product->id, product->Price() + buy, product->SellPrice() + sell);
    }

private:
    void DrawBattery(Column& column)
    {
        const bool isReset = column.Button({"As usual", "استرجاع الإعدادات"});
        column.Text({"The next match shows it so.", "يظهر في المباراة القادمة."});
        for (size_t i = 0; i < std::size(BatteryRows); ++i) {
            const auto& row = BatteryRows[i];
            const std::string key = std::string(BatterySeed::Prefix) + row.key;
            battery[i] = engine::Preferences::GetFloat(key, row.usual);
            const bool isChanged = column.Value({row.english, row.arabic}, battery[i],
                                                {row.least, row.most, row.usual, (row.most - row.least) / 100});
            if (!isChanged && !isReset) continue;
            VRXPrefsV1::SetInt(BatterySeed::IsByAuthor, !isReset);
            VRXPrefsV1::SetFloat(key, isReset ? row.usual : std::clamp(battery[i], row.least, row.most));
            VRXPrefsV1::Save();
        }
    }

    const Ref<PoolClassicShopOverlay> shop = engine::FindFirst<PoolClassicShopOverlay>();
    std::map<std::string, classic::LayoutItem> items; // all that stands elsewhere, on every page of the shop
    float hover[size_t(HoverSetting::Count)]{}, battery[std::size(BatteryRows)]{};
    Ref<Object> shown; // on the page as it was when its elements were listed
    std::string lastChosen;
    int section = classic::Recommended;
};

} // namespace

void AddShopDesigner()
{
    AuthorKeys::Add({.key = engine::Key::F10,
                     .name = "shop designer",
                     .isHere = [] { return bool(engine::FindFirst<PoolClassicShopOverlay>()); },
                     .open = [] { return Object::Create("SHOP DESIGNER")->Add<ShopDesigner>(); },
                     .front = 1});
}
