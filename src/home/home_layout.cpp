#include "home/home_layout.h"

#include "engine/storage/assets.h"
#include "home/home_audio.h"

#include <map>

using engine::Object;
using engine::Ref;

namespace home {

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
              {name + " LABEL", ui::Label{caption, letters, ui::Bold}, ui::Centre{0, 0, place.w - 35, place.h - 6}});
    AddClickSound(*object);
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

void AddClickSound(Object& button) { button.Get<ui::Button>()->OnClick(HomeAudio::PlayHomeUiClickV1043); }

} // namespace home
