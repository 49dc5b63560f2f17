#include "author/shop/shop_designer.h"

#include "desk/shop/card.h"
#include "desk/shop/hover.h"
#include "desk/shop/overlay.h"
#include "device/prefs.h"
#include "editing/keys.h"
#include "editing/screen_editing.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"
#include "engine/ui/widgets.h"
#include "match/cues/cue_recharge.h"
#include "match/layout/calibration_seeds.h"
#include "shop/product_texts.h"
#include "shop/shop_catalog.h"

#include <algorithm>

using engine::Object;
using engine::Ref;
using BatterySeed = VRXAndroidBatteryPrefsSeedV10;
using Catalog = VantrelGlobalShopCatalog;

namespace {

enum Tab { Pieces, Hover, Recharge };

constexpr std::string_view Card = "CUE CARDS/CARD "; // then its place on the page

// The gauge of a match reads them when it is made.
constexpr struct {
    const char *key, *english, *arabic;
    float usual, least, most;
} BatteryRows[]{{"X", "Across X", "أفقي X", -0.708f, -12, 12},
                {"Y", "Up Y", "رأسي Y", -1.828f, -8, 8},
                {"Height", "Height", "الارتفاع", 0.64f, 0.18f, 2.5f},
                {"WidthScale", "Width", "العرض", 1, 0.35f, 3},
                {"TextScale", "Text size", "حجم النص", 1, 0.35f, 3},
                {"TextX", "Message, across X", "مكان الرسالة X", 0.44f, -3, 4},
                {"TextY", "Message, up Y", "مكان الرسالة Y", 0, -3, 3},
                {"Rotation", "Turn", "الدوران", 0, -180, 180},
                {"Alpha", "Opacity", "الشفافية", 1, 0, 1}};

// Places what stands on the shop's page, tries prices, and tunes how cues answer the mouse. The page is built anew at
// every turn.
class ShopDesigner final : public ScreenEditing {
public:
    explicit ShopDesigner(ScreenLayout& layout) : ScreenEditing({"Shop designer", "محرر الشوب"}, layout) {}
    ~ShopDesigner() override { CueHover::isShown = false; }

    void Update() override
    {
        CueHover::isShown = (tab == Hover || isPinned) && !std::exchange(comesInAnew, false);
        const auto anew = shop ? shop->Page()->Find("CUE CARDS")->Children() : std::vector<Ref<Object>>{};
        const auto window = shop ? shop->Page()->Find("CUE HOVER INFO PANEL V474") : Ref<Object>{};
        if ((!anew.empty() && anew.back() != shown) || window != shownWindow) {
            lastChosen = Followed(Selected() ? Selected()->key : lastChosen);
            Collect();
            Select(lastChosen);
            shown = anew.empty() ? Ref<Object>{} : anew.back();
            shownWindow = window;
        }
        if (Selected()) lastChosen = Selected()->key;
        ScreenEditing::Update();
    }

protected:
    std::vector<Words> Tabs() const override
    {
        return {{"Elements", "العناصر"}, {"Hover", "شاشة معلومات العصا"}, {"Recharge", "شاشة الشحن والبطارية"}};
    }
    bool CanSnap() const override { return true; }
    bool HasShelf() const override { return false; }

    // What is on every card is told by the card's place.
    std::vector<LayoutElement> Elements() override
    {
        auto all = ScreenEditing::Elements();
        for (LayoutElement& element : all)
            if (element.key.starts_with(Card))
                element.label.english =
                    std::string(1, char(element.key[Card.size()] + 1)) + ": " + element.label.english;
        return all;
    }

    void DrawList(Column& column) override
    {
        if (const int to = column.Buttons({{"< Page", ""}, {"Page >", ""}}); to >= 0) shop->StepPage(to == 0 ? -1 : 1);
        if (const int to = column.Buttons({{"< Section", ""}, {"Section >", ""}}); to >= 0) {
            section = (section + (to == 0 ? classic::SectionCount - 1 : 1)) % classic::SectionCount;
            shop->GoTo(classic::Section(section));
        }
        ScreenEditing::DrawList(column);
    }

    void DrawProperties(Column& column) override
    {
        if (tab == Pieces) return ScreenEditing::DrawProperties(column);
        if (tab == Recharge) return DrawRecharge(column);
        column.Text({"The first cue of the page shows each change.", "كل القيم تتطبق مباشرة على المعاينة."});
        // So that its elements can be placed like those of the page.
        column.Toggle({"Keep the window open", "تثبيت الشاشة"}, isPinned);
        if (column.Button({"As usual", "استرجاع الإعدادات"})) ResetHover();
        column.Scroll();
        const auto rows = HoverSettings::All();
        for (size_t i = 0; i < rows.size(); ++i) {
            const auto& row = rows[i];
            const auto setting = HoverSetting(i);
            if (row.group) column.Heading({row.group, row.groupInArabic});
            hover[i] = HoverSettings::Get(setting);
            if (!column.Value({row.english, row.arabic}, hover[i], {row.low, row.high, row.usual, row.step})) continue;
            HoverSettings::Set(setting, hover[i]);
            comesInAnew = setting == HoverSetting::Seconds || setting == HoverSetting::Slide;
        }
    }

    std::string Values() const override
    {
        Turned now{.isBatteryByAuthor = engine::Preferences::GetInt(BatterySeed::IsByAuthor) != 0};
        for (size_t i = 0; i < HoverSettings::All().size(); ++i)
            now.hover.push_back(HoverSettings::Get(HoverSetting(i)));
        for (const auto& row : BatteryRows)
            now.battery.push_back(engine::Preferences::GetFloat(std::string(BatterySeed::Prefix) + row.key, row.usual));
        return engine::ToJson(now);
    }
    void GiveValues(const std::string& values) override
    {
        const auto before = engine::FromJson<Turned>(values);
        if (!before) return;
        for (size_t i = 0; i < before->hover.size(); ++i) HoverSettings::Set(HoverSetting(i), before->hover[i]);
        for (size_t i = 0; i < before->battery.size(); ++i)
            VRXPrefsV1::SetFloat(std::string(BatterySeed::Prefix) + BatteryRows[i].key, before->battery[i]);
        VRXPrefsV1::SetInt(BatterySeed::IsByAuthor, before->isBatteryByAuthor);
        VRXPrefsV1::Save();
    }

    void Fields(Column& column, const LayoutElement& element) override
    {
        ScreenEditing::Fields(column, element);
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
        if (buy == 0 && sell == 0) return;
        priced = product->id;
        Catalog::TryPrices(priced, product->Price() + buy, product->SellPrice() + sell);
    }

private:
    struct Turned {
        bool isBatteryByAuthor = false;
        std::vector<float> hover{}, battery{};
        RECORD(Turned, isBatteryByAuthor, hover, battery)
    };

    // Cues stand in the order of their prices. The next press must mean the same cue, or none when it left the page.
    std::string Followed(std::string key)
    {
        const std::string id = std::exchange(priced, {});
        if (id.empty() || !key.starts_with(Card)) return key;
        char place = 0;
        for (const auto& card : shop->Page()->GetBelow<VantrelGlobalShopProductMarker>())
            if (card->productId == id) place = card->Owner().Get<LayoutName>()->name.back();
        if (place == 0) return {};
        key[Card.size()] = place;
        return key;
    }

    void ResetHover()
    {
        HoverSettings::Reset();
        UnifiedLayout::LayoutFile file = layout->file;
        std::erase_if(file.elements, [](const auto& state) {
            return state.key.starts_with("CUE HOVER INFO PANEL") || state.key.starts_with("V481/HOVER/");
        });
        layout->Save(file);
    }

    void DrawRecharge(Column& column)
    {
        column.Heading({"Recharge window", "شاشة الشحن"});
        if (column.Button({"Open it and place its pieces", "معاينة شاشة الشحن"}, tool::Look::Main)) {
            AuthorKeys::CloseEditor();
            VantrelCueRechargeOverlayV8::Open("cue_dragon");
            return AuthorKeys::Press(engine::Key::F10, false);
        }
        column.Heading({"Battery in matches", "بطارية العصا داخل الجيم"});
        const bool isReset = column.Button({"As usual", "استرجاع الإعدادات"});
        column.Text({"The next match shows it so.", "يظهر في المباراة القادمة."});
        column.Scroll();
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
    float hover[size_t(HoverSetting::Count)]{}, battery[std::size(BatteryRows)]{};
    Ref<Object> shown, shownWindow; // as they were when the elements were listed
    bool isPinned = false, comesInAnew = false;
    std::string lastChosen, priced; // the latter: a product, until its card stands anew
    int section = classic::Recommended;
};

} // namespace

void AddShopDesigner()
{
    AuthorKeys::Add({.key = engine::Key::F10,
                     .name = "shop designer",
                     .isHere = [] { return bool(ScreenEditing::Find(ScreenLayout::Shop)); },
                     .open = []() -> Ref<engine::Component> {
                         const auto layout = ScreenEditing::Find(ScreenLayout::Shop);
                         return Object::Create("SHOP DESIGNER")->Add<ShopDesigner>(*layout);
                     },
                     .front = 1});
}
