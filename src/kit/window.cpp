#include "kit/window.h"

#include "engine/graphics/shapes.h"
#include "engine/storage/assets.h"
#include "kit/back_key.h"
#include "kit/button.h"
#include "kit/looks.h"

#include <algorithm>
#include <cmath>
#include <map>

using engine::Color;

namespace kit {

namespace {

constexpr int Corner = 18;
constexpr float FarBeyondTheScreen = 4000;

// Blue light falls from the header's middle.
void AddWindowLight(Ref<Object> panel, float header)
{
    constexpr float Across = 0.62f, Down = 0.75f, Rim = 5;
    const float rim = Rim * SheetPixel(*panel), height = panel->transform.LocalRect().h;
    const float above = header / 2 / (Down * height);
    const auto light = AddLight(panel, "LIGHT", {}, Color::Hex(0x5c9bef).WithAlpha(0.2f));
    ui::Put(*light, ui::Fill{rim, height * (1 - Down) - header / 2, rim, rim});
    const auto image = light->Get<ui::Image>();
    const engine::Vec2 whole = image->sprite->Pixels().Size();
    static std::map<int, Ref<engine::Sprite>> cuts; // an oval that the window cuts off above and at its sides
    Ref<engine::Sprite>& cut = cuts[int(std::lround(above * 100))];
    if (!cut)
        cut = engine::Sprite::Create(image->sprite->Picture(),
                                     {.rect = engine::Rect{whole.x / 2 * (1 - 0.5f / Across), 0, whole.x / 2 / Across,
                                                           whole.y / 2 * (1 + above)}});
    image->sprite = cut;
}

} // namespace

Ref<Object> BuildWindow(Ref<Object> screen, const Window& window, const std::vector<ui::Piece>& content)
{
    const auto [x, y, w, h] = window.place;
    const auto shield = Shield(screen, window.shield, engine::Black.WithAlpha(window.darkness));
    const auto panel = ui::Build(screen, {window.name, ui::Box{{}, ui::Touchable}, window.place});
    const bool hasTitle = !window.title.empty();
    const float top = (h - window.header) / 2;
    DressWindow(panel, window.header, hasTitle);
    if (hasTitle) {
        ui::Build(panel,
                  {"TITLE",
                   ui::Label{window.title, std::round(window.letters > 0 ? window.letters : window.header * 0.54f),
                             ui::Bold, engine::White}
                       .ShrinksTo(12),
                   ui::Centre{0, top, w - 3 * window.header, window.header}});
        ShadeLetters(*panel->Find("TITLE"));
    }
    ui::Build(panel, content);
    std::function<void()> close = window.close;
    if (!close && window.hasCross) close = [screen] { ui::Vanish(screen); };
    const std::string cross = hasTitle ? "CLOSE " + window.title : "CLOSE";
    if (window.hasCross) AddCross(panel, window.cross.empty() ? cross : window.cross, window.header, close);
    OnBack(*screen, close, window.isWrittenIn);
    ui::Appear(*shield, *panel);
    return panel;
}

void DressWindow(Ref<Object> panel, float header, bool hasTitle)
{
    const float pixel = SheetPixel(*panel);
    Wear(*panel, looks::Window(panel->transform.LocalRect().h / pixel, hasTitle ? header / pixel : 0));
    AddWindowLight(panel, header);
}

void AddCross(Ref<Object> panel, std::string name, float header, const std::function<void()>& close)
{
    const float pixel = SheetPixel(*panel), size = std::max(header - 16 * pixel, 54 * pixel);
    const float inward = header / 2 + 6 * pixel;
    const engine::Vec2 corner = panel->transform.LocalRect().Size() / 2.0f,
                       at = corner - engine::Vec2(inward, header / 2);
    const auto made =
        ui::Build(panel, {{"CORNER", ui::Press{"", "", close}, ui::Centre{at.x, at.y, 2 * inward, header}},
                          {std::move(name), Cross(close), ui::Centre{at.x, at.y, size, size}}});
    made[0]->Get<ui::Image>()->color = engine::Clear;
    made[0]->Get<ui::Button>()->graphic = made[1]->Get<ui::Image>(); // the cross answers
    AddClickSound(*made[0]);
}

Ref<Object> NewScreen(std::string name, int order, engine::Vec2 size)
{
    return &ui::CreateCanvas(std::move(name), ui::Canvas::Scaling::Expand, size, order)->Owner();
}

Ref<Object> Shield(Ref<Object> parent, std::string name, const Color& color)
{
    return ui::Build(parent, {std::move(name), ui::Box{color, ui::Touchable},
                              ui::Centre{0, 0, FarBeyondTheScreen, FarBeyondTheScreen}});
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
