#include "desk/profile/visible_part.h"

#include <algorithm>
#include <map>

using engine::Rect;

namespace {

// A grid of samples is enough: a part that is moved by hand needs no exact edge.
Rect Look(const engine::Texture& texture, const Rect& cut)
{
    constexpr int Cells = 48;
    constexpr float SeenFrom = 0.05f, Least = 0.02f;
    int left = Cells, right = -1, low = Cells, high = -1;
    for (int row = 0; row < Cells; ++row)
        for (int column = 0; column < Cells; ++column) {
            const float u = (cut.x + cut.w * (float(column) + 0.5f) / Cells) / float(texture.Width()),
                        v = (cut.y + cut.h * (float(row) + 0.5f) / Cells) / float(texture.Height());
            if (texture.Sample(u, v).a <= SeenFrom) continue;
            left = std::min(left, column);
            right = std::max(right, column);
            low = std::min(low, row);
            high = std::max(high, row);
        }
    const auto share = [](int cell) { return engine::Clamp01(float(cell) / Cells); };
    const Rect seen{share(left - 1), share(low - 1), share(right + 2) - share(left - 1),
                    share(high + 2) - share(low - 1)};
    return seen.w > Least && seen.h > Least ? seen : Rect{0, 0, 1, 1};
}

} // namespace

Rect VisiblePart(const engine::Ref<engine::Sprite>& picture)
{
    if (!picture || !picture->Picture() || !picture->Picture()->HasPixels()) return {0, 0, 1, 1};
    static std::map<const engine::Sprite*, std::pair<engine::Ref<engine::Sprite>, Rect>> known;
    auto& [sprite, seen] = known[&*picture];
    if (sprite != picture) {
        sprite = picture;
        seen = Look(*picture->Picture(), picture->Pixels());
    }
    return seen;
}
