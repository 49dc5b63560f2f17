#include "kit/home_audio.h"

#include "device/sound_switches.h"
#include "engine/audio/audio.h"
#include "engine/core/object.h"
#include "engine/storage/assets.h"
#include "kit/music.h"

using engine::Object;

void HomeAudio::PlayHomeSfxV1043(const std::string& key, float volume)
{
    if (!SoundSwitches::SoundIsOn()) return;
    static engine::Ref<engine::AudioSource> source;
    if (!source) {
        const auto speaker = Object::Create("VANTREL GLOBAL HOME SFX V1043");
        speaker->KeepAcrossLoads();
        source = speaker->Add<engine::AudioSource>();
        source->priority = 64;
    }
    source->SetMute(false);
    source->SetVolume(SoundSwitches::SoundVolume());
    source->PlayOnce(engine::Assets::Audio("AudioClip/" + key), volume);
}

void HomeAudio::PlayHomeOpeningThemeOnceV1043(Object& home)
{
    if (!SoundSwitches::MusicIsOn() || Music::IsPlayedFor(home)) return;
    Music::Play("VANTREL GLOBAL HOME MUSIC V1043", home, engine::Assets::Audio("AudioClip/Game opening theme"), false,
                0);
}
