/*
 * Plays clips on a fixed set of OpenAL sources, the voices. Start picks a voice, Begin gives it a
 * buffer or a stream, and Apply brings gain, pitch and pausing in line with the component and the
 * listener. Update must run each frame: it feeds streams, frees ended voices, looks for a new
 * device when one is lost and rests the device in silence. The voices pointer is null while no
 * device is open, so code checks it before use. No lock guards this shared state, so calls belong
 * on one thread.
 */
#include "engine/audio/audio.h"

#include "engine/audio/device.h"
#include "engine/audio/stream.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/data/log.h"

#include <AL/al.h>

#include <algorithm>
#include <array>
#include <cmath>

namespace engine {

// A voice without a source is free, and then Rests and Gain must not be called, since both read
// the source.
struct Mixer::Voice {
    ALuint name = 0;
    AudioSource* source = nullptr; // the component that plays here; free when none
    AudioClip* clip = nullptr;
    float volume = 1;
    // A once voice comes from PlayOnce; Play, IsPlaying and PlayTime pass it over. While
    // waitsForClip is set, Apply does not start the voice.
    bool loop = false, once = false, paused = false, waitsForClip = false;
    uint64_t age = 0;
    double began = 0; // real seconds
    std::unique_ptr<SoundStream> stream;

    bool Rests() const { return paused || (AudioListener::Paused() && !source->ignoresListener); }
    float Gain() const;
    bool IsHeard() const { return source && !Rests() && Gain() > 0; }
    float PlayTime() const
    {
        float seconds = 0;
        if (stream) return stream->PlayTime(name);
        alGetSourcef(name, AL_SEC_OFFSET, &seconds);
        return seconds;
    }
};

namespace {

constexpr size_t Voices = 32;
constexpr double SilentSeconds = 2; // before the device rests

std::array<Mixer::Voice, Voices>* voices = nullptr;
std::vector<std::string> started;
float listenerVolume = 1;
bool listenerPaused = false;
uint64_t plays = 0;
double heardAt = 0, restsSince = 0; // real seconds; the device rests when the second is set

std::vector<AudioClip*> clipsOnDevice;
// The device has gone. What played then, or begins meanwhile, is kept until there is another.
bool isDeviceGone = false;
// Holds Refs where a voice holds bare pointers, because source or clip may be destroyed before
// another device turns up.
struct Interrupted {
    Ref<AudioSource> source;
    Ref<AudioClip> clip;
    float volume, at;
    bool loop, once, paused;
};
std::vector<Interrupted> interrupted;

} // namespace

void Mixer::Open()
{
    if (SoundDevice::IsOpen()) return;
    if (!SoundDevice::Open()) {
        LogWarning("No sound device: the game goes on in silence.");
        return;
    }
    voices = new std::array<Voice, Voices>;
    for (Voice& voice : *voices) {
        alGenSources(1, &voice.name);
        // Relative to the listener and left at the origin, a source has no distance or direction
        // that could change its sound.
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
    // Clips outlive the device but their buffers do not. LeaveDevice clears the buffer and has
    // short files read again for the next device.
    for (AudioClip* clip : std::exchange(clipsOnDevice, {})) clip->LeaveDevice();
    SoundDevice::Close();
    heardAt = restsSince = 0;
}

// Whatever played goes on where it was as soon as there is a device again.
void Mixer::MoveToAnotherDevice()
{
    // The play times must be read before Close, which deletes the OpenAL sources that know them.
    for (Voice& voice : *voices)
        if (voice.source)
            interrupted.push_back(
                {voice.source, voice.clip, voice.volume, voice.PlayTime(), voice.loop, voice.once, voice.paused});
    LogWarning("The sound device has gone.");
    isDeviceGone = true;
    Close();
}

void Mixer::LookForDevice()
{
    constexpr double EverySeconds = 2;
    static double lookedAt = 0;
    if (Time::Outside() - lookedAt < EverySeconds) return;
    lookedAt = Time::Outside();
    // A try that failed halfway may have left a context behind, and with that Open would return at
    // once without making voices.
    SoundDevice::Close();
    Open();
    if (!voices) return;
    // Must be cleared before the loop: while it is set, Start notes each loop as interrupted, and
    // it would be started again later.
    isDeviceGone = false;
    for (const Interrupted& was : std::exchange(interrupted, {}))
        if (was.source && was.clip)
            if (Voice* voice = Start(*was.source, *was.clip, was.volume, was.loop, was.at, was.once);
                voice && was.paused) {
                // Start begins every voice unpaused, so a pause from before the loss is put back
                // here.
                voice->paused = true;
                Apply(*voice);
            }
}

// Makes the clip's buffer once its samples are there.
bool Mixer::Ready(AudioClip& clip)
{
    if (clip.buffer) return true;
    // The future is valid until its samples are taken once. The get below waits for the reading
    // thread, so a clip played right after loading can hold up the caller.
    if (!clip.reading.valid()) return false;
    const std::vector<int16_t> samples = clip.reading.get();
    if (samples.empty()) return false;
    // Counts what was really read, since a file cut short may have promised more. 88200 samples in
    // two channels make 44100 frames.
    clip.frames = int64_t(samples.size()) / clip.channels;
    alGenBuffers(1, &clip.buffer);
    clipsOnDevice.push_back(&clip);
    alBufferData(clip.buffer, clip.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 ALsizei(samples.size() * sizeof(int16_t)), clip.rate);
    return true;
}

float Mixer::Voice::Gain() const
{
    if (source->mute) return 0;
    // A clip volume of 0.5 on a source at 0.8 under a listener at 0.5 gives 0.2; a source that
    // ignores the listener gets 0.4.
    return std::clamp(volume * source->volume * (source->ignoresListener ? 1 : listenerVolume), 0.0f, 1.0f);
}

void Mixer::Apply(Voice& voice)
{
    alSourcef(voice.name, AL_GAIN, voice.Gain());
    alSourcef(voice.name, AL_PITCH, std::clamp(voice.source->pitch, 0.05f, 4.0f));
    // A stream was told to loop when it was made. Looping its OpenAL source would only repeat the
    // few pieces queued there.
    alSourcei(voice.name, AL_LOOPING, voice.loop && !voice.stream);

    ALint state = 0;
    alGetSourcei(voice.name, AL_SOURCE_STATE, &state);
    if (voice.Rests() && state == AL_PLAYING) alSourcePause(voice.name);
    // A stopped source is left alone, or a sound that has just ended would start again before
    // Update frees its voice.
    if (!voice.Rests() && (state == AL_PAUSED || state == AL_INITIAL) && !voice.waitsForClip) alSourcePlay(voice.name);
}

// A negative start is a delay: that much silence is played before the clip.
void Mixer::Begin(Voice& voice, float from)
{
    AudioClip& clip = *voice.clip;
    // Rewinding brings the source to the initial state, in which its buffer may be changed and
    // from which Apply starts it.
    alSourceRewind(voice.name);
    alSourcei(voice.name, AL_BUFFER, 0);
    if (clip.isStreamed) {
        voice.waitsForClip = true;
        const SoundStream::Format format{clip.rate, clip.channels, clip.frames};
        voice.stream = std::make_unique<SoundStream>(clip.file, format, voice.loop, from);
    } else if (Ready(clip)) {
        // Buffers in one queue must share a format, and the silence is mono at its own rate; any
        // other clip starts without delay. For -0.011 the silence has 5 steps of 2 ms, thus 10 ms.
        if (from < 0 && clip.channels == 1 && clip.rate == SoundDevice::SilenceRate) {
            const ALuint both[] = {SoundDevice::Silence(-from), clip.buffer};
            alSourceQueueBuffers(voice.name, 2, both);
        } else {
            alSourcei(voice.name, AL_BUFFER, ALint(clip.buffer));
        }
        if (from > 0) alSourcef(voice.name, AL_SEC_OFFSET, from);
    }
    // If the samples could not be had, the source plays without a buffer; OpenAL stops it at once
    // and Update frees the voice.
    Apply(voice);
}

void Mixer::Free(Voice& voice)
{
    alSourceStop(voice.name);
    alSourcei(voice.name, AL_BUFFER, 0);
    // Keeps only the OpenAL name. The rest goes back to its defaults, which also ends the stream
    // and marks the voice free.
    voice = {voice.name};
}

// With all voices busy the least important one gives way, the oldest among equals; a sound never waits for its turn.
// Loops are spared: music that gave way to a click would never come back.
Mixer::Voice* Mixer::Start(AudioSource& source, AudioClip& clip, float volume, bool loop, float from, bool once)
{
    started.push_back(clip.Name());
    // Without a device only loops are worth keeping; a single sound would come long after its
    // moment.
    if (isDeviceGone && loop) interrupted.push_back({&source, &clip, volume, std::max(from, 0.0f), loop, once, false});
    if (!voices) return nullptr;
    Voice* free = nullptr;
    for (Voice& voice : *voices) {
        if (!voice.source) {
            free = &voice;
            break;
        }
        if (voice.loop) continue;
        // A higher number is less important. Among priority 128, 200 with age 9 and 200 with age
        // 7, the last gives way.
        if (!free || voice.source->priority > free->source->priority ||
            (voice.source->priority == free->source->priority && voice.age < free->age))
            free = &voice;
    }
    // Nothing was found because every voice is looping, so the new sound is dropped.
    if (!free) return nullptr;
    if (free->source) {
        // Even the least important voice matters more than the newcomer: 128 stays when 200 asks.
        // Equals give way.
        if (free->source->priority < source.priority) return nullptr;
        Free(*free);
    }
    *free = {free->name, &source, &clip, volume, loop, once, false, false, ++plays, Time::Outside()};
    Begin(*free, from);
    return free;
}

template <class Call>
void Mixer::EachOf(const AudioSource& source, Call call)
{
    if (!voices) return;
    // The call may free the voice it gets, since the array keeps its size and order.
    for (Voice& voice : *voices)
        if (voice.source == &source) call(voice);
}

void Mixer::Update()
{
    // The loss is handled first, so that the search for another device can begin in the same
    // frame.
    if (voices && SoundDevice::IsLost()) MoveToAnotherDevice();
    if (isDeviceGone) LookForDevice();
    if (!voices) return;
    for (Voice& voice : *voices) {
        if (!voice.source) continue;
        if (voice.stream) {
            const SoundStream::State state = voice.stream->Feed(voice.name);
            if (state == SoundStream::State::Ended) Free(voice);
            // The flag falls the first time the stream has something to play, and only then does
            // Apply start the source.
            if (state == SoundStream::State::Plays && std::exchange(voice.waitsForClip, false)) Apply(voice);
            continue;
        }
        ALint state = 0;
        alGetSourcei(voice.name, AL_SOURCE_STATE, &state);
        // Paused and looping sources do not reach this state, so it means that the sound has
        // ended.
        if (state == AL_STOPPED) Free(voice);
    }
    RestInSilence();
}

// Mixing silence wakes a phone 120 times a second, so the device rests then. What nobody heard went on all the same:
// when the device wakes, each voice stands where it would be.
void Mixer::RestInSilence()
{
    const double now = Time::Outside();
    const bool heard = std::ranges::any_of(*voices, &Voice::IsHeard);
    if (heard) heardAt = now;
    // Zero means that the device is awake; it then rests after two seconds in which no voice was
    // heard.
    if (restsSince == 0) {
        if (now - heardAt < SilentSeconds) return;
        restsSince = now;
        return SoundDevice::Rest();
    }
    for (Voice& voice : *voices) {
        if (!voice.source || voice.Rests()) continue;
        // The voices stand still while the device rests, so the gap is added to an unmoved play
        // time and does not pile up from frame to frame. With rest since 100, a voice begun at 103
        // and now 105, it missed 2 seconds, which at pitch 1.5 is 3 seconds of the clip.
        const double missed = now - std::max(restsSince, voice.began);
        const float at = voice.PlayTime() + float(missed) * voice.source->pitch;
        if (!voice.IsHeard() && !voice.loop && at > voice.clip->Length())
            Free(voice);
        else if (heard && missed > 0.25)
            Begin(voice, std::fmod(at, voice.clip->Length()));
    }
    if (!heard) return;
    restsSince = 0;
    // Waking comes last, when the voices already stand at their new places.
    SoundDevice::Wake();
}

std::vector<std::string> Mixer::TakeStarted() { return std::exchange(started, {}); }

AudioClip::~AudioClip()
{
    if (buffer) alDeleteBuffers(1, &buffer);
    // Otherwise Close would call LeaveDevice on a clip that no longer exists.
    std::erase(clipsOnDevice, this);
}

void AudioClip::Destroy(Ref<AudioClip> clip)
{
    if (!clip) return;
    // OpenAL does not delete a buffer that a source still uses, and the voices hold bare pointers
    // to the clip, so they are freed first.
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
        // A new Play replaces the last one on this source, while one-shots ring on.
        if (!voice.once) Mixer::Free(voice);
    });
    if (clip && IsActiveAndEnabled()) Mixer::Start(*this, *clip, 1, loop, fromSecond, false);
}

void AudioSource::PlayOnce(Ref<AudioClip> what, float loudness, float after)
{
    if (what && IsActiveAndEnabled()) Mixer::Start(*this, *what, loudness, false, -after, true);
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

void AudioSource::Stop()
{
    Mixer::EachOf(*this, Mixer::Free);
    // Otherwise a source stopped while the device is gone would start again with the next one.
    std::erase_if(interrupted, [this](const Interrupted& was) { return was.source.Get() == this; });
}

bool AudioSource::IsPlaying() const
{
    bool playing = false;
    // A pause of the listener does not count here, and an ended sound counts until Update frees
    // its voice.
    Mixer::EachOf(*this, [&](const Mixer::Voice& voice) { playing |= !voice.once && !voice.paused; });
    return playing;
}

float AudioSource::PlayTime() const
{
    float seconds = 0;
    Mixer::EachOf(*this, [&](const Mixer::Voice& voice) {
        if (!voice.once) seconds = voice.PlayTime();
    });
    return seconds;
}

void AudioSource::OnDisable() { Stop(); }
// Voices point to their source without owning it, so none may be left when it goes.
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
