#include "engine/core/object.h"
#include "engine/graphics/batch.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/screen.h"
#include "engine/text/font.h"

namespace engine {

namespace {

int Column(Anchor anchor) { return int(anchor) % 3 - 1; }
int Row(Anchor anchor) { return int(anchor) / 3 - 1; }

} // namespace

void WorldText::SetText(std::string_view text)
{
    if (source == text) return;
    source = shown = text;
    ++written;
}

void WorldText::SetShown(std::string_view translated)
{
    if (shown != translated) shown = translated;
}

TextStyle WorldText::Style() const
{
    TextStyle style;
    style.font = font;
    style.size = float(fontSize) * characterSize * 0.1f;
    style.bold = bold;
    style.italic = italic;
    style.color = color;
    style.column = Column(alignment);
    style.wrap = false;
    style.lineSpacing = lineSpacing;
    style.richText = richText;
    return style;
}

// A point in the text's own space is where its anchor stands.
Vec2 WorldText::Corner(Vec2 size) const
{
    const float x = Column(anchor) < 0 ? 0 : Column(anchor) > 0 ? -size.x : -size.x / 2;
    const float y = Row(anchor) < 0 ? -size.y : Row(anchor) > 0 ? 0 : -size.y / 2;
    return {x, y};
}

Bounds WorldText::Bounds() const
{
    const Vec2 size = MeasureText(shown, Style()), corner = Corner(size);
    const Vec3 scale = Pose().LossyScale();
    const Vec3 center = Pose().PointToWorld(Vec3(corner + size * 0.5f, 0));
    return {center, Vec3(size, 0) * glm::abs(scale)};
}

void WorldText::Draw(Batch& batch) const
{
    if (shown.empty() || color.a <= 0) return;
    const Ref<Camera> camera = Camera::Main();
    const float pixelsPerUnit =
        camera ? float(Screen::Height()) / (2 * camera->halfHeight) * std::abs(Pose().LossyScale().y) : 100;
    const TextStyle style = Style();
    const Vec2 size = MeasureText(shown, style);
    const TextLayout& layout = LayOut(shown, style, size, pixelsPerUnit);
    const Vec2 corner = Corner(size);
    const Mat4& m = Pose().LocalToWorld();
    for (const GlyphQuad& q : layout.quads) {
        const Color32 tint = ToBytes(q.color);
        const auto at = [&](float x, float y, float u, float v) {
            return BatchVertex{
                Vec3(m * Vec4(corner.x + x + (y - q.place.y) * q.slant, corner.y + y, 0, 1)), {u, v}, tint};
        };
        batch.Quad({at(q.place.x, q.place.y, q.uv.x, q.uv.y), at(q.place.x, q.place.Top(), q.uv.x, q.uv.Top()),
                    at(q.place.Right(), q.place.Top(), q.uv.Right(), q.uv.Top()),
                    at(q.place.Right(), q.place.y, q.uv.Right(), q.uv.y)},
                   GlyphPage(q.page));
    }
}

} // namespace engine
