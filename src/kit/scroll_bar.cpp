#include "kit/scroll_bar.h"

#include "engine/graphics/shapes.h"
#include "engine/ui/build.h"
#include "kit/follow.h"

#include <algorithm>

using engine::Color;
using kit::ScrollBar;

void ScrollBar::Awake()
{
    const float width = Pose().LocalRect().w;
    const auto made = ui::Build(&Owner(), {{"TRACK", ui::Box{Color::Hex(0x0a1330), ui::Touchable}, ui::Fill{}},
                                           {"THUMB", ui::Box{Color::Hex(0xb9c6de)}, ui::TopLeft{0, 0, width, width}}});
    for (const auto& part : made) {
        part->Get<ui::Image>()->sprite = engine::RoundedBox(int(width / 2));
        part->Get<ui::Image>()->type = ui::Image::Type::Sliced;
    }
    thumb = made[1];
    Owner().Add<Following>([this](engine::Vec2 finger) { Follow(finger); });
    LateUpdate();
}

float ScrollBar::Length() const
{
    const float all = scroll->content->transform.SizeDelta().y, seen = scroll->Owner().transform.LocalRect().h;
    return Pose().LocalRect().h * std::clamp(seen / std::max(all, 1.0f), 0.08f, 1.0f);
}

void ScrollBar::LateUpdate()
{
    if (!scroll || !scroll->content) return;
    const engine::Rect rect = Pose().LocalRect();
    const float length = Length();
    thumb->SetActive(length < rect.h);
    ui::Put(*thumb, ui::TopLeft{0, (rect.h - length) * (1 - scroll->Normalized().y), rect.w, length});
}

void ScrollBar::Follow(engine::Vec2 finger)
{
    if (!scroll) return;
    const engine::Rect rect = Pose().LocalRect();
    const float room = rect.h - Length(), fromTop = rect.Top() - finger.y;
    scroll->Stop();
    if (room > 0) scroll->SetNormalized({0, 1 - engine::Clamp01((fromTop - Length() / 2) / room)});
}
