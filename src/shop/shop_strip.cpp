#include "shop/shop_strip.h"

#include "engine/core/time.h"
#include "engine/storage/assets.h"
#include "kit/button.h"
#include "kit/surface.h"
#include "languages/language_selector.h"
#include "shop/celebration_inventory.h"
#include "shop/cue_database.h"
#include "shop/product_texts.h"
#include "shop/shelves.h"
#include "shop/shop_catalog.h"
#include "shop/shop_parts.h"
#include "shop/shop_window.h"

#include <algorithm>
#include <cmath>

using engine::Color;
using engine::Object;
using engine::Ref;
using engine::Vec2;
using shop::Art;
using shop::At;
using shop::Words;

namespace {

constexpr float CardWidth = 228, DividerWidth = 179, Height = 558, Margin = 260;
constexpr float Side = 8, Above = 19, PlateHeight = 800, Corner = 20, Rim = 2.5f, HotRim = 5; // pixels of the sheet

ui::TopLeft PlateOf(float x, float width)
{
    ui::TopLeft place = At(Side, Above, 0, PlateHeight);
    place.x += x;
    place.w = width - 2 * Side * shop::Pixel;
    return place;
}

// Golden light that comes and goes a few times.
class Shine final : public engine::Component {
public:
    void Awake() override { light = Owner().Add<ui::CanvasGroup>(); }
    void LateUpdate() override
    {
        constexpr float Seconds = 2.4f, Pulses = 3;
        age += engine::Time::UnscaledDelta();
        const float wave = std::sin(engine::Pi * Pulses * age / Seconds);
        light->alpha = wave * wave;
        if (age >= Seconds) engine::Destroy(Ref<Object>(&Owner()));
    }

private:
    Ref<ui::CanvasGroup> light;
    float age = 0;
};

} // namespace

void ShopStrip::Awake()
{
    const Ref<Object> area(&Owner());
    Place();
    const auto view = ui::Build(area, {"CLIPPED SHOP VIEWPORT", ui::Box{engine::Clear, ui::Touchable}, ui::Fill{}});
    view->Add<ui::RectMask>();
    content = ui::Build(view, {"NATIVE-STYLE SCROLL CONTENT", ui::Empty{}, ui::TopLeft{0, 0, 100, Height}});
    scroll = area->Add<ui::ScrollView>();
    scroll->content = content;
    scroll->horizontal = true;
    scroll->vertical = false;
    moved = scroll->Changed.Subscribe(this, [this](Vec2) { RefreshVisible(); });
}

float ShopStrip::ViewWidth() const { return Owner().transform.LocalRect().w; }
float ShopStrip::End() const { return std::max(content->transform.SizeDelta().x - ViewWidth(), 0.0f); }
float ShopStrip::AtLeft() const { return std::max(-content->transform.AnchoredPosition().x, 0.0f); }
float ShopStrip::Scrolled() const { return fromRight ? End() - AtLeft() : AtLeft(); }

void ShopStrip::LateUpdate()
{
    const Vec2 screen = Owner().Parent()->transform.LocalRect().Size();
    if (screen == shownOn) return;
    shownOn = screen;
    Place();
    RefreshVisible();
}

// All that the head leaves of the screen's height: on a tablet the cards are larger.
void ShopStrip::Place()
{
    constexpr float Head = 162;
    const Vec2 screen = Owner().Parent()->transform.LocalRect().Size();
    const float scale = std::max((screen.y - Head) / Height, 1.0f);
    ui::Put(Owner(), ui::Exactly{{0, 0}, {0, 0}, {0, 0}, {0, 0}, {screen.x / scale, Height}});
    Owner().transform.SetLocalScale(scale);
}

void ShopStrip::Fill()
{
    const auto shelves = shop::FillShelves();
    cells.clear();
    forSale.clear();
    float x = 0;
    const auto add = [&](size_t shelf, float width, const std::string& productId) {
        cells.push_back({int(shelf), x, width, productId});
        x += width;
    };
    for (size_t shelf = 0; shelf < shelves.size(); ++shelf) {
        shelfStarts[shelf] = x;
        if (!shop::IsShelfVisible(int(shelf))) continue;
        add(shelf, DividerWidth, "");
        for (const std::string& id : shelves[shelf]) add(shelf, CardWidth, id);
        if (shelf != shop::MyCues) forSale.insert(forSale.end(), shelves[shelf].begin(), shelves[shelf].end());
    }
    content->transform.SetSize({x, Height});
    fromRight = VantrelGlobalLanguageSelectorV172::CurrentLanguageIsRtl();
    for (Cell& cell : cells)
        if (fromRight) cell.x = x - cell.x - cell.width;
    RebuildCards();
}

void ShopStrip::ScrollTo(int shelf)
{
    scroll->Stop();
    const float start = std::min(shelfStarts[size_t(shelf)], End());
    content->transform.SetAnchoredPosition({fromRight ? start - End() : -start, 0});
    RefreshVisible();
}

Ref<Object> ShopStrip::Welcome(const std::string& productId)
{
    const auto found = std::ranges::find(cells, productId, &Cell::productId);
    if (productId.empty() || found == cells.end()) return {};
    const float right = found->x + found->width, whole = std::clamp(AtLeft(), right - ViewWidth(), found->x);
    content->transform.SetAnchoredPosition({-std::clamp(whole, 0.0f, End()), 0});
    RefreshVisible();
    const auto card = rendered[size_t(found - cells.begin())];
    kit::AddHotLight(card, ui::Fill{})->Add<Shine>();
    kit::AddRim(card, ui::Fill{}, Corner, HotRim, kit::looks::Hot.rim)->Add<Shine>();
    for (const char* key : {"SELECT ", "BUY "})
        if (const auto plate = card->Find(key + productId))
            kit::AddRim(plate, ui::Fill{}, 14, HotRim, kit::looks::Hot.rim)->Add<Shine>();
    return card;
}

void ShopStrip::RebuildCards()
{
    for (const auto& [index, card] : rendered) engine::Destroy(card);
    rendered.clear();
    RefreshVisible();
}

void ShopStrip::RefreshVisible()
{
    const float from = AtLeft() - Margin, to = AtLeft() + ViewWidth() + Margin;
    for (size_t i = 0; i < cells.size(); ++i) {
        const Cell& cell = cells[i];
        const bool isNear = cell.x + cell.width >= from && cell.x <= to;
        const auto card = rendered.find(i);
        if (isNear && card == rendered.end())
            rendered[i] = cell.productId.empty() ? BuildDivider(cell) : BuildCard(cell);
        if (isNear || card == rendered.end()) continue;
        engine::Destroy(card->second);
        rendered.erase(card);
    }
}

int ShopStrip::ShelfInView() const
{
    int inView = 0;
    for (int shelf = 0; shelf < shop::ShelfCount; ++shelf)
        if (shop::IsShelfVisible(shelf) && shelfStarts[size_t(shelf)] <= Scrolled() + 120) inView = shelf;
    return inView;
}

Ref<Object> ShopStrip::BuildDivider(const Cell& cell)
{
    const shop::ShelfLook& look = shop::LookOf(cell.shelf);
    const auto divider = ui::Build(
        content, {std::string("ORIGINAL CATEGORY DIVIDER ") + look.caption, ui::Empty{}, PlateOf(cell.x, cell.width)});
    const auto picture = engine::Assets::Texture("VRXMobileTourOriginalV3550/atlas/" + std::string(look.divider));
    kit::AddSurface(divider, "DIVIDER", ui::Fill{}, {.picture = picture, .radius = Corner});
    kit::AddRim(divider, ui::Fill{}, Corner, Rim, kit::Brass);
    return divider;
}

Ref<Object> ShopStrip::BuildCard(const Cell& cell)
{
    const ShopProduct* product = VantrelGlobalShopCatalog::Find(cell.productId);
    const std::string id = cell.productId;
    const shop::Standing standing = shop::StandingOf(*product);
    const auto card =
        ui::Build(content, {"APK STYLE CARD / REAL ID / " + id, ui::Press{"", "", [this, id] { shop.TapCard(id); }},
                            PlateOf(cell.x, cell.width)});
    card->Get<ui::Image>()->color = engine::Clear;
    const bool isLocked = shop::IsLocked(*product);
    const auto ground = shop::AddCase(
        card, ui::Fill{},
        {.radius = Corner, .light = shop::LightOf(id), .strength = isLocked ? 0.21f : 0.44f, .isGrey = isLocked});
    card->Get<ui::Button>()->graphic = ground->Get<ui::Shape>();
    kit::AddClickSound(*card);
    if (product->IsCue())
        AddCue(card, *product);
    else
        AddPrint(card, *product);
    if (const int64_t count = PoolCelebrationInventory::GetQuantity(id); product->IsCelebration() && count > 0)
        ui::Build(card, Words("COUNT", "OWNED: " + std::to_string(count), At(18, 66, 290, 46), 32,
                              engine::Anchor::MiddleCenter, Color::Hex(0xb4d1fb)));
    ui::Build(card, Words("LIVE PRODUCT NAME", shop::NameOf(*product), At(10, 9, 306, 62), 34));
    if (standing.isChosen) kit::AddHotLight(card, ui::Fill{});
    kit::AddRim(card, ui::Fill{}, Corner, standing.isChosen ? HotRim : Rim,
                standing.isChosen ? kit::looks::Hot.rim : kit::Brass);

    constexpr ui::TopLeft Key = At(14, 700, 298, 86), Left = At(14, 700, 178, 86), Right = At(200, 700, 112, 86);
    if (!standing.isOwned) {
        shop::AddBuy(card, Key, 34, "BUY", *product, [this, id] { shop.ShowTransactionPrompt(id, false); });
        return card;
    }
    if (standing.isOnlyHere) ui::Build(card, Words("UNMIGRATED PRINT INFO", "LOCAL - SYNC", At(13, 633, 300, 40), 26));
    const bool isSold = id != VantrelGlobalCueDatabase::StarterCue; // everyone keeps the starter cue
    const char* state = standing.isChosen && !product->IsCue() ? "SELECTED" : "OWNED";
    shop::AddSelect(card, isSold ? Left : Key, 34, *product, state, [this, id] { shop.Select(id); });
    if (isSold) shop::AddSell(card, Right, 28, *product, [this, id] { shop.ShowTransactionPrompt(id, true); });
    return card;
}

void ShopStrip::AddCue(Ref<Object> card, const ShopProduct& product)
{
    constexpr float Length = 652 * shop::Pixel;
    const auto cue = ui::Build(card, {"REAL SELECTED CUE VERTICAL", ui::Box{}, ui::TopLeft{0, 0, 20, Length}});
    cue->transform.SetPivot({0.5f, 0.5f});
    cue->transform.SetAnchoredPosition(Vec2(164, -380) * shop::Pixel);
    cue->transform.SetLocalRotation(engine::TurnZ(-22));
    const auto shade = cue->Add<ui::Shadow>();
    shade->color = engine::Black.WithAlpha(0.32f);
    shade->offset = {4, -1};
    shop::ShowProduct(cue->Get<ui::Image>(), product.id, [](ui::Image& image, Vec2 size) {
        image.Owner().transform.SetSize({size.x * Length / std::max(size.y, 1.0f), Length});
    });

    const struct {
        const char* icon;
        int value;
    } ratings[] = {{"Aiming", product.aim}, {"Power", product.power}, {"Spin", product.spin}};
    std::vector<ui::Piece> icons, values; // pictures first: letters side by side are drawn at once
    for (const auto& [icon, value] : ratings) {
        const float y = 98 + 52 * float(icons.size());
        icons.push_back(Art("APK EXACT ORIGINAL CUE STAT", std::string("atlas/shared__shopCueStats") + icon,
                            At(17, y - 17, 46, 34)));
        values.push_back(Words("LIVE STAT VALUE", std::to_string(value), At(72, y - 26, 60, 52), 36,
                               engine::Anchor::MiddleLeft, Color::Hex(0xeeeeee)));
    }
    ui::Build(card, icons);
    ui::Build(card, values);
    if (!shop::IsLocked(product)) return;
    ui::Build(card, {Art("ORIGINAL APK UNLOCK STAR BADGE", "individual/productLockedBadge", At(190, 564, 132, 132)),
                     Words("PRODUCT LEVEL", std::to_string(product.fromRank), At(212, 600, 80, 64), 46,
                           engine::Anchor::MiddleCenter, Color::Hex(0x2a1c00))});
}

// A print lies on a cloth, where it will be seen; a celebration fills its case.
void ShopStrip::AddPrint(Ref<Object> card, const ShopProduct& product)
{
    const bool isPrint = product.IsTablePrint();
    if (isPrint) ui::Build(card, Art("APK PRINT ARTWORK CROP", "individual/Cloth", At(11, 74, 304, 600)));
    const auto print = ui::Build(
        card, {"APK PRINT / DASHBOARD PRINT", ui::Box{}, isPrint ? At(48, 154, 230, 440) : At(18, 102, 290, 560)});
    print->Get<ui::Image>()->keepAspect = true;
    shop::ShowProduct(print->Get<ui::Image>(), product.id, [isPrint](ui::Image& image, Vec2 size) {
        if (isPrint || image.Owner().Find("FRAME")) return;
        const Vec2 most = image.Pose().LocalRect().Size(), shown = size * std::min(most.x / size.x, most.y / size.y);
        const auto frame =
            ui::Build(Ref<Object>(&image.Owner()), {"FRAME", ui::Box{}, ui::Centre{0, 0, shown.x, shown.y}});
        kit::Wear(*frame, {.radius = 15, .colors = engine::Clear, .rim = kit::Brass, .rimWidth = 3});
    });
}
