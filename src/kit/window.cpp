#include "kit/window.h"

#include "engine/graphics/shapes.h"
#include "engine/storage/assets.h"
#include "kit/back_key.h"
#include "kit/button.h"

#include <algorithm>

using engine::Color;

namespace kit {

namespace {

constexpr int Corner = 18;
constexpr float FarBeyondTheScreen = 4000, CrossSize = 50;

Look WindowLook(float height, float header)
{
    const float edge = header / height;
    return {Corner,
            {{0, Color::Hex(0x2a5bb0)},
             {edge, Color::Hex(0x1d4488)},
             {edge, Color::Hex(0x1a2f66)},
             {1, Color::Hex(0x0b1633)}},
            Color::Hex(0xe9b64b),
            3};
}

} // namespace

Ref<Object> BuildWindow(Ref<Object> screen, const Window& window, const std::vector<ui::Piece>& content)
{
    const auto [x, y, w, h] = window.place;
    const auto shield = Shield(screen, "SHIELD", engine::Black.WithAlpha(window.darkness));
    const auto panel = ui::Build(screen, {window.name, ui::Box{{}, true}, window.place});
    Dress(*panel, WindowLook(h, window.header));
    const float top = (h - window.header) / 2;
    if (!window.title.empty())
        ui::Build(panel, {"TITLE",
                          ui::Label{window.title,
                                    std::round(window.header * 0.5f),
                                    ui::Bold,
                                    engine::White,
                                    engine::Anchor::MiddleCenter,
                                    {},
                                    12},
                          ui::Centre{0, top, w - 3 * window.header, window.header}});
    ui::Build(panel, content);
    std::function<void()> close = window.close;
    if (!close && window.hasCross) close = [screen] { ui::Vanish(screen); };
    if (window.hasCross)
        ui::Build(panel, {window.title.empty() ? "CLOSE" : "CLOSE " + window.title, Cross(close),
                          ui::Centre{w / 2 - window.header * 0.62f, top, CrossSize, CrossSize}});
    OnBack(*screen, close);
    ui::Appear(*shield, *panel);
    return panel;
}

Ref<Object> NewScreen(std::string name, int order, engine::Vec2 size)
{
    return &ui::CreateCanvas(std::move(name), ui::Canvas::Scaling::Expand, size, order)->Owner();
}

Ref<Object> Shield(Ref<Object> parent, std::string name, const Color& color)
{
    return ui::Build(parent,
                     {std::move(name), ui::Box{color, true}, ui::Centre{0, 0, FarBeyondTheScreen, FarBeyondTheScreen}});
}

Ref<Object> Board(Ref<Object> parent, std::string name, const ui::Centre& place, const Color& color, bool isTarget)
{
    const auto object = ui::Build(parent, {std::move(name), ui::Box{color, isTarget}, place});
    const auto image = object->Get<ui::Image>();
    image->sprite = engine::RoundedBox(std::min(Corner, int(std::min(place.w, place.h) / 2)));
    image->type = ui::Image::Type::Sliced;
    return object;
}

Ref<Object> AddFrame(Ref<Object> parent, const ui::Centre& place)
{
    const auto object = ui::Build(parent, {"APK ORIGINAL BLACK MENU BUTTON FRAME", ui::Box{}, place});
    if (const auto texture = engine::Assets::Texture("VRXMobileApkTour16V355052/menuButtonFrameNoFlap"))
        object->Get<ui::Image>()->sprite = engine::Sprite::Create(texture, {.border = {30, 26, 30, 26}});
    object->Get<ui::Image>()->type = ui::Image::Type::Sliced;
    return object;
}

} // namespace kit
