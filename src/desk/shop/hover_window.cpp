#include "desk/shop/hover_window.h"

#include "desk/shop/card.h"
#include "desk/shop/hover_settings.h"
#include "desk/shop/sections.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "kit/plate.h"
#include "languages/reading_order.h"
#include "shop/cue_inventory.h"
#include "shop/shop_catalog.h"

#include <algorithm>
#include <array>

using engine::Anchor;
using engine::Clamp01;
using engine::Color;
using engine::Vec2;
using enum HoverSetting;
using Cues = VantrelGlobalCueInventory;

namespace classic {

namespace {

constexpr float UsualWidth = 350, UsualHeight = 414, Beside = 312.5f, Top = 212; // level with the cards
constexpr float PointerSize = 27, Rested = 1000;
constexpr int Fields = 8;
constexpr Color Lit = Color::Hex(0xfdc734), Unlit = Color::Hex(0x0054a0), Pointer = Color::Hex(0x0087f4),
                Line{0.25f, 0.72f, 1, 0.55f}, Pale = Color::Hex(0xbfe0ff);

std::string DescriptionOf(const ShopProduct& cue)
{
    constexpr std::pair<const char*, const char*> Known[] = {
        {"cue_dragon", "A powerful dragon cue with strong all-round performance."},
        {"cue_eightBall", "A classic Eight Ball cue with balanced tournament-ready control."},
        {"cue_heart3", "A stylish cue built for smooth aiming, power and spin."},
        {"cue_ruby", "A polished Ruby cue with premium power, spin and accuracy."}};
    for (const auto& [id, text] : Known)
        if (engine::EqualIgnoringCase(cue.id, id)) return text;
    return NameOf(cue) + " cue — check its live specifications before you play.";
}

// Slides in from the card's side, lets its fields grow one after the other, and fades away.
class Motion final : public engine::Component {
public:
    Motion(float side, std::vector<Ref<Object>> fields, float age) : fields(std::move(fields)), side(side), age(age) {}
    void Awake() override
    {
        group = Owner().Add<ui::CanvasGroup>();
        group->blocksTouches = group->interactable = false;
        home = Owner().transform.AnchoredPosition();
        LateUpdate();
    }
    void Leave()
    {
        if (std::exchange(isLeaving, true)) return;
        age = 0;
        alphaBefore = group->alpha;
        sizeBefore = Owner().transform.LocalScale().x;
        home = Owner().transform.AnchoredPosition();
    }
    void LateUpdate() override
    {
        isLeaving ? GoOut() : ComeIn();
        age += engine::Time::UnscaledDelta();
    }

private:
    void ComeIn()
    {
        const float t = Clamp01(age / HoverSettings::Get(Seconds)), left = t - 1;
        const float way = 1 + 2.70158f * left * left * left + 1.70158f * left * left;
        const float slide = HoverSettings::Get(Slide);
        group->alpha = t * t * (3 - 2 * t) * HoverSettings::Times(Alpha);
        Place(0.78f + 0.22f * way, Vec2(-side * slide, -std::min(slide * 0.25f, 12.0f)) * (1 - way));
        for (size_t i = 0; i < fields.size(); ++i) {
            const float delay = 0.055f + 0.008f * float(i % Fields) + 0.012f * float(i / Fields);
            const float rest = 1 - Clamp01((age - delay) / 0.095f);
            fields[i]->transform.SetLocalScale({1 - rest * rest * rest, 1, 1});
        }
    }
    void GoOut()
    {
        const float t = Clamp01(age / std::clamp(HoverSettings::Get(Seconds) / 2, 0.06f, 0.35f));
        group->alpha = alphaBefore * (1 - t * t);
        Place(engine::Lerp(sizeBefore, 0.88f, t * t), Vec2(-side * 16, -4) * (t * t));
        if (t >= 1) engine::Destroy(Ref<Object>(&Owner()));
    }
    void Place(float size, Vec2 aside)
    {
        Owner().transform.SetLocalScale(size);
        Owner().transform.SetAnchoredPosition(home + aside);
    }

    Ref<ui::CanvasGroup> group;
    std::vector<Ref<Object>> fields;
    float side, age, alphaBefore = 1, sizeBefore = 1;
    Vec2 home{0, 0}; // where it comes to rest, later where it leaves from
    bool isLeaving = false;
};

std::vector<Ref<Object>> AddRatings(Ref<Object> facts, const ShopProduct& cue)
{
    const struct {
        const char *icon, *word;
        int value;
        float y;
    } rows[] = {{"Aiming", "Aiming", cue.aim, 62 + HoverSettings::Moved(AimingY)},
                {"Power", "Power", cue.power, -11 + HoverSettings::Moved(PowerY)},
                {"Spin", "Spin", cue.spin, -85 + HoverSettings::Moved(SpinY)}};
    const float x = HoverSettings::Get(StatsX), bar = HoverSettings::Get(BarScale),
                letters = 22 * HoverSettings::Get(TextScale);
    std::vector<Ref<Object>> fields;
    for (const auto& [icon, word, value, y] : rows) {
        ui::Build(facts, {{std::string("CUE HOVER ") + word + " ICON",
                           ui::Fitted(std::string("VRXMobileTourOriginalV3550/atlas/shared__shopCueStats") + icon),
                           ui::Centre{x - 128, y, 55, 44}},
                          {std::string("CUE HOVER ") + word + " LABEL",
                           Words(word, letters, engine::White, Anchor::MiddleLeft, 12), ui::Centre{x - 41, y, 90, 30}},
                          {"CUE HOVER DIVIDER V474", ui::Box{Line}, ui::Centre{0, y - 37, 300, 1.4f}}});
        for (int i = 0; i < Fields; ++i) {
            const auto field = ui::Build(facts, {"CUE HOVER BAR " + std::to_string(i), ui::Box{},
                                                 ui::Centre{x + 18 + 17.2f * bar * float(i), y, 14 * bar, 22 * bar}});
            kit::Dress(*field,
                       i < value ? kit::Look{2.5f, {{0, Color::Hex(0xffea9a)}, {0.5f, Lit}, {1, Color::Hex(0xf0a814)}}}
                                 : kit::Look{2.5f, {{0, Unlit}}});
            fields.push_back(field);
        }
    }
    return fields;
}

void AddRecharge(Ref<Object> facts, const std::string& cueId)
{
    const bool hasBattery = Cues::HasBatterySystemV8(cueId); // the starter cue plays for ever, for nothing
    const float x = HoverSettings::Get(BottomX), price = HoverSettings::Moved(RechargeY) - 151,
                left = HoverSettings::Moved(EnergyY) - 177;
    const std::string energy = hasBattery ? "Energy " + std::to_string(Cues::GetBatteryRemainingV8(cueId)) + "/" +
                                                std::to_string(Cues::GetBatteryTotalV8(cueId))
                                          : "";
    ui::Build(
        facts,
        {{"CUE HOVER BATTERY ICON V474", ui::Fitted("VRXMobileTourOriginalV3550/atlas/shared__shopCueStatsBattery"),
          ui::Centre{x - 128, price - 9, 52, 39}},
         {"CUE HOVER RECHARGE LABEL V474", Words("Recharge Price", 20, engine::White, Anchor::MiddleLeft, 12),
          ui::Centre{x - 10, price, 152, 28}},
         {"CUE HOVER ENERGY V474", ui::Label{energy, 15, ui::Bold, Pale, Anchor::MiddleLeft},
          ui::Centre{x - 10, left, 152, 22}},
         {"CUE HOVER COIN V474", ui::Fitted("vantrelglobal/Texture2D/Coins Symbol"), ui::Centre{x + 82, price, 26, 26}},
         {"CUE HOVER RECHARGE PRICE V474",
          Words(engine::Shortened(Cues::GetChargePriceV8(cueId)), 24, engine::White, Anchor::MiddleLeft),
          ui::Centre{x + 136, price, 70, 30}}});
}

} // namespace

Ref<Object> ShowWindow(Ref<Object> page, const Object& card, bool isAtRest)
{
    const ShopProduct* cue = VantrelGlobalShopCatalog::Find(card.Get<VantrelGlobalShopProductMarker>()->productId);
    if (!cue) return {};
    const Vec2 at = card.transform.AnchoredPosition();
    const float side = at.x < 0 ? 1 : -1, y = std::clamp(at.y, -Top, 5.0f),
                width = UsualWidth + HoverSettings::Moved(Width), height = UsualHeight + HoverSettings::Moved(Height),
                tip = PointerSize * HoverSettings::Times(HoverSetting::PointerSize);
    const auto window = ui::Build(
        page, {"CUE HOVER INFO PANEL V474", ui::Empty{},
               ui::Centre{at.x + side * Beside + HoverSettings::Get(X), y + HoverSettings::Get(Y), width, height}});
    const auto made =
        ui::Build(window, {Shadow({0, 0, width, height}, 10),
                           {"CUE HOVER POINTER V474", ui::Box{Pointer},
                            ui::Centre{-side * width / 2,
                                       std::clamp(at.y - y, -177.0f, 177.0f) + HoverSettings::Get(PointerY), tip, tip}},
                           {"GROUND", ui::Box{}, ui::Fill{}}});
    made[1]->transform.SetLocalRotation(engine::TurnZ(45));
    kit::Dress(*made[2], {11,
                          {{0, Color::Hex(0x0058b8)},
                           {0.06f, Color::Hex(0x005ec4)},
                           {0.3f, Color::Hex(0x0076de)},
                           {0.5f, Color::Hex(0x0089f6)},
                           {0.82f, Color::Hex(0x006cd2)},
                           {1, Color::Hex(0x005bbe)}},
                          Color::Hex(0x58a8f0),
                          1.2f});
    ui::Build(window,
              {"CUE HOVER DESCRIPTION V474",
               Words(DescriptionOf(*cue), 21 * HoverSettings::Times(DescriptionFont), engine::White,
                     Anchor::MiddleCenter, 14),
               ui::Centre{HoverSettings::Get(DescriptionX), 150 + HoverSettings::Moved(DescriptionY),
                          300 + HoverSettings::Moved(DescriptionWidth), 92 + HoverSettings::Moved(DescriptionHeight)}});
    const auto facts = ui::Build(window, {"FACTS", ui::Empty{}, ui::Fill{}});
    facts->Add<ReadingOrder>();
    auto fields = AddRatings(facts, *cue);
    AddRecharge(facts, cue->id);
    window->Add<Motion>(side, std::move(fields), isAtRest ? Rested : 0);
    return window;
}

void HideWindow(Object& window) { window.Get<Motion>()->Leave(); }

} // namespace classic
