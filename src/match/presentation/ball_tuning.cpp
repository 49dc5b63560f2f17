#include "match/presentation/ball_tuning.h"

#include "device/prefs.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <string>

using engine::Preferences;
using Settings = HQ2DBallTuningSettings;

namespace {

constexpr Settings Usual;
constexpr const char* Prefix = "POOL_V177_3D_BALL_";
constexpr const char* Visible = "SHADOW_VISIBLE";
constexpr struct {
    const char* key;
    float Settings::*value;
    float least, most;
} Values[]{{"SHADOW_OPACITY", &Settings::ShadowOpacity, 0, 1},
           {"SHADOW_DARKNESS", &Settings::ShadowDarkness, 0.05f, 2},
           {"SHADOW_SIZE", &Settings::ShadowSize, 0.25f, 5000},
           {"SHADOW_OFFSET_X", &Settings::ShadowOffsetX, -0.75f, 0.75f},
           {"SHADOW_OFFSET_Y", &Settings::ShadowOffsetY, -0.75f, 0.75f},
           {"ROLL_SPEED", &Settings::RollSpeed, 0.25f, 1.25f},
           {"ROLL_DEGREES", &Settings::RollDegreesPerTurn, 60, 360},
           {"ROLL_DIRECTION", &Settings::RollDirection, -1, 1}};

std::string KeyOf(const char* name) { return std::string(Prefix) + name; }

} // namespace

Settings& Settings::Now()
{
    static Settings settings = Load();
    return settings;
}

Settings Settings::Load()
{
    Settings settings;
    settings.ShadowVisible = Preferences::GetInt(KeyOf(Visible), 1) != 0;
    for (const auto& entry : Values)
        settings.*entry.value = Preferences::GetFloat(KeyOf(entry.key), settings.*entry.value);
    settings.ClampAll();
    return settings;
}

void Settings::ClampAll()
{
    for (const auto& entry : Values) this->*entry.value = std::clamp(this->*entry.value, entry.least, entry.most);
    RollDirection = RollDirection >= 0 ? 1.0f : -1.0f;
}

void Settings::Save()
{
    ClampAll();
    VRXPrefsV1::SetInt(KeyOf(Visible), ShadowVisible);
    for (const auto& entry : Values) VRXPrefsV1::SetFloat(KeyOf(entry.key), this->*entry.value);
    VRXPrefsV1::Save();
}

void Settings::ResetRealisticRoll()
{
    RollSpeed = Usual.RollSpeed;
    RollDegreesPerTurn = Usual.RollDegreesPerTurn;
    RollDirection = Usual.RollDirection;
}

float Settings::ShadowGrowth() const { return ShadowSize / Usual.ShadowSize; }
float Settings::ShadowWeight() const { return ShadowOpacity / Usual.ShadowOpacity; }
float Settings::CoreWeight() const { return ShadowWeight() * (ShadowDarkness / Usual.ShadowDarkness); }
engine::Vec2 Settings::ShadowShift() const
{
    return {ShadowOffsetX - Usual.ShadowOffsetX, ShadowOffsetY - Usual.ShadowOffsetY};
}
