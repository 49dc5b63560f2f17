#include "game/texts_on_screen.h"

#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "engine/ui/painter.h"

#include <algorithm>
#include <regex>

using engine::Rect;
using engine::Vec2;

namespace {

Rect Intersect(const Rect& a, const Rect& b)
{
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::min(a.Right(), b.Right()) - x, std::min(a.Top(), b.Top()) - y};
}

size_t LettersOf(const ui::Text& text)
{
    static const std::regex tag("</?(b|color[^>]*)>");
    const std::string words = text.Style().richText ? std::regex_replace(text.Shown(), tag, "") : text.Shown();
    size_t count = 0;
    for (size_t at = 0; at < words.size();)
        if (const char32_t c = engine::NextCharacter(words, at); c > ' ' && c != 0xA0 && c != 0x3000) ++count;
    return count;
}

// Notes what is painted instead of showing it.
class Reader final : public ui::Painter {
public:
    using Painter::Painter;
    std::vector<SeenText> texts;

    void Text(const engine::TextLayout& layout, Vec2 corner) override
    {
        const auto* text = dynamic_cast<const ui::Text*>(current);
        if (isSilhouette || !text || layout.quads.empty()) return;
        std::vector<Rect> letters;
        for (const auto& quad : layout.quads) letters.push_back(OnScreen(quad.place, corner));
        Rect ink = letters.front();
        for (const Rect& letter : letters) {
            const Vec2 low(std::min(ink.x, letter.x), std::min(ink.y, letter.y));
            ink = {low.x, low.y, std::max(ink.Right(), letter.Right()) - low.x,
                   std::max(ink.Top(), letter.Top()) - low.y};
        }
        if (Corner({0, 0}, {0, 0}, text->color).color.a < Faint) return;
        const Rect window = WindowOf(text->Owner());
        if (!window.Contains(ink.Center())) return; // scrolled away
        const size_t length = letters.size();
        texts.push_back({text->Owner().Name(), text->Shown(), ink, std::move(letters), length,
                         layout.fontSize * PixelsPerUnit(), length == LettersOf(*text)});
    }

    void Quad(const Rect& place, const Rect& uv, engine::Ref<engine::Texture> texture,
              const engine::Color& tint) override
    {
        if (isSilhouette || Corner({0, 0}, {0, 0}, tint).color.a < Faint) return;
        const Rect box = OnScreen(place, {0, 0});
        const auto covers = [&](const Rect& letter) {
            if (!box.Contains(letter.Center())) return false;
            const Vec2 at = (letter.Center() - Vec2(box.x, box.y)) / box.Size();
            return !texture || texture->Sample(uv.x + at.x * uv.w, uv.y + at.y * uv.h).a > 0.9f;
        };
        std::erase_if(texts, [&](SeenText& text) {
            return std::erase_if(text.letters, covers) > 0 && 2 * text.letters.size() < text.length;
        });
    }

private:
    static constexpr uint8_t Faint = 128;

    Rect OnScreen(const Rect& place, Vec2 corner) const
    {
        const Vec2 a(Corner(corner + Vec2(place.x, place.y), {0, 0}, {}).place),
            b(Corner(corner + Vec2(place.Right(), place.Top()), {0, 0}, {}).place);
        const Vec2 low = glm::min(a, b), high = glm::max(a, b);
        return {low.x, low.y, high.x - low.x, high.y - low.y};
    }
    static Rect WindowOf(const engine::Object& object)
    {
        Rect window{0, 0, float(engine::Screen::Width()), float(engine::Screen::Height())};
        for (auto above = object.Parent(); above; above = above->Parent())
            if (const auto mask = above->Get<ui::RectMask>(); (mask && mask->Enabled()) || above->Get<ui::ShapeMask>())
                window = Intersect(window, ui::ScreenBox(*above));
        return window;
    }
};

} // namespace

std::vector<SeenText> TextsOnScreen()
{
    std::vector<SeenText> texts;
    engine::Batch::Shared().HasPicturesOf([&](engine::Batch& batch) {
        Reader reader(batch);
        for (const auto& canvas : ui::Canvas::Overlays()) reader.PaintTree(canvas->Owner());
        texts = std::move(reader.texts);
    });
    return texts;
}
