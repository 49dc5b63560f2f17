#include "device/control_mode.h"

#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/storage/preferences.h"

#include <algorithm>

using engine::Preferences;

namespace {

void Toggle(std::string_view key)
{
    VRXPrefsV1::SetInt(key, Preferences::GetInt(key, 1) == 0);
    VRXPrefsV1::Save();
}

} // namespace

int VRXMobileControlProV122565::Mode()
{
    if (Preferences::Has(prefs::ControlMode))
        return std::clamp(Preferences::GetInt(prefs::ControlMode, Pro), int(Precise), int(PlusPro));
    return Preferences::GetInt(prefs::OlderControlMode, 1) == 1 ? Pro : Precise; // an older setting knew two modes
}

void VRXMobileControlProV122565::SetMode(int mode)
{
    VRXPrefsV1::SetInt(prefs::ControlMode, std::clamp(mode, int(Precise), int(PlusPro)));
    VRXPrefsV1::SetInt(prefs::OlderControlMode, mode > Precise);
    VRXPrefsV1::Save();
}

bool VRXMobileControlProV122565::TapAimEnabled() { return Preferences::GetInt(prefs::TapAim, 1) != 0; }
bool VRXMobileControlProV122565::DragAimEnabled() { return Preferences::GetInt(prefs::DragAim, 1) != 0; }
void VRXMobileControlProV122565::ToggleTapAim() { Toggle(prefs::TapAim); }
void VRXMobileControlProV122565::ToggleDragAim() { Toggle(prefs::DragAim); }
