#include "desk/shop/hover_settings.h"

#include "app/prefs.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <string>

namespace {

constexpr HoverSettings::Row Rows[size_t(HoverSetting::Count)] = {{"DUR", "Window: seconds", 0.24f, 0.05f, 1.2f},
                                                                  {"SLIDE", "Window: way", 34, 0, 180},
                                                                  {"CUE_SCALE", "Cue: size", 1.065f, 1, 1.4f},
                                                                  {"CUE_LIFT", "Cue: lift", 7, -80, 80},
                                                                  {"CUE_ROT", "Cue: turn", -2.5f, -30, 30},
                                                                  {"CUE_PULSE", "Breath: size", 0.045f, 0, 0.18f},
                                                                  {"CUE_PULSE_SPEED", "Breath: speed", 3.2f, 0.2f, 10},
                                                                  {"CUE_WOBBLE", "Breath: turn", 1.8f, 0, 12},
                                                                  {"CUE_GLOW_ALPHA", "Glow: strength", 0.72f, 0, 1}};

std::string KeyOf(const HoverSettings::Row& row) { return std::string("VRX_SHOP_CUE_HOVER_V479_") + row.key; }

} // namespace

std::span<const HoverSettings::Row> HoverSettings::All() { return Rows; }

float HoverSettings::Get(HoverSetting setting)
{
    const Row& row = Rows[size_t(setting)];
    return std::clamp(engine::Preferences::GetFloat(KeyOf(row), row.usual), row.low, row.high);
}

void HoverSettings::Set(HoverSetting setting, float value)
{
    const Row& row = Rows[size_t(setting)];
    VRXPrefsV1::SetFloat(KeyOf(row), std::clamp(value, row.low, row.high));
    VRXPrefsV1::Save();
}

void HoverSettings::Reset()
{
    for (const Row& row : Rows) VRXPrefsV1::DeleteKey(KeyOf(row));
    VRXPrefsV1::Save();
}
