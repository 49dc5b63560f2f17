#include "GameRebuild/presentation/match_page.h"

#include "engine/graphics/screen.h"

#include <algorithm>

namespace {

constexpr float DrawnWidth = 2400, ClosedWidth = 1965, Height = 1080;
// The middle of the screen in world units from the table's: as drawn the right strip is the wider one.
constexpr float MiddleAsDrawn = 0.26f, MiddleClosed = -0.06f;

} // namespace

MatchPage::MatchPage()
{
    const float screenWidth = float(engine::Screen::Width());
    scale = std::min(float(engine::Screen::Height()) / Height, screenWidth / ClosedWidth);
    width = screenWidth / scale;
    open = engine::Clamp01((width - ClosedWidth) / (DrawnWidth - ClosedWidth));
}

engine::Rect MatchPage::Place(const engine::Rect& place, float inset) const
{
    const float nearer = inset * (1 - open), top = (float(engine::Screen::Height()) - Height * scale) / 2;
    const float x = place.x < 0 ? width + place.x + nearer : place.x - nearer;
    return {x * scale, top + place.y * scale, place.w * scale, place.h * scale};
}

float MatchPage::WorldX(float x, float inset) const
{
    return (Place({x, 0, 0, 0}, inset).x / scale - width / 2) / UnitsPerWorldUnit + ViewCenterX();
}

float MatchPage::ViewCenterX() const { return engine::Lerp(MiddleClosed, MiddleAsDrawn, open); }
