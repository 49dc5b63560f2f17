#pragma once

#include "engine/ui/build.h"
#include "kit/plate.h"

#include <functional>
#include <string>
#include <vector>

// What the settings at a desk are built of: their panel, rows, sliders and rows of choices.
namespace desk_settings {

using engine::Object;
using engine::Ref;

// A panel with its title and a cross. What stands in it counts from its upper left corner, y down.
Ref<Object> AddPanel(Ref<Object> parent, const std::string& name, const std::string& title, float letters,
                     const ui::Centre& place, std::function<void()> close);
// Points at the gear that has opened it, from the panel's middle: usually one below its foot.
void AddTail(Ref<Object> panel, engine::Vec2 to = {272, -1000});
constexpr float RowStep = 80;
Ref<Object> AddRow(Ref<Object> panel, const std::string& caption, float top);

// Buttons of which one is chosen. They ask again after every press, whoever else changes the same thing.
class Choices {
public:
    struct Choice {
        std::string caption;
        std::function<bool()> isChosen;
        std::function<void()> choose;
    };
    void Add(Ref<Object> parent, const Choice& choice, const ui::TopLeft& place, float letters);
    void Refresh();

private:
    std::vector<std::pair<Ref<Object>, std::function<bool()>>> keys;
};

// How finely the picture is drawn.
Ref<Object> AddQuality(Ref<Object> panel, float top, Choices& choices);

extern const kit::Look Red; // of the button that leaves

} // namespace desk_settings
