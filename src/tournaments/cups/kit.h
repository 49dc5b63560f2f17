#pragma once

#include "engine/ui/build.h"
#include "kit/plate.h"
#include "wire/tournaments.h"

#include <functional>
#include <string>
#include <vector>

// What the screens of the cups are built of. Places count from the parent's upper left corner, y down.
namespace cups {

using engine::Color;
using engine::Object;
using engine::Ref;
using kit::Look;

inline const std::string Art = "RariviZavevivarav/", Common = "vantrelglobal/Texture2D/";
inline constexpr Color Gold = Color::Hex(0xf2c64f), Sky = Color::Hex(0xb4d1fb);

inline const Look Green{
    10,
    {{0, Color::Hex(0x41c231)}, {0.35f, Color::Hex(0x2fa221)}, {0.8f, Color::Hex(0x1b7d0f)}, {1, Color::Hex(0x166c0b)}},
    Color::Hex(0x0c4806),
    2},
    Blue{30,
         {{0, Color::Hex(0x6fb4ff)}, {0.5f, Color::Hex(0x2f7fe0)}, {1, Color::Hex(0x1a5cb8)}},
         Color::Hex(0x0c3470),
         2},
    Red{30,
        {{0, Color::Hex(0xff8a5c)}, {0.5f, Color::Hex(0xee4b26)}, {1, Color::Hex(0xb8240c)}},
        Color::Hex(0x6e1406),
        2},
    Orange{13,
           {{0, Color::Hex(0xffc642)},
            {0.45f, Color::Hex(0xff8b00)},
            {0.85f, Color::Hex(0xe75b00)},
            {1, Color::Hex(0xb93a00)}},
           Color::Hex(0xad3b09),
           2};

Ref<Object> AddPanel(Ref<Object> parent, std::string name, const ui::TopLeft& place, const Look& look);
// With the click's sound. Its words shrink until they fit.
Ref<Object> AddButton(Ref<Object> parent, const std::string& name, const std::string& caption, const ui::TopLeft& place,
                      const Look& look, float letters, std::function<void()> click);
// A button that the artwork below it shows already.
Ref<Object> AddPaintedButton(Ref<Object> parent, const std::string& name, const std::string& caption,
                             const ui::TopLeft& place, float letters, std::function<void()> click);
ui::Piece Words(std::string name, std::string text, const ui::TopLeft& place, float size,
                const Color& color = engine::White, engine::Anchor alignment = engine::Anchor::MiddleCenter);
// A coin and an amount, in the middle of the place together.
void AddAmount(Ref<Object> parent, const std::string& amount, const ui::TopLeft& place, float size);
// A player's face on an object that shows the face of nobody until then.
void ShowFace(Ref<Object> slot, const LegendTournamentPlayer* player);

} // namespace cups
