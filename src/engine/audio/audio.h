#pragma once

#include "engine/core/component.h"

#include <future>
#include <string>
#include <vector>

namespace engine {

class AudioClip final : public Managed {
public:
    static Ref<AudioClip> FromSamples(std::string name, std::vector<float> mono, int rate);
    static Ref<AudioClip> FromFile(std::string name, const std::string& file); // none when damaged
    static void Destroy(Ref<AudioClip> clip);
    const std::string& Name() const { return name; }
    float Length() const { return frames / float(rate); } // seconds

private:
    friend class Mixer;
    AudioClip() = default;
    ~AudioClip() override;
    std::string name;
    int rate = 44100, channels = 1;
    int64_t frames = 0;
    uint32_t buffer = 0;
    void Read();        // on a thread, so that the samples are there when they are needed
    void LeaveDevice(); // which held the samples
    std::future<std::vector<int16_t>> reading;
    std::string file;
    bool isStreamed = false; // it is long: every voice reads it anew while it plays
};

// Plays clips. One-shots overlap on one source, whose volume and mute hold for all of them, running ones too.
class AudioSource final : public Component {
public:
    Ref<AudioClip> clip;
    bool loop = false;
    int priority = 128;           // lower is kept longer when voices run out
    bool ignoresListener = false; // plays on while the listener is paused or silent

    void SetVolume(float volume);
    float Volume() const { return volume; }
    void SetPitch(float pitch);
    float Pitch() const { return pitch; }
    void SetMute(bool mute); // plays on silently
    bool Mute() const { return mute; }

    void Play(float fromSecond = 0);
    void PlayOnce(Ref<AudioClip> clip, float volume = 1, float after = 0); // up to 18 ms later
    void Pause();
    void Resume();
    void Stop();
    bool IsPlaying() const;
    float PlayTime() const;

    void OnDisable() override;
    void OnDestroy() override;

private:
    friend class Mixer;
    void Apply();
    float volume = 1, pitch = 1;
    bool mute = false;
};

struct AudioListener {
    static void SetPaused(bool paused);
    static bool Paused();
    static void SetVolume(float volume);
    static float Volume();
};

// The device and its voices. Without a device everything answers as if it played in silence.
class Mixer {
public:
    static void Open();
    static void Close();
    static void Update(); // once a frame: voices that have ended are free again, clips still being read may start
    // Names of the clips started since the last call, for tests without ears.
    static std::vector<std::string> TakeStarted();

    struct Voice;

private:
    friend class AudioSource;
    friend class AudioClip;
    friend struct AudioListener;
    static Voice* Start(AudioSource& source, AudioClip& clip, float volume, bool loop, float from, bool once);
    static bool Ready(AudioClip& clip);
    static void Apply(Voice& voice);
    static void Free(Voice& voice);
    static void Begin(Voice& voice, float from);
    static void RestInSilence();
    static void MoveToAnotherDevice();
    static void LookForDevice();
    template <class Call>
    static void EachOf(const AudioSource& source, Call call);
};

} // namespace engine
