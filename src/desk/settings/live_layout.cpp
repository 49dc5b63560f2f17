/*
 * Writes the default places, sizes and letter sizes of a settings page to the preferences as JSON,
 * unless some text is already stored under the same key. Nothing here reads the values back or
 * places anything by them.
 */
#include "desk/settings/live_layout.h"

#include "device/prefs.h"
#include "engine/data/record.h"
#include "engine/storage/preferences.h"

namespace {

constexpr const char* SavedAs = "VRK_SETTINGS_LIVE_LAYOUT_V21";

struct Pair {
    float x = 0, y = 0;
    RECORD(Pair, x, y)
};

// Upper left corners, y down, sizes and letters.
struct SettingsLiveData {
    // The other boxes lie within this one: it ends at 133.4 + 622.3 = 755.7, and the lowest, the
    // back button, at 672.1 + 77.6 = 749.7.
    Pair panelPosition{439.9f, 133.4f}, panelSize{452.6f, 622.3f}, musicPosition{472.9f, 147.2f}, musicSize{412, 88};
    int musicFont = 39;
    Pair soundPosition{472.9f, 245.5f}, soundSize{412, 88};
    int soundFont = 39;
    Pair controlsPosition{472.7f, 344}, controlsSize{412, 50};
    int controlsFont = 29;
    Pair proPosition{472.7f, 399.9f}, proSize{209.9f, 87};
    int proFont = 39;
    Pair precisePosition{679.8f, 397.6f}, preciseSize{203.4f, 89.9f};
    int preciseFont = 39;
    Pair loginPosition{475.5f, 511.8f}, loginSize{408.7f, 88};
    int loginFont = 39;
    Pair versionPosition{459, 603}, versionSize{439.6f, 31.1f};
    int versionFont = 22;
    Pair dataPosition{462, 636}, dataSize{440, 34};
    int dataFont = 20;
    Pair backPosition{563.3f, 672.1f}, backSize{227.8f, 77.6f};
    int backFont = 52;
    RECORD(SettingsLiveData, panelPosition, panelSize, musicPosition, musicSize, musicFont, soundPosition, soundSize,
           soundFont, controlsPosition, controlsSize, controlsFont, proPosition, proSize, proFont, precisePosition,
           preciseSize, preciseFont, loginPosition, loginSize, loginFont, versionPosition, versionSize, versionFont,
           dataPosition, dataSize, dataFont, backPosition, backSize, backFont)
};

} // namespace

void StoreSettingsPlaces()
{
    // Any stored text is left as it is, so new defaults above do not reach a device that already
    // has one. A missing text and an empty one count the same.
    if (!engine::Preferences::GetString(SavedAs).empty()) return;
    VRXPrefsV1::SetString(SavedAs, engine::ToJson(SettingsLiveData{}));
    VRXPrefsV1::Save();
}
