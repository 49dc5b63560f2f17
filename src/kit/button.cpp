#include "kit/button.h"

#include "engine/storage/assets.h"
#include "kit/home_audio.h"
#include "kit/looks.h"

#include <algorithm>
#include <limits>
#include <map>

using engine::Color;

namespace kit {

namespace {

Look Enamel(const Color& top, const Color& middle, const Color& bottom)
{
    return {.radius = 14,
            .colors = {{0, top}, {0.48f, middle}, {1, bottom}},
            .rim = engine::Lerp(bottom, engine::Black, 0.62f),
            .rimWidth = 1.4f,
            .light = 1.7f,
            .gloss = 0.22f,
            .shadow = {4, 8, 0.45f}};
}

Look LookOf(Style style)
{
    constexpr uint32_t Colors[][3] = {{0x4a7abf, 0x2b5799, 0x1a3b72}, {0x7cbb32, 0x409306, 0x187501},
                                      {0xff735e, 0xe83e30, 0xc80a05}, {0x5cb2f5, 0x2a78d6, 0x1554b0},
                                      {0x3a3f47, 0x22262c, 0x121417}, {0xffe58a, 0xffd140, 0xc98a10},
                                      {0xffc642, 0xff8b00, 0xb93a00}};
    const auto& [top, middle, bottom] = Colors[size_t(style)];
    return Enamel(Color::Hex(top), Color::Hex(middle), Color::Hex(bottom));
}

// Dark ones on gold have a light edge in place of a shadow.
void Write(Object& caption, Style style)
{
    const bool isDark = style == Style::Gold;
    caption.Get<ui::Text>()->color = isDark ? Color::Hex(0x1a1205) : engine::White;
    ShadeLetters(caption);
    if (isDark) caption.Get<ui::Shadow>()->color = engine::White.WithAlpha(0.4f);
}

// The object becomes a button; what it shows is up to the caller.
void MakeButton(Object& object, std::function<void()> press)
{
    object.Get<ui::Image>()->isTarget = true;
    object.Add<ui::Button>()->OnClick(std::move(press));
    AddClickSound(object);
}

} // namespace

ui::Made Button(std::string caption, std::function<void()> press, Style style, float letters)
{
    return {[=](Object& object) {
        const float height = object.transform.LocalRect().h;
        SetStyle(object, style);
        MakeButton(object, press);
        const float size = letters > 0 ? letters : std::round(height * 0.42f), margin = height * 0.07f;
        ui::Build(&object, {"CAPTION", ui::Label{caption, size, ui::Bold, engine::White}.ShrinksTo(10),
                            ui::Fill{10, margin, 10, margin}});
        Write(*object.Find("CAPTION"), style);
    }};
}

ui::Made Cross(std::function<void()> close)
{
    return {[=](Object& object) {
        const float height = object.transform.LocalRect().h, length = height * 0.55f, thick = height * 0.09f;
        Wear(object, {.radius = 1000,
                      .colors = {{0, Color::Hex(0x5a616c)}, {0.5f, Color::Hex(0x2a2e35)}, {1, Color::Hex(0x0e1013)}},
                      .rim = Color::Hex(0xaeb6c2),
                      .rimWidth = 3,
                      .shadow = {4, 8, 0.45f}});
        MakeButton(object, close);
        for (const float turn : {45.0f, -45.0f}) {
            const auto stroke = ui::Build(&object, {"STROKE", ui::Box{}, ui::Centre{0, 0, length, thick}});
            Dress(*stroke, {thick / 2, engine::White});
            stroke->transform.SetLocalRotation(engine::TurnZ(turn));
        }
    }};
}

void SetCaption(Object& button, std::string_view caption)
{
    button.Find("CAPTION")->Get<ui::Text>()->SetValue(caption);
}
void MatchCaptions(const std::vector<Ref<Object>>& row)
{
    std::vector<Ref<ui::Text>> captions;
    for (const auto& key : row) captions.push_back(key->Find("CAPTION")->Get<ui::Text>());
    float letters = std::numeric_limits<float>::max();
    for (const auto& caption : captions) {
        const float room = caption->Pose().LocalRect().w / std::max(caption->PreferredWidth(), 1.0f);
        letters = std::min(letters, float(caption->fontSize) * std::min(room, 1.0f));
    }
    for (const auto& caption : captions) {
        caption->wraps = false;
        caption->bestFitMax = int(letters);
    }
}
void SetStyle(Object& button, Style style)
{
    Wear(button, LookOf(style));
    if (const auto caption = button.Find("CAPTION")) Write(*caption, style);
}
Look EnamelOf(Style style)
{
    Look look = LookOf(style);
    look.shadow = {};
    return look;
}
void SetEnamel(Object& button, const Color& color)
{
    Wear(button, Enamel(engine::Lerp(color, engine::White, 0.25f), color, engine::Lerp(color, engine::Black, 0.3f)));
}
void AddClickSound(Object& button) { button.Get<ui::Button>()->OnClick(HomeAudio::PlayHomeUiClickV1043); }

Ref<Object> AddKey(Ref<Object> parent, const std::string& name, const std::string& caption, const ui::Centre& place,
                   float letters, std::function<void()> press)
{
    return ui::Build(parent, {name, Button(caption, std::move(press), Style::Plain, letters), place});
}

Ref<Object> AddPlate(Ref<Object> parent, const std::string& picture, float w, float h)
{
    static std::map<std::string, Ref<engine::Sprite>> plates;
    Ref<engine::Sprite>& plate = plates[picture];
    if (!plate)
        if (const auto texture = engine::Assets::Texture(picture))
            plate = engine::Sprite::Create(texture, {.border = {10, 13, 10, 13}});
    const auto object = ui::Build(parent, {"PLATE", ui::Box{}, ui::Centre{0, 0, h, w}});
    object->Get<ui::Image>()->sprite = plate;
    object->Get<ui::Image>()->type = ui::Image::Type::Sliced;
    object->transform.SetLocalRotation(engine::TurnZ(-90));
    return object;
}

Ref<Object> AddButton(Ref<Object> parent, const std::string& name, const std::string& caption,
                      const std::string& picture, const ui::Centre& place, std::function<void()> click, float letters)
{
    const auto object = ui::Build(parent, {name, ui::Press{"", "", std::move(click)}, place});
    object->Get<ui::Image>()->color = engine::Clear;
    object->Get<ui::Button>()->graphic = AddPlate(object, picture, place.w, place.h)->Get<ui::Image>();
    if (letters <= 0) letters = place.h >= 75 ? 36 : 30;
    ui::Build(object,
              {name + " LABEL", ui::Label{caption, letters, ui::Bold}, ui::Centre{0, 0, place.w - 20, place.h - 6}});
    AddClickSound(*object);
    return object;
}

} // namespace kit
