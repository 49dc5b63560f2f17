#include "desk/slider.h"

#include "engine/graphics/shapes.h"
#include "engine/ui/build.h"
#include "kit/follow.h"

namespace {

constexpr float Knob = 26, Bar = 10;

} // namespace

void DeskSlider::Awake()
{
    const auto rounded = [](engine::Object& object, int radius) {
        object.Get<ui::Image>()->sprite = engine::RoundedBox(radius);
        object.Get<ui::Image>()->type = ui::Image::Type::Sliced;
    };
    const float width = Pose().LocalRect().w, top = (Pose().LocalRect().h - Bar) / 2;
    const auto made =
        ui::Build(&Owner(), {{"TOUCH", ui::Box{engine::Clear, ui::Touchable}, ui::Fill{-Knob / 2, 0, -Knob / 2, 0}},
                             {"TRACK", ui::Box{engine::Color::Hex(0x050b18)}, ui::TopLeft{0, top, width, Bar}},
                             {"FILL", ui::Box{color}, ui::TopLeft{0, top, Bar, Bar}},
                             {"KNOB", ui::Box{engine::Color::Hex(0xe8eef8)}, ui::Centre{0, 0, Knob, Knob}}});
    rounded(*made[1], int(Bar / 2));
    rounded(*made[2], int(Bar / 2));
    rounded(*made[3], int(Knob / 2));
    fill = made[2];
    knob = made[3];
    Owner().Add<kit::Following>([this](engine::Vec2 finger) { Follow(finger); });
}

void DeskSlider::Show(float share)
{
    const float width = Pose().LocalRect().w, along = width * engine::Clamp01(share);
    fill->transform.SetSizeDelta({std::max(along, Bar), Bar});
    knob->transform.SetAnchoredPosition({along - width / 2, 0});
}

void DeskSlider::Follow(engine::Vec2 finger)
{
    const engine::Rect rect = Pose().LocalRect();
    const float share = engine::Clamp01((finger.x - rect.x) / rect.w);
    Show(share);
    changed(share);
}
