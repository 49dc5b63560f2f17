#include "match/presentation/match_page.h"

#include "device/doors.h"
#include "engine/graphics/screen.h"

#include <algorithm>

using engine::Rect;

namespace {

constexpr float DrawnWidth = 2400, ClosedWidth = 1965, Height = 1080;
// The middle of the screen in world units from the table's: as drawn the right strip is the wider one.
constexpr float MiddleAsDrawn = 0.26f, MiddleClosed = -0.06f;

constexpr Rect DeskFrame{140, 12, 1640, 1008};
constexpr float DeskWidth = 1920, DeskHeight = 1080, DeskPixelsPerWorldUnit = 162;

Rect AtDesk(const Rect& place)
{
    const float unit = MatchPage::DeskUnit(), left = (float(engine::Screen::Width()) - DeskWidth * unit) / 2;
    const float x = place.x < 0 ? DeskWidth + place.x : place.x;
    return {left + x * unit, (place.y - MatchPage::scrolled) * unit, place.w * unit, place.h * unit};
}

} // namespace

float MatchPage::DeskUnit()
{
    return std::min(float(engine::Screen::Width()) / DeskWidth, float(engine::Screen::Height()) / DeskHeight);
}

MatchPage::MatchPage()
{
    if (IsPhone()) {
        game = {0, 0, float(engine::Screen::Width()), float(engine::Screen::Height())};
        scale = unit = std::min(game.h / Height, game.w / ClosedWidth);
    } else {
        game = AtDesk(DeskFrame);
        unit = DeskUnit();
        scale = unit * DeskPixelsPerWorldUnit / UnitsPerWorldUnit;
    }
    width = game.w / scale;
    open = engine::Clamp01((width - ClosedWidth) / (DrawnWidth - ClosedWidth));
}

Rect MatchPage::Place(const Rect& place, float inset) const
{
    const float nearer = inset * (1 - open), top = (game.h - Height * scale) / 2;
    const float x = place.x < 0 ? width + place.x + nearer : place.x - nearer;
    return {game.x + x * scale, game.y + top + place.y * scale, place.w * scale, place.h * scale};
}

Rect MatchPage::OnPage(const Rect& place, float inset) const { return IsPhone() ? Place(place, inset) : AtDesk(place); }

float MatchPage::WorldX(float x, float inset) const
{
    return ((Place({x, 0, 0, 0}, inset).x - game.x) / scale - width / 2) / UnitsPerWorldUnit + ViewCenterX();
}

bool MatchPage::IsInGame(engine::Vec2 screen) const
{
    const float edge = IsPhone() ? game.h / 100 : 0;
    const Rect free{game.x + edge, game.y + edge, game.w - 2 * edge, game.h - 2 * edge};
    return free.Contains({screen.x, float(engine::Screen::Height()) - screen.y});
}

float MatchPage::ViewCenterX() const { return IsPhone() ? engine::Lerp(MiddleClosed, MiddleAsDrawn, open) : 0; }
