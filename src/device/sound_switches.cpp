#include "device/sound_switches.h"

#include "device/pref_keys.h"
#include "device/prefs.h"
#include "device/visual_settings.h"
#include "engine/audio/audio.h"
#include "engine/core/object.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"

using engine::Preferences;

namespace {

// A switch has an older name; the newer one counts when both are there.
struct Switch {
    std::string_view key, olderKey;
    bool IsOn() const { return Preferences::GetInt(key, Preferences::GetInt(olderKey, 1)) != 0; }
    void Set(bool on) const
    {
        VRXPrefsV1::SetInt(olderKey, on);
        VRXPrefsV1::SetInt(key, on);
    }
};
constexpr const char* QualityBesideSound = "VRX_SOURCE_QUALITY_PRESET_V244";
constexpr Switch Sound{prefs::SoundOn, prefs::OlderSoundOn}, Music{prefs::MusicOn, prefs::OlderMusicOn};

// After one press both switches stand under all their names, and the picture's quality beside them.
void Store()
{
    Music.Set(Music.IsOn());
    Sound.Set(Sound.IsOn());
    VRXPrefsV1::SetInt(QualityBesideSound, PoolRuntimeVisualSettingsV1044::GetQualityPreset());
    VRXPrefsV1::Save();
}

bool IsMusic(const engine::AudioSource& source)
{
    const std::string names =
        engine::ToLower(source.Owner().Name() + "|" + (source.clip ? source.clip->Name() : std::string()));
    return names.find("music") != names.npos || names.find("bgm") != names.npos;
}

void ApplyToRunningSounds()
{
    for (const auto& source : engine::FindAll<engine::AudioSource>(true))
        source->SetMute(!(IsMusic(*source) ? Music : Sound).IsOn());
}

} // namespace

bool SoundSwitches::SoundIsOn() { return Sound.IsOn(); }
bool SoundSwitches::MusicIsOn() { return Music.IsOn(); }
float SoundSwitches::SoundVolume() { return engine::Clamp01(Preferences::GetFloat(prefs::SoundVolume, 1)); }
float SoundSwitches::MusicVolume() { return engine::Clamp01(Preferences::GetFloat(prefs::MusicVolume, 1)); }

void SoundSwitches::SetSoundVolume(float volume)
{
    VRXPrefsV1::SetFloat(prefs::SoundVolume, engine::Clamp01(volume));
    VRXPrefsV1::Save();
}
void SoundSwitches::SetMusicVolume(float volume)
{
    VRXPrefsV1::SetFloat(prefs::MusicVolume, engine::Clamp01(volume));
    VRXPrefsV1::Save();
}

void SoundSwitches::SetSound(bool on)
{
    Sound.Set(on);
    Store();
    ApplyToRunningSounds();
}

void SoundSwitches::SetMusic(bool on)
{
    Music.Set(on);
    Store();
    ApplyToRunningSounds();
}
