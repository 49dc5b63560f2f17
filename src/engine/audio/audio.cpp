#include "engine/audio/audio.h"

#include "engine/core/object.h"
#include "engine/data/log.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <sndfile.h>

#include <algorithm>
#include <array>
#include <cmath>

namespace engine {

struct Mixer::Voice {
    ALuint name = 0;
    AudioSource* source = nullptr; // the component that plays here; free when none
    AudioClip* clip = nullptr;
    float volume = 1, from = 0;
    bool loop = false, once = false, paused = false, waitsForClip = false;
    uint64_t age = 0;
};

namespace {

constexpr size_t Voices = 32;
constexpr float LongSeconds = 8; // from here on a file is read on a thread

ALCdevice* device = nullptr;
ALCcontext* context = nullptr;
std::array<Mixer::Voice, Voices>* voices = nullptr;
std::vector<std::string> started;
float listenerVolume = 1;
bool listenerPaused = false;
uint64_t plays = 0;

std::vector<int16_t> ReadSamples(const std::string& path, int64_t frames, int channels)
{
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    if (!file) return {};
    std::vector<int16_t> samples(size_t(frames * channels));
    samples.resize(size_t(std::max<sf_count_t>(sf_readf_short(file, samples.data(), frames), 0) * channels));
    sf_close(file);
    return samples;
}

} // namespace

void Mixer::Open()
{
    if (device) return;
    device = alcOpenDevice(nullptr);
    context = device ? alcCreateContext(device, nullptr) : nullptr;
    if (!context || !alcMakeContextCurrent(context)) {
        LogWarning("No sound device: the game goes on in silence.");
        return;
    }
    voices = new std::array<Voice, Voices>;
    for (Voice& voice : *voices) {
        alGenSources(1, &voice.name);
        alSourcei(voice.name, AL_SOURCE_RELATIVE, AL_TRUE);
    }
}

void Mixer::Close()
{
    if (voices)
        for (Voice& voice : *voices) {
            alSourceStop(voice.name);
            alDeleteSources(1, &voice.name);
        }
    delete std::exchange(voices, nullptr);
    alcMakeContextCurrent(nullptr);
    if (context) alcDestroyContext(std::exchange(context, nullptr));
    if (device) alcCloseDevice(std::exchange(device, nullptr));
}

// Makes the clip's buffer once its samples are there.
bool Mixer::Ready(AudioClip& clip, bool wait)
{
    if (clip.buffer) return true;
    if (!clip.reading.valid()) return false;
    if (!wait && clip.reading.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
    const std::vector<int16_t> samples = clip.reading.get();
    if (samples.empty()) return false;
    alGenBuffers(1, &clip.buffer);
    alBufferData(clip.buffer, clip.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 ALsizei(samples.size() * sizeof(int16_t)), clip.rate);
    return true;
}

void Mixer::Apply(Voice& voice)
{
    const AudioSource& s = *voice.source;
    const bool silenced = s.mute || (!s.ignoresListener && listenerVolume <= 0);
    const float volume = voice.volume * s.volume * (s.ignoresListener ? 1 : listenerVolume);
    alSourcef(voice.name, AL_GAIN, silenced ? 0 : std::clamp(volume, 0.0f, 1.0f));
    alSourcef(voice.name, AL_PITCH, std::clamp(s.pitch, 0.05f, 4.0f));
    alSourcei(voice.name, AL_LOOPING, voice.loop);

    const bool rests = voice.paused || (listenerPaused && !s.ignoresListener);
    ALint state = 0;
    alGetSourcei(voice.name, AL_SOURCE_STATE, &state);
    if (rests && state == AL_PLAYING) alSourcePause(voice.name);
    if (!rests && (state == AL_PAUSED || state == AL_INITIAL) && !voice.waitsForClip) alSourcePlay(voice.name);
}

void Mixer::Free(Voice& voice)
{
    alSourceStop(voice.name);
    alSourcei(voice.name, AL_BUFFER, 0);
    voice = {voice.name};
}

// With all voices busy the least important one gives way, the oldest among equals; a sound never waits for its turn.
// Loops are spared: music that gave way to a click would never come back.
Mixer::Voice* Mixer::Start(AudioSource& source, AudioClip& clip, float volume, bool loop, float from, bool once)
{
    started.push_back(clip.Name());
    if (!voices) return nullptr;
    Voice* free = nullptr;
    for (Voice& voice : *voices) {
        if (!voice.source) {
            free = &voice;
            break;
        }
        if (voice.loop) continue;
        if (!free || voice.source->priority > free->source->priority ||
            (voice.source->priority == free->source->priority && voice.age < free->age))
            free = &voice;
    }
    if (!free) return nullptr;
    if (free->source) {
        if (free->source->priority < source.priority) return nullptr;
        Free(*free);
    }
    *free = {free->name, &source, &clip, volume, from, loop, once, false, true, ++plays};
    alSourceRewind(free->name);
    if (Ready(clip, clip.Length() < LongSeconds)) {
        free->waitsForClip = false;
        alSourcei(free->name, AL_BUFFER, ALint(clip.buffer));
        if (from > 0) alSourcef(free->name, AL_SEC_OFFSET, from);
    }
    Apply(*free);
    return free;
}

template <class Call>
void Mixer::EachOf(const AudioSource& source, Call call)
{
    if (!voices) return;
    for (Voice& voice : *voices)
        if (voice.source == &source) call(voice);
}

void Mixer::Update()
{
    if (!voices) return;
    for (Voice& voice : *voices) {
        if (!voice.source) continue;
        if (voice.waitsForClip) {
            if (!Ready(*voice.clip, false)) {
                if (!voice.clip->reading.valid()) Free(voice); // damaged: nothing will come
                continue;
            }
            voice.waitsForClip = false;
            alSourcei(voice.name, AL_BUFFER, ALint(voice.clip->buffer));
            if (voice.from > 0) alSourcef(voice.name, AL_SEC_OFFSET, voice.from);
            Apply(voice);
            continue;
        }
        ALint state = 0;
        alGetSourcei(voice.name, AL_SOURCE_STATE, &state);
        if (state == AL_STOPPED) Free(voice);
    }
}

std::vector<std::string> Mixer::TakeStarted() { return std::exchange(started, {}); }

Ref<AudioClip> AudioClip::FromSamples(std::string name, std::vector<float> mono, int rate)
{
    auto* clip = new AudioClip;
    clip->name = std::move(name);
    clip->rate = rate;
    clip->frames = int64_t(mono.size());
    std::promise<std::vector<int16_t>> samples;
    std::vector<int16_t> bytes(mono.size());
    std::transform(mono.begin(), mono.end(), bytes.begin(),
                   [](float v) { return int16_t(std::lrint(std::clamp(v, -1.0f, 1.0f) * 32767)); });
    samples.set_value(std::move(bytes));
    clip->reading = samples.get_future();
    return clip;
}

Ref<AudioClip> AudioClip::FromFile(std::string name, const std::string& path)
{
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    if (!file || info.frames <= 0 || info.channels < 1 || info.channels > 2 || info.samplerate < 1000) {
        if (file) sf_close(file);
        LogError("Damaged sound: " + path);
        return {};
    }
    sf_close(file);
    auto* clip = new AudioClip;
    clip->name = std::move(name);
    clip->rate = info.samplerate;
    clip->channels = info.channels;
    clip->frames = info.frames;
    clip->reading = std::async(std::launch::async, ReadSamples, path, info.frames, info.channels);
    return clip;
}

AudioClip::~AudioClip()
{
    if (buffer && context) alDeleteBuffers(1, &buffer);
}

void AudioClip::Destroy(Ref<AudioClip> clip)
{
    if (!clip) return;
    if (voices)
        for (Mixer::Voice& voice : *voices)
            if (voice.clip == clip.Get()) Mixer::Free(voice);
    delete clip.Get();
}

void AudioSource::Apply() { Mixer::EachOf(*this, Mixer::Apply); }

void AudioSource::SetVolume(float value)
{
    if (volume == value) return;
    volume = value;
    Apply();
}

void AudioSource::SetPitch(float value)
{
    if (pitch == value) return;
    pitch = value;
    Apply();
}

void AudioSource::SetMute(bool value)
{
    if (mute == value) return;
    mute = value;
    Apply();
}

void AudioSource::Play(float fromSecond)
{
    Mixer::EachOf(*this, [](Mixer::Voice& voice) {
        if (!voice.once) Mixer::Free(voice);
    });
    if (clip && IsActiveAndEnabled()) Mixer::Start(*this, *clip, 1, loop, fromSecond, false);
}

void AudioSource::PlayOnce(Ref<AudioClip> what, float loudness)
{
    if (what && IsActiveAndEnabled()) Mixer::Start(*this, *what, loudness, false, 0, true);
}

void AudioSource::Pause()
{
    Mixer::EachOf(*this, [](Mixer::Voice& voice) {
        voice.paused = true;
        Mixer::Apply(voice);
    });
}

void AudioSource::Resume()
{
    Mixer::EachOf(*this, [](Mixer::Voice& voice) {
        voice.paused = false;
        Mixer::Apply(voice);
    });
}

void AudioSource::Stop() { Mixer::EachOf(*this, Mixer::Free); }

bool AudioSource::IsPlaying() const
{
    bool playing = false;
    Mixer::EachOf(*this, [&](const Mixer::Voice& voice) { playing |= !voice.once && !voice.paused; });
    return playing;
}

float AudioSource::PlayTime() const
{
    float seconds = 0;
    Mixer::EachOf(*this, [&](const Mixer::Voice& voice) {
        if (!voice.once) alGetSourcef(voice.name, AL_SEC_OFFSET, &seconds);
    });
    return seconds;
}

void AudioSource::OnDisable() { Stop(); }
void AudioSource::OnDestroy() { Stop(); }

void AudioListener::SetPaused(bool paused)
{
    if (listenerPaused == paused) return;
    listenerPaused = paused;
    if (voices)
        for (Mixer::Voice& voice : *voices)
            if (voice.source) Mixer::Apply(voice);
}

bool AudioListener::Paused() { return listenerPaused; }

void AudioListener::SetVolume(float volume)
{
    if (listenerVolume == volume) return;
    listenerVolume = volume;
    if (voices)
        for (Mixer::Voice& voice : *voices)
            if (voice.source) Mixer::Apply(voice);
}

float AudioListener::Volume() { return listenerVolume; }

} // namespace engine
