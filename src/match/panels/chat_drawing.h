#pragma once

#include "engine/gui/gui.h"
#include "kit/plate.h"

#include <string>
#include <string_view>

// What the chat's pieces are drawn with.
namespace chat_drawing {

using engine::Color;
using engine::Rect;

constexpr Color Ink = Color::Hex(0xf2f5f8);

float LetterSize(); // of what people say
engine::TextStyle Style(float size, const Color& color = Ink, int column = 0);
engine::TextStyle StyleOfWords(const Color& color, int column = 0); // that people say
engine::Vec2 RoomFor(std::string_view words, const engine::TextStyle& style, float widest);
int SideOf(std::string_view shown); // from which it is read: 1 for the right one
// Rich text that begins on the side from which the message is read. What people write holds no colours of its own.
std::string NamedLine(const std::string& name, const std::string& colour, const std::string& said, int column);
Rect Inside(const Rect& r, float x, float y);
void DrawPlate(const Rect& place, const kit::Look& look);
void DrawArrow(const Rect& place, float degrees, const Color& color = Ink); // 0: to the right

} // namespace chat_drawing
