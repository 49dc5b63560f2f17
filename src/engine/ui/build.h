#pragma once

#include "engine/ui/widgets.h"

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace ui {

// A screen is a list that one can compare with its picture:
//
//     ui::Build(panel, {
//         {"TITLE",  Label{"MATCH RESULT", 42, Bold},  Centre{0, 210, 600, 64}},
//         {"WINNER", Picture{"Results/Winner"},        Centre{-260, 40, 268, 463}},
//         {"RETURN", Press{"Return", [=] { GoHome(); }}, Centre{0, -250, 360, 96}},
//     });

// Where a piece stands in its parent.
struct Centre {
    float x, y, w, h;
}; // from the middle, y up
struct TopLeft {
    float x, y, w, h;
}; // its own top left corner, y down
struct Fill {
    float left = 0, bottom = 0, right = 0, top = 0;
}; // the whole parent less these margins
struct Between {
    Vec2 min, max;
}; // fractions of the parent
struct Exactly {
    Vec2 anchorMin, anchorMax, pivot, position, size;
};
using Place = std::variant<Centre, TopLeft, Fill, Between, Exactly>;
void Put(Object& object, const Place& place);

inline constexpr bool Bold = true, Touchable = true;

struct Empty {};
struct Box {
    Color color;
    bool isTarget = false; // else touches go through it
};
struct Picture {
    std::string path; // of a packaged picture
    Color tint{};
    bool keepAspect = false;
    bool isTarget = false;
    Image::Type type = Image::Type::Simple;
};
// As large as its place allows, in its own proportions.
Picture Fitted(std::string path, const Color& tint = {});
// A plate for any size: its rim keeps its width.
Picture Sliced(std::string path, const Color& tint = {});
struct Label {
    std::string text;
    float size = 14;
    bool bold = false;
    Color color{};
    Anchor alignment = Anchor::MiddleCenter;
    Ref<Font> font{};
    int fitFrom = 0;
    Label ShrinksTo(int least) const; // where its place is too small, down to that size
};
// A button: its picture (or a plain box when empty), what is written on it, and what it does.
struct Press {
    std::string picture, text;
    std::function<void()> click;
    float size = 24;
    Color textColor{};
};
// Whatever else somebody makes of the object: so kits of buttons and plates take part in these lists.
struct Made {
    std::function<void(Object&)> make;
};
using Content = std::variant<Empty, Box, Picture, Label, Press, Made>;

struct Piece {
    std::string name;
    Content content;
    Place place;
    std::vector<Piece> children{};
};

// Makes the pieces in order, the later ones on top, and gives the objects in the same order.
std::vector<Ref<Object>> Build(Ref<Object> parent, const std::vector<Piece>& pieces);
Ref<Object> Build(Ref<Object> parent, const Piece& piece);

} // namespace ui
