#pragma once

#include "engine/ui/appear.h"
#include "engine/ui/build.h"

#include <functional>
#include <string>
#include <vector>

// The windows of all screens: one look, one way to come and go (`ui::Vanish` closes them). Places are middles, y up.
//
//     const auto screen = kit::NewScreen("HELP", kit::layer::Help);
//     kit::BuildWindow(screen, {.title = "HELP", .place = {0, 0, 860, 585}}, {
//         {"GUIDE", ui::Label{Guide, 29},                ui::Centre{0, 0, 760, 420}},
//         {"OK",    kit::Button("OK", [=] { Start(); }), ui::Centre{0, -240, 300, 64}},
//     });
namespace kit {

using engine::Object;
using engine::Ref;

struct Window {
    std::string name = "WINDOW"; // of its panel
    std::string title{};
    ui::Centre place{};
    std::function<void()> close{}; // for the cross and the back key; unless told, the screen goes
    bool hasCross = true;          // with neither there is no way back
    bool isWrittenIn = false;      // nobody but the player closes it: he would lose his words
    float darkness = 0.6f;         // of all that lies behind
    float header = 64;
    float letters = 0;                      // of the title; as high as fits the header unless told
    std::string shield = "SHIELD", cross{}; // their names, where a page's layout knows them by others
};
// Makes a window of an object that is as large as what it covers, and gives the panel.
Ref<Object> BuildWindow(Ref<Object> screen, const Window& window, const std::vector<ui::Piece>& content = {});
// An empty canvas above the others. All of `size` is seen on every phone, and more on longer ones.
Ref<Object> NewScreen(std::string name, int order, engine::Vec2 size = {1280, 768});

// The same look for a panel that comes and goes in its own way.
void DressWindow(Ref<Object> panel, float header, bool hasTitle = true);
// The whole corner beside the title takes the touch.
void AddCross(Ref<Object> panel, std::string name, float header, const std::function<void()>& close);

// A plain board with round corners.
Ref<Object> Board(Ref<Object> parent, std::string name, const ui::Centre& place, const engine::Color& color,
                  bool isTarget = false);
// Darkens the whole screen behind what is built in it, and keeps touches from what lies below.
Ref<Object> Shield(Ref<Object> parent, std::string name, const engine::Color& color);
// The dark frame with a light rim behind groups of buttons.
Ref<Object> AddFrame(Ref<Object> parent, const ui::Centre& place);

} // namespace kit
