#pragma once

#include "engine/core/component.h"

#include <span>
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
    friend class AudioSource;
    friend class Mixer;
    AudioClip() = default;
    ~AudioClip() override;
    std::string name;
    int rate = 44100, channels = 1;
    int64_t frames = 0;
    uint32_t buffer = 0;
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
    void PlayOnce(Ref<AudioClip> clip, float volume = 1);
    void Pause();
    void Resume();
    void Stop();
    bool IsPlaying() const;
    float PlayTime() const;

    void OnDisable() override;
    void OnDestroy() override;

private:
    friend class Mixer;
    float volume = 1, pitch = 1;
    bool mute = false;
};

struct AudioListener {
    static void SetPaused(bool paused);
    static bool Paused();
    static void SetVolume(float volume);
    static float Volume();
};

// Counts what was started, for tests without ears.
struct AudioLog {
    static std::vector<std::string> TakeStarted();
};

} // namespace engine
