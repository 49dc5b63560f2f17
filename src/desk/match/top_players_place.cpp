/*
 * Loads and stores one place and size in the preferences; what is read is clamped to the struct's
 * limits.
 */
#include "desk/match/top_players_place.h"

#include "device/prefs.h"
#include "engine/storage/preferences.h"

#include <algorithm>

using engine::Preferences;

namespace {

constexpr const char *X = "VRX_GAME_TOP_PLAYERS_F11_X_VRXTOP_V4", *Y = "VRX_GAME_TOP_PLAYERS_F11_Y_VRXTOP_V4",
                     *Size = "VRX_GAME_TOP_PLAYERS_F11_SCALE_VRXTOP_V4";

} // namespace

TopPlayersPlace TopPlayersPlace::Saved()
{
    // Without stored values this gives 0, 0 and 1, the same as a place made by default.
    return {std::clamp(Preferences::GetFloat(X, 0), -Farthest, Farthest),
            std::clamp(Preferences::GetFloat(Y, 0), -Farthest, Farthest),
            std::clamp(Preferences::GetFloat(Size, 1), Smallest, Largest)};
}

void TopPlayersPlace::Save() const
{
    VRXPrefsV1::SetFloat(X, x);
    VRXPrefsV1::SetFloat(Y, y);
    VRXPrefsV1::SetFloat(Size, size);
    VRXPrefsV1::Save();
}
