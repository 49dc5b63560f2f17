// One product, large, with its neighbours at the arrows.
#include "engine/storage/assets.h"
#include "kit/button.h"
#include "kit/line.h"
#include "kit/surface.h"
#include "kit/window.h"
#include "languages/language_selector.h"
#include "languages/reading_order.h"
#include "shop/cue_database.h"
#include "shop/cue_inventory.h"
#include "shop/product_texts.h"
#include "shop/shop_catalog.h"
#include "shop/shop_parts.h"
#include "shop/shop_strip.h"
#include "shop/shop_window.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Ref;
using engine::Vec2;
using kit::Part;
using shop::Art;
using shop::At;
using shop::Pixel;
using Shop = VRXMobileTourShopV3550;

namespace {

constexpr float CueLength = 810, WindowWidth = 1840, WindowHeight = 900, Header = 96;

// How much of its battery a cue has left, in eighths; one without a battery never needs any.
int ChargeOf(const std::string& cueId)
{
    using Cues = VantrelGlobalCueInventory;
    if (!Cues::HasBatterySystemV8(cueId)) return 8;
    const int total = std::max(Cues::GetBatteryTotalV8(cueId), 1), left = Cues::GetBatteryRemainingV8(cueId);
    return std::clamp((left * 8 + total - 1) / total, 0, 8); // 0 only when it is empty
}

void AddCue(Ref<Object> panel, const ShopProduct& product)
{
    const auto cue = ui::Build(panel, {"TRUE HORIZONTAL CUE PREVIEW", ui::Box{}, ui::TopLeft{0, 0, 24, CueLength}});
    cue->transform.SetPivot({0.5f, 0.5f});
    cue->transform.SetAnchoredPosition(Vec2(920, -312) * Pixel);
    cue->transform.SetLocalRotation(engine::TurnZ(-90));
    const auto shade = cue->Add<ui::Shadow>();
    shade->color = engine::Black.WithAlpha(0.45f);
    shade->offset = {5, 2};
    shop::ShowProduct(cue->Get<ui::Image>(), product.id, [](ui::Image& image, Vec2 size) {
        const float thick = size.x * CueLength / std::max(size.y, 1.0f);
        image.Owner().transform.SetSize({std::clamp(thick, 24.0f, 160.0f), CueLength});
    });
    const struct {
        const char *icon, *label;
        int value;
    } ratings[] = {{"Aiming", "AIM ASSIST", product.aim},
                   {"Power", "FORCE", product.power},
                   {"Spin", "SPIN", product.spin},
                   {"Battery", "RECHARGE", ChargeOf(product.id)}};
    const kit::Look board{.radius = 20,
                          .colors = {{0, Color::Hex(0x1d4488)}, {1, Color::Hex(0x0b1633)}},
                          .rim = kit::Brass,
                          .rimWidth = 2.5f,
                          .line = 1};
    const auto line = ui::Build(panel, {"RATINGS", ui::Empty{}, ui::Fill{}});
    line->Add<ReadingOrder>();
    float x = 64;
    for (const auto& [icon, label, value] : ratings) {
        const auto plate = ui::Build(line, {std::string("RATING ") + label, ui::Empty{}, At(x, 518, 416, 96)});
        kit::Wear(*plate, board)->isTarget = false;
        kit::AddLine(
            plate, "LINE", ui::Fill{10, 0, 10, 0},
            {{std::string("APK ") + label, 44, "",
              std::string("VRXMobileTourOriginalV3550/atlas/shared__shopCueStats") + icon},
             {label, 34, label, "", Color::Hex(0xb4d1fb), 0, icon == std::string_view("Battery") ? "Cue charge" : ""},
             {std::string("LIVE ") + label, 42, std::to_string(value) + "/8", "", engine::White, 12}},
            6);
        x += 432;
    }
}

void AddPrint(Ref<Object> panel, const ShopProduct& product)
{
    const auto print = ui::Build(panel, {"TRUE TABLE PRINT PREVIEW", ui::Box{}, At(140, 170, 1560, 284)});
    print->Get<ui::Image>()->keepAspect = true;
    shop::ShowProduct(print->Get<ui::Image>(), product.id, [](ui::Image&, Vec2) {});
}

} // namespace

// The window stays while one looks from product to product.
void Shop::OpenDetail(const std::string& productId)
{
    const ShopProduct* product = VantrelGlobalShopCatalog::Find(productId);
    if (!product) return CloseDetail();
    const std::string id = shownProduct = product->id;
    const shop::Standing standing = shop::StandingOf(*product);
    if (!detail) BuildDetail();
    const auto window = detail->Find("DETAIL PAGE");
    window->Find("TITLE")->Get<ui::Text>()->SetValue(shop::NameOf(*product));
    if (const auto before = window->Find("PRODUCT")) engine::Destroy(before);
    const auto panel = ui::Build(window, {"PRODUCT", ui::Empty{}, ui::Fill{}});

    constexpr auto Case = At(100, 154, 1640, 316);
    shop::AddCase(panel, Case, {"Case Wide", 24, shop::LightOf(id), 0.36f});
    kit::AddRim(panel, Case, 24, 4);

    const auto arrow = [&](const char* name, float x, int step) {
        const auto button = ui::Build(
            panel,
            {name, ui::Press{"VantrelGlobalV392/Texture2D/VRXBlue Arrow", "", [this, step] { MoveDetail(step); }},
             At(x - 58, 366, 116, 116)});
        button->transform.SetPivot({0.5f, 0.5f});
        button->transform.SetAnchoredPosition(Vec2(x, -424) * Pixel);
        button->transform.SetLocalScale({x > WindowWidth / 2 ? 1.0f : -1.0f, 1, 1});
        kit::AddClickSound(*button);
    };
    if (std::count(strip->ForSale().begin(), strip->ForSale().end(), id)) {
        const bool fromRight = VantrelGlobalLanguageSelectorV172::CurrentLanguageIsRtl();
        // On the window's edges, or as far inside as the screen asks for.
        const float margin = (detail->transform.LocalRect().w / Pixel - WindowWidth) / 2,
                    inside = std::max(62 - margin, 0.0f), other = WindowWidth - inside;
        arrow("PREVIOUS PRODUCT DETAIL", fromRight ? other : inside, -1);
        arrow("NEXT PRODUCT DETAIL", fromRight ? inside : other, 1);
    }

    product->IsCue() ? AddCue(panel, *product) : AddPrint(panel, *product);
    if (!standing.isOwned)
        return shop::AddBuy(panel, At(660, 718, 520, 112), 46, product->IsCue() ? "PURCHASE" : "BUY", *product,
                            [this, id] { ShowTransactionPrompt(id, false); });
    const bool isSold = id != VantrelGlobalCueDatabase::StarterCue; // everyone keeps the starter cue
    shop::AddSelect(panel, At(isSold ? 508 : 720, 718, 400, 112), 46, *product,
                    standing.isChosen ? "SELECTED" : "SELECT", [this, id] { Select(id); });
    if (isSold)
        shop::AddSell(panel, At(932, 718, 400, 112), 46, *product, [this, id] { ShowTransactionPrompt(id, true); });
    if (standing.isOnlyHere)
        ui::Build(panel, shop::Words("OLD PRINT ACCOUNT SYNC LABEL", "LOCAL OWNERSHIP - SELL NEEDS SYNC",
                                     At(220, 643, 1400, 50), 30));
}

void Shop::BuildDetail()
{
    strip->Owner().SetActive(false);
    tabBar->SetActive(false);
    // Below the header, whose keys stay awake.
    detail = ui::Build(left->Parent(), {"APK ORIGINAL FULL SIZE PRODUCT DETAIL", ui::Empty{}, ui::Fill{}});
    detail->SetSiblingIndex(0);
    const auto window = kit::BuildWindow(detail, {.name = "DETAIL PAGE",
                                                  .title = "ORIGINAL DETAIL",
                                                  .place = {0, -68 * Pixel, WindowWidth * Pixel, WindowHeight * Pixel},
                                                  .close = [this] { CloseDetail(); },
                                                  .darkness = 0,
                                                  .header = Header * Pixel,
                                                  .letters = 54 * Pixel});
    window->Find("LIGHT")->SetActive(false); // the wood covers it
    const auto wood = engine::Assets::Texture("VRXMobileTourOriginalV3550/individual/Walnut");
    kit::AddSurface(window, "WALNUT", At(4, Header, WindowWidth - 8, WindowHeight - Header - 8),
                    {.picture = wood, .radius = 22, .isSquareAbove = true});
}

void Shop::CloseDetail()
{
    if (detail) engine::Destroy(detail);
    shownProduct.clear();
    strip->Owner().SetActive(true);
    tabBar->SetActive(true);
}

void Shop::MoveDetail(int step)
{
    const auto& all = strip->ForSale();
    const auto shown = std::find(all.begin(), all.end(), shownProduct);
    if (shown == all.end()) return;
    const size_t count = all.size(), at = size_t(shown - all.begin());
    OpenDetail(std::string(all[(at + count + size_t(step)) % count]));
}
