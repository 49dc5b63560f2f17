#include "home/reward_buttons.h"

#include "engine/core/time.h"
#include "engine/graphics/screen.h"
#include "home/home_menu.h"
#include "home/pass_button.h"
#include "kit/button.h"
#include "rewards/golden_wheel/wheel_page.h"
#include "rewards/slots/glow.h"
#include "rewards/slots/selector.h"
#include "rewards/slots/slot_page.h"

#include <algorithm>

using engine::Object;
using engine::Ref;
using engine::Vec2;

namespace {

constexpr float IconSize = 108, TurnEachSecond = 14, AboveGear = 66, BesideTop = 12, FullScreenSize = 44,
                FullScreenTouch = 60;
constexpr engine::Color LabelRim = engine::Color::Hex(0x06163c);

} // namespace

void SGWMobileHomeButtons::Awake()
{
    AddIcon("SGW MOBILE SLOTS BUTTON", "SLOTS", "SlotsGoldenWheel/mobile/SlotsCircle", {-560, 216},
            [this] { selector = SGWSlotSelectorV1::Open(); });
    wheel = AddIcon("SGW MOBILE GOLDEN WHEEL BUTTON", "GOLDEN WHEEL", "SlotsGoldenWheel/goldenWheel/GW_spin",
                    {-560, 26}, SGWGoldenWheelPage::Open);
    pass = ui::Build(&Owner(), {"ROYAL PASS TOP BUTTON", ui::Empty{}, ui::Centre{0, 0, 272, 80}});
    pass->Add<PassButton>();
    fullScreen = ui::Build(&Owner(), {"SGW MOBILE FULL SCREEN BUTTON",
                                      ui::Press{"", "", engine::Screen::ToggleFull},
                                      ui::Centre{612, -252, FullScreenTouch, FullScreenTouch},
                                      {{"Icon", ui::Picture{"SlotsGoldenWheel/mobile/FullScreenCircle"},
                                        ui::Centre{0, 0, FullScreenSize, FullScreenSize}}}});
    fullScreen->Get<ui::Image>()->color = engine::Clear;
    fullScreen->Get<ui::Button>()->graphic = fullScreen->Child(0)->Get<ui::Image>();
    kit::AddClickSound(*fullScreen);
}

Ref<Object> SGWMobileHomeButtons::AddIcon(const char* name, const char* title, const char* picture, Vec2 at,
                                          std::function<void()> open)
{
    const auto button =
        ui::Build(&Owner(), {name, ui::Press{"", "", std::move(open)}, ui::Centre{at.x, at.y - 16, 138, 166}});
    button->Get<ui::Image>()->color = engine::Clear;
    const auto made = ui::Build(button, {{"Shadow", ui::Box{{0, 0, 0.12f, 0.45f}}, ui::Centre{0, 11, 127.44f, 127.44f}},
                                         {"Icon", ui::Fitted(picture), ui::Centre{0, 16, IconSize, IconSize}},
                                         {"Label", ui::Label{title, 21, ui::Bold}, ui::Centre{0, -54, 198, 30}}});
    made[0]->Get<ui::Image>()->sprite = SoftGlow();
    const auto rim = made[2]->Add<ui::Shadow>();
    rim->outline = true;
    rim->color = LabelRim;
    rim->offset = {1.6f, -1.6f};
    button->Get<ui::Button>()->graphic = made[1]->Get<ui::Image>();
    kit::AddClickSound(*button);
    return made[1];
}

void SGWMobileHomeButtons::Update()
{
    if (selector || SGWSlotPage::IsAnyOpen() || SGWGoldenWheelPage::IsOpen()) return; // it stands still behind them
    wheel->transform.SetLocalRotation(engine::TurnZ(turned -= TurnEachSecond * engine::Time::UnscaledDelta()));
}

void SGWMobileHomeButtons::LateUpdate()
{
    const engine::Transform& top = menu.TopButton().transform;
    const Vec2 room = Vec2(top.LocalRect().w, top.LocalRect().h) * top.LocalScale().y;
    const float size = std::clamp(room.y / 80, 0.45f, 0.8f);
    pass->transform.SetLocalScale(size);
    pass->transform.SetAnchoredPosition(top.AnchoredPosition() - Vec2(room.x / 2 + BesideTop + 136 * size, 0));
    fullScreen->transform.SetAnchoredPosition(menu.SettingsButton().transform.AnchoredPosition() + Vec2(0, AboveGear));
}
