#include "home/reward_buttons.h"

#include "engine/core/time.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/shapes.h"
#include "home/home_layout.h"
#include "rewards/golden_wheel/wheel_page.h"
#include "rewards/royal_pass/overlay.h"
#include "rewards/slots/glow.h"
#include "rewards/slots/selector.h"
#include "rewards/slots/slot_spins.h"

#include <algorithm>
#include <utility>

using engine::Object;
using engine::Ref;
using engine::Vec2;

namespace {

constexpr float IconSize = 108, TurnEachSecond = 14, AboveGear = 66, BesideTop = 12, LookEvery = 60,
                FullScreenSize = 44;
constexpr engine::Color LabelRim = engine::Color::Hex(0x06163c);

} // namespace

void SGWMobileHomeButtons::Awake()
{
    SlotSpins::ClaimForgotten();
    AddIcon("SGW MOBILE SLOTS BUTTON", "SLOTS", "SlotsGoldenWheel/mobile/SlotsCircle", {-560, 216},
            [] { SGWSlotSelectorV1::Open(); });
    wheel = AddIcon("SGW MOBILE GOLDEN WHEEL BUTTON", "GOLDEN WHEEL", "SlotsGoldenWheel/goldenWheel/GW_spin",
                    {-560, 26}, SGWGoldenWheelPage::Open);
    AddPassButton();
    fullScreen =
        ui::Build(&Owner(), {"SGW MOBILE FULL SCREEN BUTTON",
                             ui::Press{"SlotsGoldenWheel/mobile/FullScreenCircle", "", engine::Screen::ToggleFull},
                             ui::Centre{612, -252, FullScreenSize, FullScreenSize}});
    fullScreen->Get<ui::Image>()->type = ui::Image::Type::Simple;
    home::AddClickSound(*fullScreen);
}

Ref<Object> SGWMobileHomeButtons::AddIcon(const char* name, const char* title, const char* picture, Vec2 at,
                                          std::function<void()> open)
{
    const auto button =
        ui::Build(&Owner(), {name, ui::Press{"", "", std::move(open)}, ui::Centre{at.x, at.y - 16, 138, 166}});
    button->Get<ui::Image>()->color = engine::Clear;
    const auto made =
        ui::Build(button, {{"Shadow", ui::Box{{0, 0, 0.12f, 0.45f}}, ui::Centre{0, 11, 127.44f, 127.44f}},
                           {"Icon", ui::Picture{picture, {}, true}, ui::Centre{0, 16, IconSize, IconSize}},
                           {"Label", ui::Label{title, 21, ui::Bold}, ui::Centre{0, -54, 198, 30}}});
    made[0]->Get<ui::Image>()->sprite = SoftGlow();
    const auto rim = made[2]->Add<ui::Shadow>();
    rim->outline = true;
    rim->color = LabelRim;
    rim->offset = {1.6f, -1.6f};
    button->Get<ui::Button>()->graphic = made[1]->Get<ui::Image>();
    home::AddClickSound(*button);
    return made[1];
}

// A gold plate with a navy inside, as high as the button that it stands beside.
void SGWMobileHomeButtons::AddPassButton()
{
    constexpr engine::Color Gold{1, 0.76f, 0.22f}, Navy{0.055f, 0.12f, 0.26f}, Words{1, 0.88f, 0.48f},
        Red{0.92f, 0.16f, 0.2f};
    pass = ui::Build(&Owner(),
                     {"ROYAL PASS TOP BUTTON",
                      ui::Press{"", "", [this] { passPage = RoyalPassOverlay::Open(); }},
                      ui::Centre{0, 0, 272, 80},
                      {{"ROYAL NAVY INSET", ui::Box{Navy}, ui::Fill{3, 3, 3, 3}},
                       {"ROYAL CROWN EMBLEM", ui::Picture{"RariviZavevivarav/royal8-emblem-hd", {}, true},
                        ui::Centre{-95, 0, 70, 70}},
                       {"LABEL", ui::Label{"Royale Pass", 33, ui::Bold, Words, engine::Anchor::MiddleCenter, {}, 20},
                        ui::Fill{81, 0, 12, 0}},
                       {"BADGE",
                        ui::Box{Red},
                        ui::Centre{133, 41, 26, 26},
                        {{"BADGE TEXT", ui::Label{"!", 18, ui::Bold}, ui::Fill{}}}}}});
    const auto makeRound = [](Object& plate, int corner) {
        plate.Get<ui::Image>()->sprite = engine::RoundedBox(corner);
        plate.Get<ui::Image>()->type = ui::Image::Type::Sliced;
    };
    makeRound(*pass, 16);
    makeRound(*pass->Child(0), 13);
    makeRound(*pass->Child(3), 13);
    pass->Get<ui::Image>()->color = Gold;
    pass->Child(3)->SetActive(false);
    home::AddClickSound(*pass);
}

// The badge tells of a reward that waits.
void SGWMobileHomeButtons::LookForReward()
{
    nextLook = engine::Time::Unscaled() + LookEvery;
    RoyalPassOverlay::AskForReward([badge = pass->Child(3)](bool waits) {
        if (badge) badge->SetActive(waits);
    });
}

void SGWMobileHomeButtons::Update()
{
    const bool hasClosed = std::exchange(passIsOpen, bool(passPage)) && !passPage;
    if (hasClosed || engine::Time::Unscaled() >= nextLook) LookForReward();
    wheel->transform.SetLocalRotation(engine::TurnZ(-TurnEachSecond * engine::Time::Unscaled()));
}

void SGWMobileHomeButtons::LateUpdate()
{
    if (const auto top = Owner().Find("APK HOME TOP")) {
        const float scale = top->transform.LocalScale().y, height = top->transform.LocalRect().h * scale;
        const float width = top->transform.LocalRect().w * scale, size = std::clamp(height / 80, 0.45f, 0.8f);
        pass->transform.SetLocalScale(size);
        pass->transform.SetAnchoredPosition(top->transform.AnchoredPosition() -
                                            Vec2(width / 2 + BesideTop + 136 * size, 0));
    }
    if (const auto gear = Owner().Find("APK HOME SETTINGS"))
        fullScreen->transform.SetAnchoredPosition(gear->transform.AnchoredPosition() + Vec2(0, AboveGear));
}
