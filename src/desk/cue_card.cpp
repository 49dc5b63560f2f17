#include "desk/cue_card.h"

#include "engine/core/object.h"
#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/shapes.h"
#include "engine/input/input.h"
#include "engine/ui/build.h"
#include "engine/ui/painter.h"
#include "match/fan/cue_fan.h"
#include "shop/cue_inventory.h"
#include "shop/product_texts.h"
#include "shop/shop_catalog.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Rect;
using engine::Ref;
using engine::Vec2;

namespace {

constexpr int CardOrder = 32767; // with the shop
constexpr Vec2 Size{330, 268};
constexpr float Beside = 14, Edge = 8;
constexpr Color Ground = Color::Hex(0x12294e, 0.97f), Lit{1, 0.86f, 0.1f}, Unlit{0.14f, 0.46f, 0.66f, 0.88f},
                Divider{0.48f, 0.8f, 1, 0.34f};
constexpr int Steps = 8;
// The phone's shop names its cards so.
constexpr std::string_view ShopCard = "APK STYLE CARD / REAL ID / ";

} // namespace

void CuesHoverCardV593::Boot()
{
    const auto object = Object::Create("CUE HOVER CARD");
    object->KeepAcrossLoads();
    object->Add<CuesHoverCardV593>();
}

void CuesHoverCardV593::Awake()
{
    canvas = ui::CreateCanvas("CUE HOVER CARD CANVAS", ui::Canvas::Scaling::MatchHeight, {1920, 1080}, CardOrder, true);
    canvas->takesTouches = false;
    canvas->Owner().SetActive(false);
}

std::string CuesHoverCardV593::CueUnderMouse(Rect& place) const
{
    if (engine::Input::PointerIsHeld()) return {};
    // A fan lifts a cue out before the mouse lies on the thin stick itself.
    const auto fan = CueFan::Opened();
    const auto hits = fan ? std::vector{fan->Raised()} : ui::HitsAt(engine::Input::MousePosition());
    for (Ref<Object> object = hits.empty() ? Ref<Object>{} : hits.front(); object; object = object->Parent()) {
        const auto marked = object->Get<ShowsCue>();
        const bool isShopCard = object->Name().starts_with(ShopCard);
        if (!marked && !isShopCard) continue;
        place = ui::ScreenBox(*object);
        const std::string id = marked ? marked->cueId : object->Name().substr(ShopCard.size());
        const ShopProduct* product = VantrelGlobalShopCatalog::Find(id);
        return product && product->IsCue() ? id : std::string();
    }
    return {};
}

void CuesHoverCardV593::Fill(const std::string& cueId)
{
    const ShopProduct& cue = *VantrelGlobalShopCatalog::Find(cueId);
    card = ui::Build(Ref<Object>(&canvas->Owner()), {"CUE CARD", ui::Box{Ground}, ui::TopLeft{0, 0, Size.x, Size.y}});
    const auto ground = card->Get<ui::Image>();
    ground->sprite = engine::RoundedBox(14);
    ground->type = ui::Image::Type::Sliced;
    const auto left = [](const std::string& text, float size, bool bold = true) {
        return ui::Label{text, size, bold, engine::White, engine::Anchor::MiddleLeft};
    };
    ui::Build(card, {{"NAME", ui::Label{shop::NameOf(cue), 25, ui::Bold}, ui::Centre{0, 104, 306, 40}},
                     {"LINE", ui::Box{Divider}, ui::Centre{0, 78, 302, 2}}});
    const struct {
        const char* name;
        int value;
    } rows[] = {{"Aim", cue.aim}, {"Power", cue.power}, {"Spin", cue.spin}};
    float y = 48;
    for (const auto& [name, value] : rows) {
        ui::Build(card, {name, left(name, 21), ui::Centre{-98, y, 106, 32}});
        for (int i = 0; i < Steps; ++i)
            ui::Build(card, {"STEP", ui::Box{i < value ? Lit : Unlit}, ui::Centre{-22 + 17 * float(i), y, 13, 18}});
        ui::Build(card, {"VALUE", ui::Label{std::to_string(std::clamp(value, 0, Steps)), 20, ui::Bold},
                         ui::Centre{134, y, 30, 32}});
        y -= 38;
    }
    const int price = VantrelGlobalCueInventory::GetChargePriceV8(cueId);
    ui::Build(card, {{"LINE", ui::Box{Divider}, ui::Centre{0, -62, 302, 2}},
                     {"Recharge Price", left("Recharge Price", 20), ui::Centre{-62, -96, 178, 34}},
                     {"COIN", ui::Fitted("vantrelglobal/Texture2D/Coins Symbol"), ui::Centre{60, -96, 26, 26}},
                     {"PRICE", left(price < 1 ? "--" : engine::Shortened(price), 23), ui::Centre{116, -96, 74, 34}}});
}

void CuesHoverCardV593::LateUpdate()
{
    Rect place;
    const std::string cue = CueUnderMouse(place);
    if (cue != shown) {
        if (card) engine::Destroy(card);
        shown = cue;
        canvas->Owner().SetActive(!cue.empty()); // of those with one order the last to appear lies on top
        if (!cue.empty()) Fill(cue);
    }
    if (!card) return;
    // Right of the cue, or left where there is no room.
    const float unit = canvas->ScaleFactor(), width = float(engine::Screen::Width()) / unit;
    const float right = place.Right() / unit + Beside;
    const float x = right + Size.x + Edge <= width ? right : std::max(place.x / unit - Beside - Size.x, Edge);
    const float top = (float(engine::Screen::Height()) - place.Center().y) / unit - Size.y / 2;
    ui::Put(*card, ui::TopLeft{x, std::clamp(top, Edge, canvas->Size().y - Size.y - Edge), Size.x, Size.y});
}
