#include "languages/reading_order.h"

#include "languages/language_selector.h"

#include <algorithm>

using engine::Object;
using engine::Ref;

namespace {

void ChangeSides(Object& piece)
{
    engine::Transform& place = piece.transform;
    const engine::Vec2 low = place.AnchorMin(), high = place.AnchorMax(), pivot = place.Pivot(),
                       at = place.AnchoredPosition();
    place.SetAnchors({1 - high.x, low.y}, {1 - low.x, high.y});
    place.SetPivot({1 - pivot.x, pivot.y});
    place.SetAnchoredPosition({-at.x, at.y});
}

} // namespace

void ReadingOrder::LateUpdate()
{
    const bool fromRight = VantrelGlobalLanguageSelectorV172::CurrentLanguageIsRtl();
    if (!fromRight && turned.empty()) return;
    std::erase_if(turned, [](const Ref<Object>& piece) { return !piece; });
    for (const auto& piece : Owner().Children()) {
        const auto known = std::ranges::find(turned, piece);
        const bool isTurned = known != turned.end();
        if (isTurned == fromRight || !piece->transform.IsRect()) continue;
        ChangeSides(*piece);
        if (isTurned)
            turned.erase(known);
        else
            turned.push_back(piece);
    }
}
