#include "match/panels/exit_layout.h"

#include "device/doors.h"
#include "engine/data/text.h"
#include "match/layout/saved_record.h"
#include "match/presentation/match_page.h"

#include <algorithm>
#include <cmath>

using engine::Rect;
using engine::Vec2;

namespace {

constexpr float Aspect = 2.045f, LeastScale = 0.35f, MostScale = 2.2f;
constexpr float Margin = 8, Rim = 5, Smallest = 8; // pixels: around the popup, inside it, and of a piece

// Texts and buttons keep to the picture's free part, whatever was saved for them.
struct Column {
    std::string_view id;
    float left, right, top, height; // a height of 0: as the layout has it
};
constexpr Column Columns[] = {{"question", 0.47f, 0.95f, 0, 0},
                              {"warning", 0.47f, 0.95f, 0, 0},
                              {"leave", 0.47f, 0.655f, 0.79f, 0.095f},
                              {"cancel", 0.675f, 0.86f, 0.79f, 0.095f}};

void Take(ExitElementState& mine, const ExitElementState& saved)
{
    const std::string id = mine.id;
    mine = saved;
    mine.id = id;
    mine.opacity = engine::Clamp01(saved.opacity);
}

float UsableScale(float scale) { return std::clamp(scale > 0 ? scale : 1, LeastScale, MostScale); }

// At least as large as a piece that can be seen, and wholly within its popup.
void Keep(float& at, float& size, float popup)
{
    size = std::min(std::max(popup - 2 * Rim, 1.0f), std::max(size, Smallest));
    at = std::max(std::min(at, popup - Rim - size), Rim);
}

} // namespace

ExitPopupLayoutFile ExitPopupLayoutFile::BuiltIn(float height)
{
    const auto letters = [&](float share, float least) { return int(std::max(std::nearbyint(height * share), least)); };
    const int button = letters(0.035f, 18);
    ExitPopupLayoutFile layout;
    layout.elements = {{"title", "Title - Leaving Match", 0.31f, 0.002f, 0.38f, 0.112f, 1, letters(0.043f, 22)},
                       {"question", "Question", 0.335f, 0.2f, 0.6f, 0.27f, 1, letters(0.057f, 18)},
                       {"warning", "Warning", 0.372f, 0.49f, 0.58f, 0.1f, 1, letters(0.039f, 18)},
                       {"leave", "Leave Match Button", 0.365f, 0.805f, 0.185f, 0.075f, 1, button},
                       {"cancel", "Cancel Button", 0.585f, 0.805f, 0.185f, 0.075f, 1, button},
                       {"close", "Close X Button", 0.914f, 0, 0.084f, 0.148f, 1, 32}};
    return layout;
}

ExitPopupLayoutFile ExitPopupLayoutFile::ForScreen(float height)
{
    ExitPopupLayoutFile layout = BuiltIn(height);
    const auto saved = ReadSaved<ExitPopupLayoutFile>(SavedAt);
    if (!saved) return layout;
    layout.popupOffsetX = saved->popupOffsetX;
    layout.popupOffsetY = saved->popupOffsetY;
    layout.popupScaleX = UsableScale(saved->popupScaleX);
    layout.popupScaleY = UsableScale(saved->popupScaleY);
    layout.dimOpacity = std::clamp(saved->dimOpacity, 0.0f, 0.95f);
    layout.textDurationSeconds = std::clamp(saved->textDurationSeconds, 0.0f, 10.0f);
    for (const ExitElementState& other : saved->elements)
        for (ExitElementState& mine : layout.elements)
            if (engine::EqualIgnoringCase(mine.id, other.id)) Take(mine, other);
    return layout;
}

const ExitElementState& ExitPopupLayoutFile::Element(std::string_view id) const
{
    return *std::ranges::find(elements, id, &ExitElementState::id);
}
ExitElementState& ExitPopupLayoutFile::Element(std::string_view id)
{
    return *std::ranges::find(elements, id, &ExitElementState::id);
}

Rect ExitPopupLayoutFile::PopupOn(Vec2 screen) const
{
    const float width = std::min({0.73f * screen.x, 1180.0f, 0.58f * screen.y * Aspect});
    Vec2 size = Vec2(width * popupScaleX, width / Aspect * popupScaleY);
    const float room = IsPhone() ? screen.x : MatchPage().game.w; // a desk's game has a frame
    size *= std::min({1.0f, (room - 2 * Margin) / size.x, (screen.y - 2 * Margin) / size.y});
    const Vec2 wanted = (screen - size) * 0.5f + Vec2(popupOffsetX, popupOffsetY);
    const Vec2 at = glm::max(glm::min(wanted, screen - size - Margin), Vec2(Margin, Margin));
    return {at.x, at.y, size.x, size.y};
}

Rect ExitPopupLayoutFile::PlaceOf(std::string_view id, Vec2 popup) const
{
    const ExitElementState& element = Element(id);
    Rect place{element.x * popup.x, element.y * popup.y, element.width * popup.x, element.height * popup.y};
    for (const Column& column : Columns) {
        if (column.id != id) continue;
        place.x = column.left * popup.x;
        place.w = (column.right - column.left) * popup.x;
        if (column.height <= 0) continue;
        place.y = column.top * popup.y;
        place.h = column.height * popup.y;
    }
    Keep(place.x, place.w, popup.x);
    Keep(place.y, place.h, popup.y);
    return place;
}
