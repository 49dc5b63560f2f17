/*
 * Lays a packaged set of changes over the marked pieces of the match screen. ApplyPackagedLayout
 * reads the level's file, gathers the marked pieces once, and matches each entry to a piece
 * through Find. Apply then changes what the entry states, passing place, scale and turn to the
 * PoseOverlay instead of setting them on the object. Entries are applied in the file's order, so
 * of two for the same piece the later one wins where both state a value.
 */
#include "match/layout/inspector_layout.h"

#include "engine/data/log.h"
#include "engine/data/text.h"
#include "match/layout/design_element.h"
#include "match/layout/packaged_record.h"
#include "table/rules/levels.h"

#include <algorithm>
#include <cstdio>

using Bridge = VantrelGameplayInspectorBridgeV1;

namespace {

// The match writes these texts itself.
constexpr std::string_view OwnTexts[] = {"Player Level",   "Coin Count",           "Player Name",  "Player Match Score",
                                         "Opponent Level", "Opponent Match Score", "Winner Count", "Bot Name",
                                         "Timer",          "Match Score Dash"};

Ref<RuntimeDesignElement> Find(const std::vector<Ref<RuntimeDesignElement>>& all, const Bridge::ElementState& state)
{
    // The ids of all pieces are compared before any name is, so a piece that merely shares the
    // name can't win over the one with the right id. Of several pieces with the same name the
    // first is taken.
    for (const auto& element : all)
        if (!state.designId.empty() && element->DesignId() == state.designId) return element;
    for (const auto& element : all)
        if (!state.objectName.empty() && engine::EqualIgnoringCase(element->Owner().Name(), state.objectName))
            return element;
    return {};
}

void Apply(RuntimeDesignElement& element, const Bridge::ElementState& s, PoseOverlay& places)
{
    Object& object = element.Owner();
    if (s.active) object.SetActive(*s.active);
    // Unlike the other values, a lock that isn't stated is cleared and not left as it was.
    element.locked = s.locked.value_or(false);
    // Whatever the entry leaves out of the pose comes from places.Built, not from the object's
    // present transform. An entry with just a position therefore also brings back the built scale
    // and turn.
    LocalPose wanted = places.Built(object);
    if (s.localPosition) wanted.position = *s.localPosition;
    if (s.localScale) wanted.scale = *s.localScale;
    if (s.rotationZ) wanted.rotation = engine::TurnZ(*s.rotationZ);
    // An entry that states none of the three must not call Place, or it would ask for the built
    // pose and undo an earlier placing.
    if (s.localPosition || s.localScale || s.rotationZ) places.Place(&object, wanted);
    if (s.sortingOrder) element.SetSortingOrder(*s.sortingOrder);
    if (const auto picture = object.Get<SpriteRenderer>()) {
        // The file tells whether the picture is shown, forcedOff the opposite, hence the negation.
        if (s.rendererEnabled) picture->forcedOff = !*s.rendererEnabled;
        if (s.alpha) picture->color.a = engine::Clamp01(*s.alpha);
        if (s.flipX) picture->flipX = *s.flipX;
        if (s.flipY) picture->flipY = *s.flipY;
    }
    if (const auto text = object.Get<engine::WorldText>()) {
        // This comparison is exact, while Find ignores case. For the match's own texts just the
        // wording is kept from the file; their size below still applies.
        if (s.text && std::ranges::find(OwnTexts, object.Name()) == std::end(OwnTexts)) text->SetText(*s.text);
        // 0 means that no size is stated.
        if (s.textCharacterSize > 0) text->characterSize = s.textCharacterSize;
    }
}

} // namespace

std::string Bridge::InspectorResourcePath(int level)
{
    char path[80];
    // NearestVenue comes first, so the path names a venue even for a level that is none. The
    // number has at least two digits: venue 5 gives "InspectorLayout_Level_05".
    std::snprintf(path, sizeof path, "VRXUnifiedMobileInspectorLayouts/InspectorLayout_Level_%02d",
                  rules::NearestVenue(level));
    return path;
}

void Bridge::ApplyPackagedLayout(int level, PoseOverlay& places)
{
    const std::string path = InspectorResourcePath(level),
                      about = "mode=MOBILE level=" + std::to_string(level) + " resource=" + path;
    const auto layout = ReadPackaged<LayoutFile>(path, "VRX_UI_V9_LAYOUT_MISSING " + about, path + ": ");
    if (!layout) return;
    if (!layout->elements.empty()) {
        const auto all = engine::FindAll<RuntimeDesignElement>(true);
        for (const ElementState& state : layout->elements)
            if (const auto element = Find(all, state)) Apply(*element, state, places);
    }
    engine::LogInfo({"VRX_UI_V9_LOADED=MOBILE level=", level, " resource=", path});
}
