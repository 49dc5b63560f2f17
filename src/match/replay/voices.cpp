#include "match/replay/voices.h"

#include "device/sound_switches.h"
#include "engine/audio/audio.h"

#include <algorithm>

ReplayVoices::ReplayVoices(const VRXReplayTapeV30& tape, Ref<Object> parent) : tape(tape)
{
    for (size_t i = 0; i < voices.size(); ++i) {
        voices[i] = Object::Create("Replay sound " + std::to_string(i), parent)->Add<engine::AudioSource>();
        voices[i]->ignoresListener = true;
    }
    SetMuted(!SoundSwitches::SoundIsOn());
}

void ReplayVoices::Seek(float time)
{
    for (const auto& voice : voices) voice->Stop();
    nextSound = size_t(std::partition_point(tape.sounds.begin(), tape.sounds.end(),
                                            [=](const VRXReplaySoundV40& sound) { return sound.time < time; }) -
                       tape.sounds.begin());
}

void ReplayVoices::PlayUntil(float time)
{
    for (; nextSound < tape.sounds.size() && tape.sounds[nextSound].time <= time; ++nextSound) {
        if (muted) continue;
        const VRXReplaySoundV40& sound = tape.sounds[nextSound];
        const auto free = std::find_if(voices.begin(), voices.end(), [](const auto& v) { return !v->IsPlaying(); });
        engine::AudioSource& voice = free != voices.end() ? **free : *voices[nextVoice++ % voices.size()];
        voice.Stop();
        voice.clip = sound.clip;
        voice.SetVolume(sound.volume * SoundSwitches::SoundVolume());
        voice.Play(std::min(sound.offset, std::max(sound.clip->Length() - 0.01f, 0.0f)));
    }
}

void ReplayVoices::SetPaused(bool paused)
{
    for (const auto& voice : voices) paused ? voice->Pause() : voice->Resume();
}

void ReplayVoices::SetMuted(bool on)
{
    muted = on;
    for (const auto& voice : voices) voice->SetMute(on);
}
