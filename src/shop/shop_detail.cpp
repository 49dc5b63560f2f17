// One product, large, with its neighbours at the arrows.
#include "engine/graphics/shapes.h"
#include "engine/ui/appear.h"
#include "kit/button.h"
#include "languages/reading_order.h"
#include "shop/cue_database.h"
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
using shop::Art;
using shop::Words;
using Shop = VRXMobileTourShopV3550;

namespace {

constexpr float CueLength = 810;

void AddCue(Ref<Object> page, const ShopProduct& product)
{
    const auto cue = ui::Build(page, {"TRUE HORIZONTAL CUE PREVIEW", ui::Box{}, ui::TopLeft{0, 0, 24, CueLength}});
    cue->transform.SetPivot({0.5f, 0.5f});
    cue->transform.SetAnchoredPosition({637, -230});
    cue->transform.SetLocalRotation(engine::TurnZ(-90));
    shop::ShowProduct(cue->Get<ui::Image>(), product.id, [](ui::Image& image, Vec2 size) {
        const float thick = size.x * CueLength / std::max(size.y, 1.0f);
        image.Owner().transform.SetSize({std::clamp(thick, 24.0f, 160.0f), CueLength});
    });
    const struct {
        const char *icon, *label;
        int value;
        float x;
    } ratings[] = {{"Aiming", "AIM ASSIST", product.aim, 66},
                   {"Power", "FORCE", product.power, 425},
                   {"Spin", "SPIN", product.spin, 730},
                   {"Battery", "RECHARGE", 0, 995}};
    const auto line = ui::Build(page, {"RATINGS", ui::Empty{}, ui::Fill{}});
    line->Add<ReadingOrder>();
    for (const auto& [icon, label, value, x] : ratings) {
        const auto made = ui::Build(
            line, {Art(std::string("APK ") + label, std::string("atlas/shared__shopCueStats") + icon, {x, 428, 37, 28}),
                   Words(label, label, {x + 46, 422, 180, 40}, 21, engine::Anchor::MiddleLeft),
                   Words(std::string("LIVE ") + label, std::to_string(value) + "/8", {x + 230, 422, 48, 40}, 21,
                         engine::Anchor::MiddleLeft)});
        // As wide as the word itself: so its number stands beside it whichever way it is written.
        const float width = std::min(made[1]->Get<ui::Text>()->PreferredWidth() + 4, 180.0f);
        ui::Put(*made[1], ui::TopLeft{x + 46, 422, width, 40});
        ui::Put(*made[2], ui::TopLeft{x + 52 + width, 422, 48, 40});
    }
}

void AddPrint(Ref<Object> page, const ShopProduct& product)
{
    const auto print = ui::Build(page, {"TRUE TABLE PRINT PREVIEW", ui::Box{}, ui::TopLeft{257, 78, 760, 400}});
    print->Get<ui::Image>()->keepAspect = true;
    shop::ShowProduct(print->Get<ui::Image>(), product.id, [](ui::Image&, Vec2) {});
}

} // namespace

void Shop::OpenDetail(const std::string& productId)
{
    const ShopProduct* product = VantrelGlobalShopCatalog::Find(productId);
    const bool comesFromStrip = !detail;
    CloseDetail();
    if (!product) return;
    const std::string id = shownProduct = product->id;
    const shop::Standing standing = shop::StandingOf(*product);
    strip->Owner().SetActive(false);

    // The ground is as wide as the screen; what stands on it keeps to the page in its middle.
    detail = ui::Build(&Owner(), {"APK ORIGINAL FULL SIZE PRODUCT DETAIL", ui::Box{engine::White, true},
                                  ui::Exactly{{0, 0.5f}, {1, 0.5f}, {0.5f, 0}, {0, -360}, {0, 627}}});
    static const auto grey = engine::RoundedGradient(32, 128, 0, Color::Hex(0x848585), Color::Hex(0x414244));
    detail->Get<ui::Image>()->sprite = product->IsCue() ? shop::CueGround(standing.isOwned) : grey;
    const auto page = ui::Build(detail, {"DETAIL PAGE", ui::Empty{}, ui::Centre{0, 0, 1274, 627}});
    ui::Build(page, Words("TITLE", shop::NameOf(*product), {135, 12, 1004, 46}, 32));
    if (comesFromStrip) ui::Appear(*detail, *page);

    const auto press = [&](const char* name, const char* picture, const ui::TopLeft& place,
                           std::function<void()> click) {
        const auto button = ui::Build(page, {name, ui::Press{"", "", std::move(click)}, place});
        ui::Build(button, Art("ARROW", picture, {place.w / 2 - 14, place.h / 2 - 26, 28, 52}));
        kit::AddClickSound(*button);
    };
    if (std::count(strip->ForSale().begin(), strip->ForSale().end(), id)) {
        press("PREVIOUS PRODUCT DETAIL", "atlas/shared__arrowPrev", {2, 230, 90, 110}, [this] { MoveDetail(-1); });
        press("NEXT PRODUCT DETAIL", "atlas/shared__arrowNext", {1182, 230, 90, 110}, [this] { MoveDetail(1); });
    }
    const auto close = shop::AddPlate(page, "CLOSE ORIGINAL DETAIL", "individual/buttonBuyDisabled", {1196, 10, 62, 62},
                                      [this] { CloseDetail(); });
    ui::Build(close, Words("X", "X", {0, 0, 62, 62}, 28));

    product->IsCue() ? AddCue(page, *product) : AddPrint(page, *product);
    if (!standing.isOwned)
        return shop::AddBuy(page, {437, 528, 400, 70}, product->IsCue() ? "PURCHASE" : "BUY", *product,
                            [this, id] { ShowTransactionPrompt(id, false); });
    const bool isSold = id != VantrelGlobalCueDatabase::StarterCue; // everyone keeps the starter cue
    shop::AddSelect(page, {isSold ? 412.0f : 527.0f, 528, 220, 70}, *product, standing.isChosen ? "SELECTED" : "SELECT",
                    [this, id] { Select(id); });
    if (isSold) shop::AddSell(page, {648, 528, 214, 70}, *product, [this, id] { ShowTransactionPrompt(id, true); });
    if (standing.isOnlyHere)
        ui::Build(page,
                  Words("OLD PRINT ACCOUNT SYNC LABEL", "LOCAL OWNERSHIP - SELL NEEDS SYNC", {435, 486, 404, 35}, 17));
}

void Shop::CloseDetail()
{
    if (detail) engine::Destroy(detail);
    shownProduct.clear();
    strip->Owner().SetActive(true);
}

void Shop::MoveDetail(int step)
{
    const auto& all = strip->ForSale();
    const auto shown = std::find(all.begin(), all.end(), shownProduct);
    if (shown == all.end()) return;
    const size_t count = all.size(), at = size_t(shown - all.begin());
    OpenDetail(std::string(all[(at + count + size_t(step)) % count]));
}
