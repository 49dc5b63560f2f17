#include "desk/shop/battery.h"

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/ui/events.h"
#include "kit/button.h"
#include "match/cues/cue_recharge.h"
#include "shop/cue_inventory.h"

#include <cmath>

using Cues = VantrelGlobalCueInventory;

namespace classic {

namespace {

constexpr float LookEvery = 0.25f, PulseSeconds = 0.32f, Pulse = 0.22f, Hovered = 1.1f;

class Gauge final : public engine::Component {
public:
    Gauge(std::string cueId, const Ref<ui::Image>& fill, const Ref<ui::Text>& count)
        : cueId(std::move(cueId)), fill(fill), count(count)
    {
    }
    void Awake() override { Look(); }
    void Update() override
    {
        const float now = engine::Time::Unscaled(), beat = (now - pressedAt) / PulseSeconds;
        const bool isHovered =
            ui::RectContains(Owner(), engine::Input::MousePosition()) && !engine::Input::PointerIsHeld();
        Owner().transform.SetLocalScale(beat < 1 ? 1 + Pulse * std::sin(engine::Pi * beat) : isHovered ? Hovered : 1);
        if (now >= nextLook) Look();
    }
    void Press()
    {
        pressedAt = engine::Time::Unscaled();
        VantrelCueRechargeOverlayV8::Open(cueId);
    }

private:
    void Look()
    {
        nextLook = engine::Time::Unscaled() + LookEvery;
        const int total = Cues::GetBatteryTotalV8(cueId), left = Cues::GetBatteryRemainingV8(cueId);
        fill->fillAmount = total < 1 ? 1 : float(left) / float(total);
        count->SetValue(total < 1 ? "" : std::to_string(left) + "/" + std::to_string(total));
    }

    std::string cueId;
    Ref<ui::Image> fill;
    Ref<ui::Text> count;
    float nextLook = 0, pressedAt = -100;
};

} // namespace

void AddBattery(Ref<Object> card, const std::string& cueId, const ui::Centre& place)
{
    const bool hasBattery = Cues::HasBatterySystemV8(cueId); // the starter cue plays for ever
    const auto root = ui::Build(card, {"DONOR BATTERY ROOT V483", ui::Box{engine::Clear, hasBattery}, place});
    const auto made =
        ui::Build(root, {{"EMPTY", ui::Picture{Art + "Empty Battery"}, ui::Fill{}},
                         {"FILL", ui::Picture{"VantrelGlobalV392/assets/images/Battery 100"}, ui::Fill{}},
                         {"DONOR BATTERY STATUS V483", ui::Label{"", 12, ui::Bold, engine::Color::Hex(0xdde9ff)},
                          ui::Centre{0, -place.h / 2 - 9, 64, 18}}});
    const auto fill = made[1]->Get<ui::Image>();
    fill->type = ui::Image::Type::Filled;
    fill->fill = ui::Image::Fill::Vertical;
    const auto gauge = root->Add<Gauge>(cueId, fill, made[2]->Get<ui::Text>());
    if (!hasBattery) return;
    root->Add<ui::Button>()->OnClick([gauge] { gauge->Press(); });
    kit::AddClickSound(*root);
}

} // namespace classic
