#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"
#include "engine/graphics/texture.h"
#include "engine/text/font.h"

#include <string_view>

namespace engine {
class RenderTarget;
}

namespace gui {

using engine::Color;
using engine::Rect;
using engine::Ref;
using engine::Texture;
using engine::Vec2;

// The immediate-mode interface, over all canvases. Components draw in `OnGui`, which runs once to paint and once for
// each touch event. Positions are pixels from the TOP left, y down; edges: left and top inside, right and bottom
// outside. A press that it uses never clicks on a canvas below.
enum class Event : uint8_t { Repaint, Down, Drag, Up };
Event Current();
Vec2 Pointer(); // of the event, through the matrix
int Finger();
bool IsUsed();
void Use(); // nobody behind gets it

// Order among the members: smaller is in front and hears events first. Set it at the beginning of `OnGui`; the
// last value counts for the next pass.
void SetDepth(int depth);

// State for all that follows in this `OnGui`; back to plain for the next component.
void SetColor(const Color& tint);
void SetMatrix(const engine::Mat4& matrix);
const engine::Mat4& CurrentMatrix();
void ScaleAround(Vec2 scale, Vec2 pivot); // uneven scales are allowed
void TurnAround(float degrees, Vec2 pivot);
// Draws nothing outside. Nested.
class Clip {
public:
    explicit Clip(const Rect& rect);
    // For what is larger than its view: all that follows stands higher by `scrolled`, and feels nothing outside.
    Clip(const Rect& view, float scrolled);
    ~Clip();
    Clip(const Clip&) = delete;

private:
    Vec2 before; // the origin outside
    bool wasDeaf;
};

void Fill(const Rect& rect, const Color& color);
void Draw(const Rect& rect, Ref<Texture> texture, const Rect& uv = {0, 0, 1, 1}, const Color& tint = engine::White);
void DrawFitted(const Rect& rect, Ref<Texture> texture, const Color& tint = engine::White);
struct Borders {
    float left, right, top, bottom;
};
void DrawSliced(const Rect& rect, Ref<Texture> texture, const Borders& borders, const Color& tint = engine::White);
void Rounded(const Rect& rect, const Color& color, int radius = 18);
void Line(Vec2 from, Vec2 to, float width, const Color& color); // smooth at every angle
void Ring(Vec2 middle, float radius, float width, const Color& color);

// Rasterised at the size at which it appears.
void Label(const Rect& rect, std::string_view text, const engine::TextStyle& style);
Vec2 Measure(std::string_view text, const engine::TextStyle& style, float width = 0);

bool Contains(const Rect& rect);            // the event's point
bool Covers(const Rect& rect, Vec2 screen); // a point of the screen, from the lower left
bool Hovers(const Rect& rect);              // the mouse, no matter which event
bool Button(const Rect& rect, std::string_view text, const engine::TextStyle& style, Ref<Texture> plate = {});

// Moves all that has been painted in this frame into the target, for whoever shows the game inside something larger.
void TakeScreen(engine::RenderTarget& into);

void Suspend(bool on); // nobody paints or hears a touch: a canvas lies over the whole screen

// Called by the engine: paints all members, then tells them the touches of the frame.
void RunAll();

} // namespace gui
