#include "match/presentation/aim_settings.h"

#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <array>
#include <cmath>

using engine::Preferences;

namespace {

constexpr int PresetVersion = 2;
constexpr float Farthest = 10000, Thinnest = 0.01f;

template <class Visit>
void EachValue(AimGuideSettings& settings, Visit visit)
{
    for (const engine::Field& field : AimGuideSettings::RecordFields())
        if (field.name != "version") visit(std::string(field.name), *static_cast<float*>(field.in(&settings)));
}

const std::optional<AimGuideSettings>& Preset()
{
    static const auto Known = [] {
        const auto text = engine::Assets::Text("VRXAndroidAimVisualPresetV2");
        const auto preset = text ? AimGuideSettings::ReadPreset(*text) : std::nullopt;
        if (preset)
            engine::LogInfo("VRX_ANDROID_AIM_V2_APPLIED=YES main=" + engine::Decimals(preset->MAIN_WIDTH, 4) +
                            " start=" + engine::Decimals(preset->START_JOIN, 3) +
                            " end=" + engine::Decimals(preset->END_JOIN, 3));
        return preset;
    }();
    return Known;
}

std::string ArrowKey(int level) { return prefs::SnookerArrowScale + std::to_string(level); }
std::array<std::optional<float>, 2> arrowScales; // levels 15 and 16; the store is asked once

} // namespace

std::optional<AimGuideSettings> AimGuideSettings::ReadPreset(const std::string& json)
{
    auto preset = engine::FromJson<AimGuideSettings>(json);
    if (!preset) {
        engine::LogError("VRX_ANDROID_AIM_V2_LOAD_FAILED=" + preset.error.type);
        return {};
    }
    bool isValid = preset->version == PresetVersion;
    if (isValid) {
        EachValue(*preset, [&](const std::string&, float value) { isValid &= std::abs(value) <= Farthest; });
        for (const float size : {preset->MAIN_WIDTH, preset->GHOST_SCALE, preset->DASH_LENGTH, preset->DASH_WIDTH,
                                 preset->CUE_ARROW_WIDTH, preset->TARGET_ARROW_WIDTH})
            isValid &= size > Thinnest;
    }
    if (isValid) return *preset;
    engine::LogError("VRX_ANDROID_AIM_V2_INVALID: preset rejected, using legacy visuals");
    return {};
}

void AimGuideSettings::ConvertStoredValues()
{
    if (Preferences::GetInt(prefs::AimWidthMigrated) == 0) { // it was told in balls' diameters before
        const std::string width = std::string(prefs::AimGuide) + "MAIN_WIDTH";
        if (Preferences::Has(width)) VRXPrefsV1::SetFloat(width, Preferences::GetFloat(width) / LineWidth);
        VRXPrefsV1::SetInt(prefs::AimWidthMigrated, 1);
        VRXPrefsV1::Save();
    }
    if (Preferences::GetInt(prefs::AimDashesMigrated) == 0) { // it meant something else before
        VRXPrefsV1::SetFloat(std::string(prefs::AimGuide) + "DASH_LENGTH", 1);
        VRXPrefsV1::SetInt(prefs::AimDashesMigrated, 1);
        VRXPrefsV1::Save();
    }
}

AimGuideSettings AimGuideSettings::LoadManualAimSettings()
{
    ConvertStoredValues();
    AimGuideSettings settings;
    EachValue(settings, [](const std::string& name, float& value) {
        value =
            Preferences::GetFloat(prefs::AimGuide + name, Preferences::GetFloat(prefs::OlderAimGuide + name, value));
    });
    return Preset().value_or(settings);
}

void AimGuideSettings::SaveManualAimSettings()
{
    EachValue(*this, [](const std::string& name, float value) { VRXPrefsV1::SetFloat(prefs::AimGuide + name, value); });
    VRXPrefsV1::Save();
    engine::LogInfo("VANTREL V353: F9 power-start circle position saved; physics untouched.");
}

float AimGuideSettings::V3423GetSnookerMaxCueArrowScale(int level)
{
    const int table = level == 16 ? 16 : 15;
    auto& known = arrowScales[size_t(table - 15)];
    if (!known) // the snooker tables were levels 13 and 14 once
        known = std::clamp(Preferences::GetFloat(ArrowKey(table), Preferences::GetFloat(ArrowKey(table - 2), 1.1f)),
                           0.5f, 2.5f);
    return *known;
}

void AimGuideSettings::V3423SetSnookerMaxCueArrowScale(int level, float scale, bool persist)
{
    const int table = level == 16 ? 16 : 15;
    const float fitting = std::clamp(scale, 0.5f, 2.5f);
    arrowScales[size_t(table - 15)] = fitting;
    if (!persist) return;
    VRXPrefsV1::SetFloat(ArrowKey(table), fitting);
    VRXPrefsV1::Save();
}
