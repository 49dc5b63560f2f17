/*
 * Stacks the banners under the divider after each frame's updates and pushes the lower groups down
 * if they would be in the way. Trouble is asked first, so a wrong setup moves nothing. Pieces may
 * have different parents, so edges are measured and shifts are given in units of their common
 * root. The order matters: the divider's edge places the first banner, each banner the next, and
 * the last one the groups.
 */
#include "desk/banner_line.h"

#include "engine/data/log.h"
#include "engine/ui/build.h"
#include "kit/layers.h"

#include <algorithm>
#include <cmath>

using engine::Color;
using engine::Object;
using engine::Ref;

namespace {

Ref<Object> RootOf(const Ref<Object>& piece)
{
    Ref<Object> root = piece;
    while (root && root->Parent()) root = root->Parent();
    return root;
}

// Upper and lower edge in the canvas's units, whatever stands between.
struct Edges {
    float top, bottom;
};
// Needs a piece with a parent, since the root is sought from there.
Edges EdgesOf(const Object& piece)
{
    const Ref<Object> root = RootOf(piece.Parent());
    // Starts inside out, so the first corner sets both edges. Taking every corner makes it right
    // for turned or scaled pieces as well.
    Edges edges{-1e9f, 1e9f};
    for (const engine::Vec3& corner : piece.transform.WorldCorners()) {
        const float y = root->transform.PointToLocal(corner).y;
        edges = {std::max(edges.top, y), std::min(edges.bottom, y)};
    }
    return edges;
}

void Shift(Object& piece, float up)
{
    // Smaller ways are skipped, so rounding in the measurements doesn't nudge a piece frame after
    // frame.
    constexpr float Least = 0.05f;
    if (std::abs(up) < Least) return;
    const Ref<Object> root = RootOf(piece.Parent());
    // The difference of two points leaves the root's scale and turn in the way but takes its
    // position out.
    const engine::Vec3 way = root->transform.PointToWorld({0, up, 0}) - root->transform.PointToWorld({0, 0, 0});
    piece.transform.SetPosition(piece.transform.Position() + way);
}

// Asks about the hierarchy, not about areas on the screen: if one holds the other, moving it would
// drag the other along.
bool Overlaps(const Object& a, const Object& b) { return a.IsBelow(b) || b.IsBelow(a); }

// Follows the mouse up and down.
class Draggable final : public engine::Component, public ui::PointerTarget {
public:
    bool TakesDrag() const override { return true; }
    void Drag(const ui::PointerEvent& event) override
    {
        // Both ends of the step are converted and then subtracted, which gives the way in the
        // parent's units at any scale of the canvas. Only y is used.
        const Object& parent = *Owner().Parent();
        const float way =
            (ui::ScreenToLocal(parent, event.position) - ui::ScreenToLocal(parent, event.position - event.delta)).y;
        Owner().transform.SetAnchoredPosition(Owner().transform.AnchoredPosition() + engine::Vec2(0, way));
    }
};

} // namespace

const char* PoolWeeklyTop3UnderLineV11::Trouble() const
{
    if (!divider || std::ranges::any_of(banners, [](const auto& banner) { return !banner; }))
        return "Assign divider and all three TOP banners first.";
    for (const auto& banner : banners) {
        if (Overlaps(*banner, *divider)) return "Divider and banners must be separate UI regions.";
        if (RootOf(banner) != RootOf(divider)) return "Divider and all banners must belong to the same root Canvas.";
    }
    // Empty entries are allowed here, unlike among the banners.
    for (const auto& group : lowerUiGroups) {
        if (!group) continue;
        if (Overlaps(*group, *divider)) return "A lower UI group may not include the divider.";
        if (std::ranges::any_of(banners, [&](const auto& banner) { return Overlaps(*group, *banner); }))
            return "Lower UI groups must not include TOP banners or their parents.";
    }
    return nullptr;
}

bool PoolWeeklyTop3UnderLineV11::ApplyLayout()
{
    const char* const trouble = Trouble();
    // Told once, not in each frame. `told` is cleared when nothing is wrong, so a later trouble is
    // reported again, but one that directly replaces another is not.
    if (trouble && !told) engine::LogError("[TOP3 V11] " + std::string(trouble));
    told = trouble;
    if (trouble) return false;

    // With the divider's lower edge at 308, banners 64 high and the default gaps, the banners'
    // upper edges come to 303, 235 and 167.
    float y = EdgesOf(*divider).bottom - gapBelowDivider;
    for (const auto& banner : banners) {
        Shift(*banner, y - EdgesOf(*banner).top);
        // Measured again after the shift, because Shift may have left out a tiny way.
        y = EdgesOf(*banner).bottom - gapBetweenBanners;
    }
    // Takes back the gap that the loop has subtracted after the last banner. In the example above
    // y is 99, so the groups may begin at 99 + 4 - 7 = 96.
    const float end = y + gapBetweenBanners - gapBeforeResults;
    const auto groups = OuterGroups();
    float highest = -1e9f;
    for (const auto& group : groups) highest = std::max(highest, EdgesOf(*group).top);
    // One way for all groups keeps their distances. A highest edge at -30 with `end` at 96 moves
    // nothing; with `end` at -34 they go down by 4. When the divider goes up again, they stay
    // where they are.
    for (const auto& group : groups) Shift(*group, std::min(end - highest, 0.0f));
    for (const auto& window : avatarWindows)
        if (window) window->GetOrAdd<ui::RectMask>();
    return true;
}

// A group that lies in another one moves with that.
std::vector<Ref<Object>> PoolWeeklyTop3UnderLineV11::OuterGroups() const
{
    std::vector<Ref<Object>> outer;
    for (const auto& group : lowerUiGroups) {
        // An inner group would otherwise be shifted twice, once with its holder and once by
        // itself. The search in `outer` likewise keeps a group that is listed twice from moving
        // twice.
        const auto holdsIt = [&](const auto& other) { return other && other != group && group->IsBelow(*other); };
        if (group && std::ranges::none_of(lowerUiGroups, holdsIt) && std::ranges::find(outer, group) == outer.end())
            outer.push_back(group);
    }
    return outer;
}

void PoolWeeklyTop3UnderLineV11::OpenScene()
{
    constexpr float Width = 942, Height = 64;
    const auto canvas =
        ui::CreateCanvas("BANNER LINE", ui::Canvas::Scaling::Expand, {1920, 1080}, kit::layer::BannerLine);
    const Ref<Object> page(&canvas->Owner());
    const auto made = ui::Build(page, {{"GROUND", ui::Picture{"DeskHome/Ground"}, ui::Fill{}},
                                       {"LINE", ui::Box{engine::Clear, ui::Touchable}, ui::Centre{0, 330, 1350, 44}},
                                       {"RANKING", ui::Box{Color::Hex(0x143a78)}, ui::Centre{0, -180, 1350, 300}},
                                       {"CHAT", ui::Box{Color::Hex(0x0d2650)}, ui::Centre{0, -420, 1350, 140}}});
    ui::Build(made[1],
              {"STROKE", ui::Box{Color::Hex(0xa0ccff)}, ui::Exactly{{0, 0}, {1, 0}, {0.5f, 0}, {0, 0}, {0, 3}}});
    ui::Build(made[1], {"HINT", ui::Label{"Drag this line up and down", 24, ui::Bold}, ui::Fill{0, 6, 0, 0}});
    made[1]->Add<Draggable>();
    const auto layout = page->Add<PoolWeeklyTop3UnderLineV11>();
    layout->divider = made[1];
    layout->lowerUiGroups = {made[2], made[3]};
    // The banners are all built in the middle; ApplyLayout gives them their heights.
    for (size_t i = 0; i < layout->banners.size(); ++i) {
        layout->banners[i] = ui::Build(
            page, {"BANNER", ui::Picture{"VantrelWeeklyTop3/WeeklyBannerStackedTop" + std::to_string(i + 1) + "V5"},
                   ui::Centre{0, 0, Width, Height}});
        const auto window =
            ui::Build(layout->banners[i], {"AVATAR WINDOW", ui::Empty{}, ui::Centre{244.5f, 0, 43, 43}});
        // Larger than its window of 43 by 43, so the mask that ApplyLayout adds has something to
        // cut.
        ui::Build(window, {"AVATAR", ui::Fitted("VantrelGlobalStart/DonorPreloader/23"), ui::Centre{0, 8, 80, 120}});
        layout->avatarWindows.push_back(window);
    }
    for (const auto& [piece, words] :
         {std::pair(layout->banners[0], "WEEKLY TOP 3"), {made[2], "TOP PLAYERS"}, {made[3], "CHAT"}})
        ui::Build(piece, {"CAPTION", ui::Label{words, 28, ui::Bold}, ui::Fill{}});
}
