#include "shop/shop_strip.h"

#include "device/account_level.h"
#include "engine/graphics/shapes.h"
#include "kit/button.h"
#include "shop/celebration_inventory.h"
#include "shop/cue_database.h"
#include "shop/product_texts.h"
#include "shop/shelves.h"
#include "shop/shop_catalog.h"
#include "shop/shop_parts.h"
#include "shop/shop_window.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Ref;
using engine::Vec2;
using shop::Art;
using shop::Words;

namespace {

constexpr float CardWidth = 228, DividerWidth = 179, Height = 558, Margin = 260;
constexpr Color Ground = Color::Hex(0x151516);

} // namespace

void ShopStrip::Awake()
{
    const Ref<Object> area(&Owner());
    const auto view = ui::Build(area, {"CLIPPED SHOP VIEWPORT", ui::Box{Ground, true}, ui::Fill{}});
    view->Add<ui::RectMask>();
    content = ui::Build(view, {"NATIVE-STYLE SCROLL CONTENT", ui::Empty{}, ui::TopLeft{0, 0, 100, Height}});
    scroll = area->Add<ui::ScrollView>();
    scroll->content = content;
    scroll->horizontal = true;
    scroll->vertical = false;
    moved = scroll->Changed.Subscribe([this](Vec2) { RefreshVisible(); });
}

float ShopStrip::ViewWidth() const { return Owner().transform.LocalRect().w; }
float ShopStrip::Scrolled() const { return std::max(-content->transform.AnchoredPosition().x, 0.0f); }

void ShopStrip::LateUpdate()
{
    if (const float width = ViewWidth(); width != shownWidth) {
        shownWidth = width;
        RefreshVisible();
    }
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
    RebuildCards();
}

void ShopStrip::ScrollTo(int shelf)
{
    scroll->Stop();
    const float end = std::max(content->transform.SizeDelta().x - ViewWidth(), 0.0f);
    content->transform.SetAnchoredPosition({-std::min(shelfStarts[size_t(shelf)], end), 0});
    RefreshVisible();
}

void ShopStrip::RebuildCards()
{
    for (const auto& [index, card] : rendered) engine::Destroy(card);
    rendered.clear();
    RefreshVisible();
}

void ShopStrip::RefreshVisible()
{
    const float from = Scrolled() - Margin, to = Scrolled() + ViewWidth() + Margin;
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
    return ui::Build(content, {std::string("ORIGINAL CATEGORY DIVIDER ") + look.caption,
                               ui::Empty{},
                               ui::TopLeft{cell.x, 0, cell.width, Height},
                               {Art("DIVIDER", std::string("atlas/") + look.divider, {1, 65, cell.width - 3, 428})}});
}

Ref<Object> ShopStrip::BuildCard(const Cell& cell)
{
    const ShopProduct* product = VantrelGlobalShopCatalog::Find(cell.productId);
    const std::string id = cell.productId;
    const shop::Standing standing = shop::StandingOf(*product);
    const float width = cell.width - 2;
    const auto card =
        ui::Build(content, {"APK STYLE CARD / REAL ID / " + id, ui::Press{"", "", [this, id] { shop.TapCard(id); }},
                            ui::TopLeft{cell.x + 1, 0, width, Height}});
    const auto ground = card->Get<ui::Image>();
    ground->color = engine::White;
    static const auto light = engine::RoundedGradient(96, 256, 9.5f, Color::Hex(0x9b9b9c), Color::Hex(0x505154));
    ground->sprite = product->IsCue() ? shop::CueGround(standing.isOwned) : light;
    card->Get<ui::Button>()->transition = ui::Button::Transition::None;
    kit::AddClickSound(*card);
    if (product->IsCue())
        AddCue(card, *product, standing.isOwned);
    else
        AddPrint(card, *product);
    if (const int64_t count = PoolCelebrationInventory::GetQuantity(id); product->IsCelebration() && count > 0)
        ui::Build(card, Words("COUNT", "x " + std::to_string(count), {width - 90, 440, 80, 34}, 28,
                              engine::Anchor::MiddleRight));
    ui::Build(card, Words("LIVE PRODUCT NAME", shop::NameOf(*product), {5, 3, width - 10, 33}, 23));

    if (!standing.isOwned) {
        shop::AddBuy(card, {11, 494, width - 22, 52}, "BUY", *product,
                     [this, id] { shop.ShowTransactionPrompt(id, false); });
        return card;
    }
    if (standing.isOnlyHere) ui::Build(card, Words("UNMIGRATED PRINT INFO", "LOCAL - SYNC", {54, 456, 122, 26}, 12));
    const bool isSold = id != VantrelGlobalCueDatabase::StarterCue; // everyone keeps the starter cue
    const char* state = standing.isChosen && !product->IsCue() ? "SELECTED" : "OWNED";
    shop::AddSelect(card, {8, 486, isSold ? 122 : width - 16, 62}, *product, state, [this, id] { shop.Select(id); });
    if (isSold) shop::AddSell(card, {136, 486, 82, 62}, *product, [this, id] { shop.ShowTransactionPrompt(id, true); });
    return card;
}

void ShopStrip::AddCue(Ref<Object> card, const ShopProduct& product, bool isOwned)
{
    constexpr float Length = 435;
    const auto cue = ui::Build(card, {"REAL SELECTED CUE VERTICAL", ui::Box{}, ui::TopLeft{0, 0, 30, Length}});
    cue->transform.SetPivot({0.5f, 0.5f});
    cue->transform.SetAnchoredPosition({114, -270});
    cue->transform.SetLocalRotation(engine::TurnZ(-22));
    shop::ShowProduct(cue->Get<ui::Image>(), product.id, [](ui::Image& image, Vec2 size) {
        image.Owner().transform.SetSize({size.x * Length / std::max(size.y, 1.0f), Length});
    });

    const struct {
        const char* icon;
        int value;
    } ratings[] = {{"Aiming", product.aim}, {"Power", product.power}, {"Spin", product.spin}};
    float y = 42;
    for (const auto& [icon, value] : ratings) {
        ui::Build(card,
                  {Art("APK EXACT ORIGINAL CUE STAT", std::string("atlas/shared__shopCueStats") + icon, {8, y, 28, 23}),
                   Words("LIVE STAT VALUE", std::to_string(value), {44, y - 3, 33, 29}, 22, engine::Anchor::MiddleLeft,
                         Color::Hex(0xeeeeee))});
        y += 34;
    }
    if (isOwned || product.fromRank <= PoolAccountLevelProgression::ResolveAccountLevel()) return;
    ui::Build(card, {Art("ORIGINAL APK UNLOCK STAR BADGE", "individual/productLockedBadge", {43, 207, 142, 142}),
                     Words("PRODUCT LEVEL", std::to_string(product.fromRank), {66, 323, 96, 28}, 20,
                           engine::Anchor::MiddleCenter, engine::Black)});
}

// The whole print, before a larger and darker one that fills the card.
void ShopStrip::AddPrint(Ref<Object> card, const ShopProduct& product)
{
    constexpr float Length = 421;
    const float width = card->transform.SizeDelta().x;
    const auto crop =
        ui::Build(card, {"APK PRINT ARTWORK CROP", ui::Box{engine::Black}, ui::TopLeft{0, 44, width, 434}});
    crop->Add<ui::RectMask>();
    const auto behind = ui::Build(crop, {"APK PRINT BEHIND", ui::Box{}, ui::Centre{}});
    const auto print = ui::Build(crop, {"APK PRINT / DASHBOARD PRINT", ui::Box{}, ui::Centre{0, 0, width - 8, Length}});
    print->Get<ui::Image>()->keepAspect = true;
    shop::ShowProduct(behind->Get<ui::Image>(), product.id, [](ui::Image& image, Vec2 size) {
        image.Owner().transform.SetSize(size * 434.0f / std::max(std::min(size.x, size.y), 1.0f));
        image.color = engine::White.WithAlpha(0.3f);
    });
    shop::ShowProduct(print->Get<ui::Image>(), product.id, [](ui::Image&, Vec2) {});
}
