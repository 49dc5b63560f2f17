/*
 * Fills the sides of a wide screen with a museum wall behind the game. A second camera draws the
 * wall picture on a layer of its own, and a canvas carries the brass edges and the two signs.
 * HangMuseumWall builds all this once under the given screen, while the signs place and scale
 * themselves each frame, so they follow a change of the window. The game's camera must exist
 * before the call.
 */
#include "legacy/prototype/museum_wall.h"

#include "engine/core/object.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/storage/assets.h"
#include "engine/ui/build.h"
#include "kit/layers.h"
#include "kit/plate.h"
#include "legacy/prototype/pool_bootstrap.h"

using engine::Color;
using engine::Object;
using ui::Centre;

namespace {

constexpr int WallLayer = 30;
constexpr float SignWidth = 298, SignHeight = 146;
constexpr Color Ink = Color::Hex(0x2a2118), Faded = Color::Hex(0x6a5a44), Red = Color::Hex(0x8a2a1c),
                Brass = Color::Hex(0xb08a3c);

// Beside the game, in the middle of what a narrower window leaves of the wall, and smaller there.
class HangingSign final : public engine::Component {
public:
    // gameHalf is half the game's width in canvas units, and side is -1 for the left or 1 for the
    // right.
    HangingSign(float gameHalf, float side) : gameHalf(gameHalf), side(side) {}
    void Update() override
    {
        constexpr float Usual = 737, Air = 34, Smallest = 0.5f;
        // What is left on one side, in units of a canvas 1080 high. With gameHalf 513, a 16:9
        // window gives 960 - 513 = 447 and a 4:3 window 720 - 513 = 207.
        const float room = 540 * float(engine::Screen::Width()) / float(engine::Screen::Height()) - gameHalf;
        // At 447 the sign keeps its full size; at 207 it shrinks to (207 - 34) / 298 = 0.58.
        const float scale = std::min((room - Air) / SignWidth, 1.0f);
        // 166 is half the sign plus half the air, which keeps a full-sized sign 17 units off the
        // game. The outer limit is the middle of the room: at 207 that is 513 + 103.5 = 616.5.
        const float x = std::min(std::max(Usual, gameHalf + 166), gameHalf + room / 2);
        Owner().transform.SetAnchoredPosition({side * x, SignHeight});
        // Under half size the words would be too small, so the sign vanishes. This also catches
        // the negative scale of a window with no room at all.
        Owner().transform.SetLocalScale(scale < Smallest ? 0 : scale);
    }

private:
    const float gameHalf, side;
};

engine::Ref<Object> AddSign(engine::Ref<Object> wall, const char* title, const std::string& foot, float gameHalf,
                            float side)
{
    // The x of 0 is for the start; HangingSign moves the sign to its side in its first Update.
    const auto sign = ui::Build(wall, {title, ui::Box{}, Centre{0, SignHeight, SignWidth, 324}});
    sign->Add<HangingSign>(gameHalf, side);
    kit::Dress(*sign, {4, {{0, Color::Hex(0xf6efdc)}, {1, Color::Hex(0xe6dbc0)}}, {1, 1, 1, 0.7f}, 1.5f});
    ui::Build(sign, {{"TITLE", ui::Label{title, 29, ui::Bold, Ink}.ShrinksTo(16), Centre{0, 110, 270, 44}},
                     {"LINE", ui::Box{Brass}, Centre{0, 85, 200, 2}},
                     {"FOOT", ui::Label{foot, 18, false, Faded}, Centre{0, -124, 270, 30}}});
    constexpr float Pin = 9, FromEdge = 13;
    // Four round pins, one in each corner, 13 units in from the edges. 162 is half the sign's
    // height of 324.
    for (const float x : {-1.0f, 1.0f})
        for (const float y : {-1.0f, 1.0f})
            kit::Dress(*ui::Build(sign, {"PIN", ui::Box{},
                                         Centre{x * (SignWidth / 2 - FromEdge), y * (162 - FromEdge), Pin, Pin}}),
                       {Pin / 2, {{0, Color::Hex(0xf0d58c)}, {1, Color::Hex(0x8c6420)}}, Color::Hex(0x5a3c0c), 0.8f});
    return sign;
}

} // namespace

void HangMuseumWall(PoolBootstrap& game, engine::Ref<Object> screen, float aspect)
{
    // The wall is taken out of the game camera's layers, or it would be drawn a second time inside
    // the game's picture.
    game.camera->layers &= ~(1u << WallLayer);
    const auto behind = Object::Create("Wall Camera", screen)->Add<engine::Camera>();
    behind->depth = -10;
    // This camera sees the wall layer and nothing else, so the picture below must be put on that
    // layer.
    behind->layers = 1u << WallLayer;
    behind->halfHeight = 5.4f;
    behind->Pose().SetPosition({0, 0, -10});
    const auto picture = Object::Create("Wall", screen)->Add<engine::SpriteRenderer>();
    picture->sprite = engine::Assets::Sprite("OriginalGame/wall");
    picture->Owner().SetLayer(WallLayer);

    // The canvas is scaled by its height, so the game's half width follows from aspect alone: 0.95
    // gives 513.
    const float half = 540 * aspect; // of 1080 lines
    const engine::Ref<Object> wall =
        &ui::CreateCanvas("MUSEUM WALL", ui::Canvas::Scaling::MatchHeight, {1920, 1080}, kit::layer::PrototypeWall)
             ->Owner();
    wall->SetParent(screen);
    // The strips are 9 wide and centred 4 outside the game, so they lap half a unit over its edge
    // and hide the seam. They are also 10 taller than the canvas.
    for (const float side : {-1.0f, 1.0f})
        kit::Dress(*ui::Build(wall, {"BRASS", ui::Box{}, Centre{side * (half + 4), 0, 9, 1090}}),
                   {0, {{0, Color::Hex(0xd8b060)}, {1, Color::Hex(0x8c6420)}}, Color::Hex(0x5a3c0c), 1.5f});
    // Two levels share a table, by whole division: levels 1 and 2 give table 1, level 3 gives 2
    // and level 16 gives 8.
    const auto first = AddSign(wall, "THE FIRST TABLE",
                               "Table " + std::to_string((game.currentLevel - 1) / 2 + 1) + " of 8", half, -1);
    ui::Build(
        first,
        {{"WORDS",
          ui::Label{
              "Sixteen discs, six cushions,\none push. Before the lamps,\nthe league and the shop\nthere was this.", 21,
              false, Ink},
          Centre{0, 12, 280, 130}},
         {"INVITATION", ui::Label{"Please touch the exhibit.", 21, ui::Bold, Red}, Centre{0, -80, 280, 30}}});
    const auto second = AddSign(wall, "HOW IT PLAYS", "The red button leads out", half, 1);
    constexpr const char* Ways[][2] = {
        {"Point", "to aim"}, {"Drag back", "and let go"}, {"Shift", "and move: spin"}, {"Click", "to place the white"}};
    // The rows stand at 48, 7, -34 and -75. A step of 41 leaves 10 units between keys 31 high; a
    // further row would run into the foot at -124.
    float y = 48;
    for (const auto& [what, why] : Ways) {
        const auto key = ui::Build(second, {what, ui::Box{}, Centre{-77, y, 92, 31}});
        kit::Dress(*key, {6, {{0, Color::Hex(0x5a4c3c)}, {0.85f, Color::Hex(0x5a4c3c)}, {1, Color::Hex(0x3a3026)}}});
        ui::Build(key, {"TEXT", ui::Label{what, 18, ui::Bold, Color::Hex(0xfff4dc)}, ui::Fill{4, 2, 4, 0}});
        ui::Build(second, {"WHY", ui::Label{why, 19, false, Ink, engine::Anchor::MiddleLeft}.ShrinksTo(12),
                           Centre{56, y, 152, 31}});
        y -= 41;
    }
}
