#include "settings/dark_panel.h"

#include "engine/graphics/shapes.h"
#include "home/home_layout.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Ref;

namespace {

constexpr int Corner = 18;
constexpr float FarBeyondTheScreen = 4000;
constexpr Color Gray(float v) { return {v, v, v}; }

struct KeyColors {
    Color body, inset;
};
constexpr KeyColors Plain{Gray(0.28f), Gray(0.13f)}, Chosen{{0.19f, 0.55f, 0.29f}, {0.09f, 0.32f, 0.18f}},
    Danger{{0.45f, 0.08f, 0.065f}, {0.39f, 0.025f, 0.02f}};

dark::Key Build(Ref<Object> parent, const std::string& name, const std::string& caption, const ui::Centre& place,
                float letters, const KeyColors& colors, std::function<void()> press)
{
    const auto [x, y, w, h] = place;
    dark::Board(parent, name + " SHADOW", {x + 2, y - 5, w, h}, engine::Black.WithAlpha(0.72f));
    const auto body = dark::Board(parent, name, place, colors.body, true);
    const auto inset = dark::Board(body, name + " INSET", {0, -2.5f, w - 10, h - 11}, colors.inset);
    ui::Build(body, {"LIGHT EDGE", ui::Box{Gray(0.74f).WithAlpha(0.44f)},
                     ui::Centre{0, h / 2 - 4, std::max(w - 26, 4.0f), 1.5f}});
    const auto text = ui::Build(body, {name + " LABEL", ui::Label{caption, letters, ui::Bold}, ui::Fill{}});
    const auto button = body->Add<ui::Button>();
    button->OnClick(std::move(press));
    home::AddClickSound(*body);
    return {body->Get<ui::Image>(), inset->Get<ui::Image>(), text->Get<ui::Text>(), {}};
}

} // namespace

namespace dark {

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

void Key::Show(std::string_view text, bool chosen) const
{
    caption->SetValue(text);
    body->color = (chosen ? Chosen : Plain).body;
    inset->color = (chosen ? Chosen : Plain).inset;
    if (check) check->SetActive(chosen);
}

Key AddKey(Ref<Object> parent, const std::string& name, const std::string& caption, const ui::Centre& place,
           float letters, std::function<void()> press)
{
    return Build(parent, name, caption, place, letters, Plain, std::move(press));
}

Key AddCloseKey(Ref<Object> parent, const std::string& name, const ui::Centre& place, float letters,
                std::function<void()> press)
{
    return Build(parent, name, "X", place, letters, Danger, std::move(press));
}

void AddCheck(Key& key)
{
    key.check = Board(&key.body->Owner(), "ACTIVE CHECK", {46, 21, 24, 24}, {0.12f, 0.73f, 0.34f});
    const auto strokes = ui::Build(key.check, {{"CHECK SHORT", ui::Box{}, ui::Centre{-4, -1, 4.5f, 11}},
                                               {"CHECK LONG", ui::Box{}, ui::Centre{3, 1, 4.5f, 16}}});
    strokes[0]->transform.SetLocalRotation(engine::TurnZ(43));
    strokes[1]->transform.SetLocalRotation(engine::TurnZ(-43));
}

} // namespace dark
