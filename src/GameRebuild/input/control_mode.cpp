#include "GameRebuild/input/control_mode.h"

#include "app/prefs.h"
#include "engine/storage/preferences.h"

#include <algorithm>

using engine::Preferences;

namespace {

constexpr std::string_view ModeKey = "VRX_MOBILE_CONTROL_MODE_PROPLUS_V1", LegacyKey = "VRX_MOBILE_CONTROL_PRO_V122565",
                           TapAimKey = "VRX_MOBILE_TAP_AIM_V1", DragAimKey = "VRX_MOBILE_DRAG_AIM_V1";

void Toggle(std::string_view key)
{
    VRXPrefsV1::SetInt(key, Preferences::GetInt(key, 1) == 0);
    VRXPrefsV1::Save();
}

} // namespace

int VRXMobileControlProV122565::Mode()
{
    if (Preferences::Has(ModeKey)) return std::clamp(Preferences::GetInt(ModeKey, Pro), int(Precise), int(PlusPro));
    return Preferences::GetInt(LegacyKey, 1) == 1 ? Pro : Precise; // an older setting knew two modes
}

void VRXMobileControlProV122565::SetMode(int mode)
{
    VRXPrefsV1::SetInt(ModeKey, std::clamp(mode, int(Precise), int(PlusPro)));
    VRXPrefsV1::SetInt(LegacyKey, mode > Precise);
    VRXPrefsV1::Save();
}

bool VRXMobileControlProV122565::TapAimEnabled() { return Preferences::GetInt(TapAimKey, 1) != 0; }
bool VRXMobileControlProV122565::DragAimEnabled() { return Preferences::GetInt(DragAimKey, 1) != 0; }
void VRXMobileControlProV122565::ToggleTapAim() { Toggle(TapAimKey); }
void VRXMobileControlProV122565::ToggleDragAim() { Toggle(DragAimKey); }
