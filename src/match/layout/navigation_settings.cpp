/*
 * Carries the places of four navigation pieces between single preferences and the layout's states.
 * Read adds to the file what differs from the usual place, and Write takes such moves out of the
 * file and stores them as numbers. Both work with the distance from the usual place in Parts, so
 * the two must keep the same signs and the same table.
 */
#include "match/layout/navigation_settings.h"

#include "device/prefs.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <cmath>
#include <utility>

using engine::Preferences;
using State = UnifiedLayout::ElementState;

namespace {

const std::string Prefix = "VRX.TopPlayers.Nav.V114P.";
constexpr struct {
    const char *name, *piece; // not every page has a button for the full screen
    float x, y, scale;
    bool hasSpacing;
} Parts[] = {{"Left", "VRX PREV PAGE V2", 38, 229, 1, true},
             {"Right", "VRX NEXT PAGE V2", 1212, 228, 1, true},
             {"Fullscreen", "DONOR FULLSCREEN TOGGLE", 1125, -42, 1, false},
             {"Timer", "DONOR GMT TIMER", 1175, 52, 1, false}};
constexpr float Spacing = 81;
// Limits x to -60 through 1310 and y to -190 through 570. The usual places in Parts must lie
// within it, or clamping would make an untouched piece look moved.
constexpr engine::Rect Reach{-60, -190, 1370, 760}; // of a finger, on the narrowest phone

auto Find(UnifiedLayout::LayoutFile& file, const char* piece)
{
    // Matches the end of the key, since a saved key may have a path before the piece's name. The
    // first match is taken.
    return std::ranges::find_if(file.elements, [=](const State& state) { return state.key.ends_with(piece); });
}

// How far an author has moved a piece. A place that was written by hand counts from elsewhere and stays in the file.
float TakeWay(std::optional<float>& to, std::optional<float>& from)
{
    // Both values are taken out together or not at all. With 88 and 38 the way is 50; if either is
    // absent, both stay and the way is 0.
    return to && from ? *std::exchange(to, {}) - *std::exchange(from, {}) : 0;
}

} // namespace

void navigation_settings::Read(UnifiedLayout::LayoutFile& file)
{
    for (const auto& part : Parts) {
        const auto get = [&](const char* value, float usual) {
            return Preferences::GetFloat(Prefix + part.name + value, usual);
        };
        const float x = std::clamp(get("X", part.x), Reach.x, Reach.Right()),
                    y = std::clamp(get("Y", part.y), Reach.y, Reach.Top()),
                    scale = std::clamp(get("Scale", part.scale), 0.35f, 5.0f);
        if (x == part.x && y == part.y && scale == part.scale) continue;
        auto state = Find(file, part.piece);
        // The insertion may move the list's storage, so the iterator has to come from insert
        // itself.
        if (state == file.elements.end()) state = file.elements.insert(state, State{.key = part.piece});
        if (state->x) continue; // from before these settings were read
        state->x = x;
        state->builtX = part.x;
        // The settings count y downwards and the states upwards, hence the signs. For "Left" at
        // 250 instead of 229, y is -250 and builtY is -229, a way of -21; Write subtracts that and
        // gets 250 again.
        state->y = -y;
        state->builtY = -part.y;
        // A state with a width scale of its own keeps it, and the setting's scale is dropped.
        if (!state->sx) state->times = scale;
    }
}

void navigation_settings::Write(UnifiedLayout::LayoutFile& file)
{
    for (const auto& part : Parts) {
        const auto set = [&](const char* value, float to) { VRXPrefsV1::SetFloat(Prefix + part.name + value, to); };
        float x = part.x, y = part.y, scale = part.scale;
        if (const auto state = Find(file, part.piece); state != file.elements.end()) {
            x += TakeWay(state->x, state->builtX);
            y -= TakeWay(state->y, state->builtY);
            const float wide = std::abs(state->sx.value_or(1)), high = std::abs(state->sy.value_or(1));
            if (std::abs(wide - high) < 0.001f) { // else it was drawn out one way
                scale = state->times.value_or(wide);
                // An even scale moves entirely into the setting, so all five values leave the
                // state. An uneven one stays in the file, and the setting gets the usual scale.
                state->sx = state->sy = state->builtSx = state->builtSy = state->times = {};
            }
            // Once its place is taken out, a state that holds nothing but its key and given has no
            // more to say and goes. The iterator is not used after this.
            if (*state == State{.key = state->key, .given = state->given}) file.elements.erase(state);
        }
        set("X", x);
        set("Y", y);
        set("Scale", scale);
        if (part.hasSpacing) set("Spacing", Preferences::GetFloat(Prefix + part.name + "Spacing", Spacing));
    }
    VRXPrefsV1::Save();
}
