#pragma once

#include "engine/ui/build.h"
#include "kit/plate.h"

// The looks that all pages share, in pixels of the sheet on which pages are drawn: blue enamel, gold rims, dark boards.
//
//     kit::Wear(*card, kit::looks::Card);
namespace kit {

// Dresses the object in a look that is told in the sheet's pixels.
engine::Ref<ui::Image> Wear(engine::Object& object, const Look& look);

namespace looks {

// The metal of all rims.
inline const Stops Gold{{0, engine::Color::Hex(0xfce9a8)},
                        {0.3f, engine::Color::Hex(0xe3b95a)},
                        {0.66f, engine::Color::Hex(0x8c6420)},
                        {1, engine::Color::Hex(0xe3b95a)}};
// What can be chosen.
inline const Look Card{.radius = 20,
                       .colors = {{0, engine::Color::Hex(0x2f66b8)},
                                  {0.5f, engine::Color::Hex(0x1e4a90)},
                                  {1, engine::Color::Hex(0x10295a)}},
                       .rim = Gold,
                       .rimWidth = 3,
                       .line = 1,
                       .shadow = {8, 22, 0.6f}};
// What has been chosen, or waits for its player.
inline const Look Hot{
    .radius = 20,
    .colors = Card.colors,
    .rim = {{0, engine::Color::Hex(0xfff4c8)}, {0.5f, engine::Color::Hex(0xf0b93a)}, {1, engine::Color::Hex(0xffe59a)}},
    .rimWidth = 4,
    .line = 1,
    .shadow = Card.shadow};
// The dark ground of groups.
inline const Look Board{.radius = 16,
                        .colors = engine::Color::Hex(0x0a1636).WithAlpha(0.92f),
                        .rim = {{0, engine::Black.WithAlpha(0.5f)}, {1, engine::Color::Hex(0x8db4ee).WithAlpha(0.28f)}},
                        .rimWidth = 1.6f};
inline const Look Box{
    .radius = 16,
    .colors = {{0, engine::Color::Hex(0x1b3c78)}, {1, engine::Color::Hex(0x0b1b40)}},
    .rim = {{0, engine::Color::Hex(0x6fa2ea).WithAlpha(0.8f)}, {1, engine::Color::Hex(0x35629f).WithAlpha(0.7f)}},
    .rimWidth = 2,
};
// What something fills: a capsule.
inline const Look Bar{.radius = 1000, .colors = engine::Color::Hex(0x050b1c).WithAlpha(0.85f)};

engine::Color Row(int index);            // of a table's rows in turn, over any ground
Look Window(float height, float header); // header 0: none

} // namespace looks

// What is built in the object is cut to its rectangle with round corners.
void CutRound(engine::Object& object, int radius);
// The soft dark edge below letters on enamel.
void ShadeLetters(engine::Object& text);
// A soft light that fades from the middle to the sides of its place: behind what shall shine.
engine::Ref<engine::Object> AddLight(engine::Ref<engine::Object> parent, std::string name, const ui::Place& place,
                                     const engine::Color& color);

} // namespace kit
