#include "rewards/spin_wheel.h"

#include "engine/core/time.h"
#include "engine/graphics/shapes.h"
#include "engine/storage/assets.h"
#include "engine/ui/appear.h"
#include "kit/button.h"
#include "kit/home_audio.h"

#include <cmath>

using engine::Color;
using engine::Object;
using engine::Ref;
using View = VRXDailySpinViewV1;

namespace {

constexpr float LightSeconds = 1.2f, BlinkSeconds = 0.2f, Dimmed = 0.55f;
constexpr engine::Color Gold = engine::Color::Hex(0xffd24a);
constexpr float TurnSeconds = 3.2f, DegreesEach = 360.0f / View::SegmentCount;
const std::string Wheel = "DailySpinOriginal/", Buttons = "vantrelglobal/Texture2D/VRX";

float lastAngle = 0; // the wheel stands as it was left

} // namespace

void View::Awake()
{
    const Ref<Object> canvas(&Owner());
    const auto dim = ui::Build(canvas, {"VRX Daily Spin dim", ui::Box{{0.12f, 0.13f, 0.14f, 0.72f}, true}, ui::Fill{}});
    const auto window =
        ui::Build(canvas, {"VRX Daily Spin window", ui::Picture{Buttons + "Spin Panel", {}, false, true},
                           ui::Centre{0, -6, 840, 596}});
    BuildWheel(window);
    const auto made = ui::Build(
        window,
        {{"Original upward prize pointer", ui::Picture{Wheel + "dailySpinPointer", {}, true},
          ui::Centre{0, -52, 66, 77}},
         {"Title", ui::Label{"Daily Spin", 34, ui::Bold}, ui::Centre{0, 269, 500, 50}},
         {"Close Daily Spin", ui::Press{Buttons + "Orig buttonClosePopup", "", close}, ui::Centre{388, 268, 46, 46}},
         {"Free Daily Spin",
          ui::Press{Buttons + "Orig buttonDailySpinSpin", "Free Spin", spin, 28, Color::Hex(0xecf8e6)},
          ui::Centre{0, -137, 232, 56}},
         {"Daily Spin server status", ui::Label{"", 20, ui::Bold, Color::Hex(0x10305c)},
          ui::Centre{0, -262, 800, 40}}});
    const auto swap = [](const Ref<Object>& object, const std::string& art, const char* disabled) {
        const auto pressed = object->Get<ui::Button>();
        pressed->transition = ui::Button::Transition::Swap;
        pressed->pressedSprite = engine::Assets::Sprite(art + "Pressed");
        if (*disabled) pressed->disabledSprite = engine::Assets::Sprite(art + disabled);
        kit::AddClickSound(*object);
        return pressed;
    };
    swap(made[2], Buttons + "Orig buttonClosePopup", "");
    button = swap(made[3], Buttons + "Orig buttonDailySpinSpin", "Disabled");
    status = made[4]->Get<ui::Text>();
    angle = lastAngle;
    wheel->transform.SetLocalRotation(engine::TurnZ(angle));
    SetStatus("", false);
    ui::Appear(*dim, *window);
}

void View::BuildWheel(Ref<Object> window)
{
    const auto body = ui::Build(window, {"VRX Daily Spin body clip", ui::Box{}, ui::Centre{0, -27, 834, 534}});
    body->Get<ui::Image>()->sprite = engine::RoundedBox(14);
    body->Get<ui::Image>()->type = ui::Image::Type::Sliced;
    body->Add<ui::ShapeMask>()->showsImage = false;
    ui::Build(body, {"Original blue light background", ui::Picture{Buttons + "Orig backgroundDailySpin"}, ui::Fill{}});
    const auto group = ui::Build(body, {"VRX Daily Spin wheel group", ui::Empty{}, ui::Centre{0, 387, 540, 540}});
    group->transform.SetLocalScale(820.0f / 540);
    ui::Build(group, {"Original gold outer wheel", ui::Picture{Wheel + "dailySpinWheelOuter", {}, true}, ui::Fill{}});
    wheel = ui::Build(
        group, {"Rotating original sector wheel",
                ui::Empty{},
                ui::Centre{0, 0, 491.2f, 491.2f},
                {{"Original 36 sector face", ui::Picture{Wheel + "dailySpinWheelMiddle", {}, true}, ui::Fill{}}}});
    // The first prize is straight down, under the pointer; the others follow clockwise.
    for (int i = 0; i < SegmentCount; ++i) {
        const float degrees = -90 - DegreesEach * float(i), turn = degrees * engine::DegToRad;
        const auto at = [turn](float radius, float w, float h) {
            return ui::Centre{radius * std::cos(turn), radius * std::sin(turn), w, h};
        };
        const auto text =
            ui::Build(wheel, {"Server reward sector " + std::to_string(i),
                              ui::Label{"", 17, ui::Bold, {}, engine::Anchor::MiddleCenter, {}, 6}, at(173, 74, 24)});
        text->transform.SetLocalRotation(engine::TurnZ(degrees));
        const auto outline = text->Add<ui::Shadow>();
        outline->outline = true;
        outline->color = {0, 0.2f, 0.3f, 0.75f};
        labels[size_t(i)] = text->Get<ui::Text>();
        signs[size_t(i)] = ui::Build(wheel, {"Original currency symbol sector " + std::to_string(i),
                                             ui::Box{engine::Clear}, at(224, 24, 24)})
                               ->Get<ui::Image>();
    }
    ui::Build(group, {"Original gold centre", ui::Picture{Wheel + "dailySpinInnerMiddle", {}, true},
                      ui::Centre{0, 0, 224.6f, 224.6f}});
}

void View::SetSectors(const std::vector<Sector>& sectors)
{
    for (size_t i = 0; i < labels.size() && i < sectors.size(); ++i) {
        labels[i]->SetValue(sectors[i].text);
        signs[i]->sprite = engine::Assets::Sprite(Wheel + (sectors[i].isGold ? "text_gSymbol" : "text_cSymbol"));
        signs[i]->color = engine::White;
    }
}

void View::SetStatus(const std::string& text, bool canSpin)
{
    status->SetValue(text);
    button->interactable = canSpin && !IsTurning();
}

float View::TurnTo(int index, float from)
{
    return from + 5 * 360 + engine::Repeat(float(index) * DegreesEach - from, 360);
}

void View::AnimateToSegment(int index, std::function<void()> whenDone)
{
    from = angle;
    to = TurnTo(index, from);
    won = index;
    turnStart = engine::Time::Unscaled();
    done = std::move(whenDone);
    button->interactable = false;
    HomeAudio::PlayHomeSfxV1043("DailyWheel");
}

// The prize under the pointer blinks in gold while the others step back.
void View::LightPrize() const
{
    const float since = engine::Time::Unscaled() - wonAt;
    if (since > LightSeconds + 0.1f) return;
    const bool isLit = since < LightSeconds, isOn = int(since / BlinkSeconds) % 2 == 0;
    for (size_t i = 0; i < labels.size(); ++i) {
        const bool isPrize = int(i) == won;
        labels[i]->color = isLit && isPrize && isOn ? Gold : engine::White.WithAlpha(isLit && !isPrize ? Dimmed : 1);
        signs[i]->color.a = isLit && !isPrize ? Dimmed : 1;
    }
}

void View::Update()
{
    LightPrize();
    if (!IsTurning()) return;
    const float p = std::min((engine::Time::Unscaled() - turnStart) / TurnSeconds, 1.0f);
    angle = from + (1 - std::pow(1 - p, 4.0f)) * (to - from);
    if (p >= 1) {
        angle = lastAngle = engine::Repeat(to, 360);
        turnStart = -1;
        wonAt = engine::Time::Unscaled();
        HomeAudio::PlayHomeSfxV1043("coinsAdded");
    }
    wheel->transform.SetLocalRotation(engine::TurnZ(angle));
    if (p >= 1 && done) std::exchange(done, nullptr)();
}
