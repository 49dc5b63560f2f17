#include "desk/cue_card.h"

#include "desk/shop/sections.h"
#include "engine/core/object.h"
#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/build.h"
#include "engine/ui/painter.h"
#include "kit/layers.h"
#include "kit/plate.h"
#include "languages/reading_order.h"
#include "match/fan/cue_fan.h"
#include "match/presentation/match_page.h"
#include "shop/cue_inventory.h"
#include "shop/shop_catalog.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Rect;
using engine::Ref;
using engine::Vec2;
using ui::TopLeft;

namespace {

constexpr Vec2 Size{330, 268};
constexpr float Foot = 196; // below it the battery, where the cue has one
constexpr float Beside = 14, Edge = 8;
constexpr engine::Rect ByTheFan{772, 142, Size.x, Size.y}; // of the match's page: beyond the butts of all cues
constexpr Color Lit = Color::Hex(0xffdb1a), Unlit = Color::Hex(0x2a5e94, 0.75f), Gold = Color::Hex(0xffe07a),
                Pale = Color::Hex(0xdce8ff), Divider{0.62f, 0.8f, 1, 0.4f};
const kit::Look Look{18,
                     {{0, Color::Hex(0x2a4e8e)}, {0.5f, Color::Hex(0x16305e)}, {1, Color::Hex(0x0c1c3c)}},
                     Color::Hex(0xe2bd68),
                     2.2f};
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
    canvas = ui::CreateCanvas("CUE HOVER CARD CANVAS", ui::Canvas::Scaling::MatchHeight, {1920, 1080},
                              kit::layer::CueCard, true);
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
    using Cues = VantrelGlobalCueInventory;
    const ShopProduct& cue = *VantrelGlobalShopCatalog::Find(cueId);
    const bool hasBattery = Cues::HasBatterySystemV8(cueId);
    card = ui::Build(Ref<Object>(&canvas->Owner()),
                     {"CUE CARD", ui::Box{}, TopLeft{0, 0, Size.x, hasBattery ? Size.y : Foot}});
    kit::Dress(*card, Look);
    card->Add<ReadingOrder>();
    const auto left = [](const std::string& text, float size, const Color& color = engine::White) {
        return ui::Label{text, size, ui::Bold, color, engine::Anchor::MiddleLeft}.ShrinksTo(12);
    };
    ui::Build(card, {{"NAME", left(classic::NameOf(cue), 29, Gold), TopLeft{24, 13, 282, 40}},
                     {"LINE", ui::Box{Divider}, TopLeft{22, 60, 286, 1.6f}}});
    const struct {
        const char* name;
        int value;
    } rows[] = {{"Aim", cue.aim}, {"Power", cue.power}, {"Spin", cue.spin}};
    float y = 88;
    for (const auto& [name, value] : rows) {
        ui::Build(card, {name, left(name, 23, Pale), TopLeft{24, y - 16, 84, 32}});
        for (int i = 0; i < Steps; ++i)
            ui::Build(card, {"STEP", ui::Box{i < value ? Lit : Unlit}, TopLeft{112 + 20 * float(i), y - 10, 16, 20}});
        ui::Build(card, {"VALUE", ui::Label{std::to_string(std::clamp(value, 0, Steps)), 23, ui::Bold},
                         TopLeft{276, y - 16, 34, 32}});
        y += 38;
    }
    if (!hasBattery) return;
    ui::Build(card, {{"LINE", ui::Box{Divider}, TopLeft{22, Foot, 286, 1.6f}},
                     {"BATTERY", ui::Fitted("VantrelGlobalV392/assets/images/Battery 100"), TopLeft{25, 212, 18, 40}},
                     {"ENERGY", left(std::to_string(Cues::GetBatteryTotalV8(cueId)), 24), TopLeft{52, 216, 56, 32}},
                     {"Recharge", left("Recharge", 21, Pale), TopLeft{114, 216, 102, 32}},
                     {"COIN", ui::Fitted("vantrelglobal/Texture2D/Coins Symbol"), TopLeft{222, 217, 30, 30}},
                     {"PRICE", left(engine::Shortened(Cues::GetChargePriceV8(cueId)), 24), TopLeft{258, 216, 60, 32}}});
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
    const float unit = canvas->ScaleFactor(), width = float(engine::Screen::Width()) / unit,
                height = card->transform.LocalRect().h;
    if (CueFan::IsAnyOpen()) { // beside its cue it would lie on the others
        const Rect at = MatchPage().OnPage(ByTheFan);
        return ui::Put(*card, TopLeft{at.x / unit, at.y / unit, Size.x, height});
    }
    // Right of the cue, or left where there is no room.
    const float right = place.Right() / unit + Beside;
    const float x = right + Size.x + Edge <= width ? right : std::max(place.x / unit - Beside - Size.x, Edge);
    const float top = (float(engine::Screen::Height()) - place.Center().y) / unit - height / 2;
    ui::Put(*card, ui::TopLeft{x, std::clamp(top, Edge, canvas->Size().y - height - Edge), Size.x, height});
}
