#pragma once

#include "engine/ui/build.h"

// The home is laid out as a picture of 1280 x 768 units in the middle of the screen, as high as the screen. Places are
// the middles of things, y down; wider screens show more of the background.
namespace home {

constexpr float Width = 1280, Height = 768;
constexpr ui::Centre At(float x, float y, float w, float h) { return {x - Width / 2, Height / 2 - y, w, h}; }

// A plate whose picture is drawn upright and laid on its side: its ends keep their shape at any length.
engine::Ref<engine::Object> AddPlate(engine::Ref<engine::Object> parent, const std::string& picture, float w, float h);
// A button on such a plate. Its letters are as large as its height allows, unless told.
engine::Ref<engine::Object> AddButton(engine::Ref<engine::Object> parent, const std::string& name,
                                      const std::string& caption, const std::string& picture, const ui::Centre& place,
                                      std::function<void()> click, float letters = 0);
// The dark frame with a light rim behind groups of buttons and windows.
engine::Ref<engine::Object> AddFrame(engine::Ref<engine::Object> parent, const ui::Centre& place);
// Plays the click of the home's buttons, whatever else they do.
void AddClickSound(engine::Object& button);

} // namespace home
