// How images, texts and shapes draw themselves into their rectangles.
#include "engine/data/text.h"
#include "engine/text/shaped_letters.h"
#include "engine/ui/painter.h"

#include <algorithm>

namespace ui {

namespace {

// The part of a rectangle that a hand sweeps from the top, as triangles around the middle.
std::vector<Shape::Vertex> Sector(const Rect& place, const Rect& uv, float amount, bool clockwise, const Color& color)
{
    std::vector<Shape::Vertex> triangles;
    const Vec2 middle = place.Center(), half = place.Size() * 0.5f;
    const auto rim = [&](float turn) {
        const float angle = turn * 2 * engine::Pi * (clockwise ? 1.0f : -1.0f);
        const Vec2 d(std::sin(angle), std::cos(angle));
        return middle + d / std::max(std::abs(d.x), std::abs(d.y)) * half;
    };
    const auto vertex = [&](Vec2 p) {
        return Shape::Vertex{
            p, color, {uv.x + (p.x - place.x) / place.w * uv.w, uv.y + (p.y - place.y) / place.h * uv.h}};
    };
    constexpr int Steps = 64; // the corners lie on whole steps
    for (int i = 0; i < Steps && float(i) / Steps < amount; ++i) {
        const float to = std::min(float(i + 1) / Steps, amount);
        for (const Vec2 p : {middle, rim(float(i) / Steps), rim(to)}) triangles.push_back(vertex(p));
    }
    return triangles;
}

// A name's beginning, and dots where its line ends: at the left if it began at the right, whatever letters it was cut
// in.
std::string Beginning(std::string_view name, size_t units)
{
    std::string begun(engine::CutUtf16(name, units));
    const auto turns = std::ranges::count(begun, engine::TurnsLetters) - std::ranges::count(begun, engine::TurnsBack);
    for (auto turn = turns; turn > begun.starts_with(engine::TurnsLetters); --turn) begun += engine::TurnsBack;
    return begun + "…";
}

// A name may be one word that no line holds, and would run across all that stands beside it: it ends with its box.
std::string CutToFit(const std::string& name, engine::TextStyle style, float width)
{
    constexpr float Overhang = 1.1f;
    if (style.bestFitMax > 0) style.size = float(style.bestFitMin);
    style.bestFitMin = style.bestFitMax = 0;
    const auto fits = [&](const std::string& text) {
        return engine::MeasureText(text, style, style.wrap ? width : 0).x <= width * Overhang;
    };
    if (width <= 0 || fits(name)) return name;
    size_t most = engine::Utf16Length(name), least = 1;
    while (least < most) {
        const size_t half = (least + most + 1) / 2;
        if (fits(Beginning(name, half)))
            least = half;
        else
            most = half - 1;
    }
    return Beginning(name, least);
}

} // namespace

Rect Image::DrawnRect() const
{
    Rect rect = Pose().LocalRect();
    if (!keepAspect || !sprite || rect.w <= 0 || rect.h <= 0) return rect;
    const Vec2 size = sprite->Pixels().Size();
    const float scale = std::min(rect.w / size.x, rect.h / size.y);
    const Vec2 shown = size * scale;
    return {rect.x + (rect.w - shown.x) / 2, rect.y + (rect.h - shown.y) / 2, shown.x, shown.y};
}

bool Image::Hits(Vec2 local) const
{
    if (hitAlpha <= 0 || !sprite || !sprite->Picture()) return true;
    const Rect rect = DrawnRect(), uv = sprite->TextureRect();
    if (!rect.Contains(local)) return false;
    const Vec2 at = (local - Vec2(rect.x, rect.y)) / rect.Size();
    return sprite->Picture()->Sample(uv.x + at.x * uv.w, uv.y + at.y * uv.h).a >= hitAlpha;
}

void Image::Paint(Painter& painter) const
{
    if (color.a <= 0) return;
    const Rect place = DrawnRect(), uv = sprite ? sprite->TextureRect() : Rect{0, 0, 1, 1};
    const Ref<Texture> texture = sprite ? sprite->Picture() : Ref<Texture>{};
    if (type == Type::Filled) {
        const float amount = engine::Clamp01(fillAmount);
        if (amount <= 0) return;
        if (fill == Fill::Radial360 && amount < 1)
            painter.Triangles(Sector(place, uv, amount, clockwise, color), {}, texture);
        else if (fill == Fill::Vertical)
            painter.Quad({place.x, place.y, place.w, place.h * amount}, {uv.x, uv.y, uv.w, uv.h * amount}, texture,
                         color);
        else if (fill == Fill::Horizontal)
            painter.Quad({place.x, place.y, place.w * amount, place.h}, {uv.x, uv.y, uv.w * amount, uv.h}, texture,
                         color);
        else
            painter.Quad(place, uv, texture, color);
        return;
    }
    if (type == Type::Tiled && sprite) {
        const Vec2 size = sprite->Pixels().Size();
        for (float y = 0; y < place.h; y += size.y)
            for (float x = 0; x < place.w; x += size.x) {
                const Vec2 part = glm::min(size, place.Size() - Vec2(x, y));
                painter.Quad({place.x + x, place.y + y, part.x, part.y},
                             {uv.x, uv.y, uv.w * part.x / size.x, uv.h * part.y / size.y}, texture, color);
            }
        return;
    }
    if (type != Type::Sliced || !sprite || !sprite->Slices().Any()) {
        painter.Quad(place, uv, texture, color);
        return;
    }
    const auto& b = sprite->Slices();
    const auto& m = sprite->Margin();
    const Vec2 pixels = sprite->Pixels().Size();
    const Rect whole{place.x - m.left, place.y - m.bottom, place.w + m.left + m.right, place.h + m.bottom + m.top};
    const float sx = std::min(1.0f, whole.w / std::max(b.left + b.right, 0.001f)),
                sy = std::min(1.0f, whole.h / std::max(b.bottom + b.top, 0.001f));
    const float x[] = {0, b.left * sx, whole.w - b.right * sx, whole.w},
                y[] = {0, b.bottom * sy, whole.h - b.top * sy, whole.h};
    const float u[] = {0, b.left / pixels.x, 1 - b.right / pixels.x, 1},
                v[] = {0, b.bottom / pixels.y, 1 - b.top / pixels.y, 1};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            if (row == 1 && column == 1 && !fillsCenter) continue;
            const Rect part{whole.x + x[column], whole.y + y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            if (part.w <= 0 || part.h <= 0) continue;
            painter.Quad(part,
                         {uv.x + uv.w * u[column], uv.y + uv.h * v[row], uv.w * (u[column + 1] - u[column]),
                          uv.h * (v[row + 1] - v[row])},
                         texture, color);
        }
}

void RawImage::Paint(Painter& painter) const
{
    if (color.a > 0) painter.Quad(Pose().LocalRect(), uv, texture, color);
}

void Shape::Paint(Painter& painter) const { painter.Triangles(triangles, {}, texture); }

void Text::SetValue(std::string_view text)
{
    if (source == text) return;
    source = shown = text;
    ++written;
}

void Text::SetShown(std::string_view translated)
{
    if (shown != translated) shown = translated;
}

engine::TextStyle Text::Style() const
{
    engine::TextStyle style;
    style.font = font;
    style.size = float(fontSize);
    style.bold = bold;
    style.italic = italic;
    style.color = color;
    style.column = (int(alignment) % 3 - 1) * (mirrored ? -1 : 1);
    style.row = int(alignment) / 3 - 1;
    style.wrap = wraps;
    style.clip = !overflowsDown;
    style.lineSpacing = lineSpacing;
    style.richText = richText && !foreign;
    if (bestFit) {
        style.bestFitMin = bestFitMin;
        style.bestFitMax = bestFitMax;
    }
    return style;
}

float Text::PreferredWidth() const
{
    engine::TextStyle style = Style();
    style.bestFitMin = style.bestFitMax = 0;
    return engine::MeasureText(AboutToShow(), style).x;
}

float Text::PreferredHeight() const
{
    engine::TextStyle style = Style();
    style.bestFitMin = style.bestFitMax = 0;
    return engine::MeasureText(AboutToShow(), style, Pose().LocalRect().w).y;
}

// A translation that needs more room than the text for which the box was made gets smaller, within reason. One that is
// far too long for its line takes another, where the box has room for it.
float Text::Shrinkage(const engine::TextStyle& style, Vec2 box) const
{
    constexpr float Smallest = 0.6f, StillFine = 0.75f, Margins = 0.08f;
    const float width = box.x;
    if (shown == source || style.bestFitMax > 0) return 1;
    const float meant = engine::MeasureText(source, style).x, needed = engine::MeasureText(shown, style).x;
    const float room = std::max(width * (1 - Margins), meant);
    const bool isLine = meant <= width || !wraps;
    if (!isLine || needed <= room) return 1;
    const float inOneLine = room / needed;
    for (float scale = 1; wraps && inOneLine < StillFine && scale > inOneLine + 0.05f; scale -= 0.1f) {
        engine::TextStyle smaller = style;
        smaller.size *= scale;
        const Vec2 size = engine::MeasureText(shown, smaller, width);
        if (size.x <= width && size.y <= box.y) return scale;
    }
    return std::max(inOneLine, Smallest);
}

void Text::Paint(Painter& painter) const
{
    if (shown.empty() || color.a <= 0) return;
    const Rect rect = Pose().LocalRect();
    engine::TextStyle style = Style();
    style.size *= Shrinkage(style, rect.Size());
    painter.Text(
        engine::LayOut(foreign ? CutToFit(shown, style, rect.w) : shown, style, rect.Size(), painter.PixelsPerUnit()),
        {rect.x, rect.y});
}

} // namespace ui
