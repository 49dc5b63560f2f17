#pragma once

#include "engine/core/component.h"

#include <string>

namespace engine {
class AudioClip;
class AudioSource;
} // namespace engine

// Music that nobody notices coming and going. It plays for as long as its host lives, then fades away by itself, also
// while the next scene begins. Switched off, it is muted and never stopped: switched on again it goes on where it would
// be.
class Music final : public engine::Component {
public:
    // Whoever sorts sounds by name looks for "music" in it.
    static engine::Ref<Music> Play(const std::string& name, engine::Object& host, engine::Ref<engine::AudioClip> clip,
                                   bool loops, float fadeInSeconds);
    static bool IsPlayedFor(const engine::Object& host); // or was, and has come to its end

    Music(engine::Ref<engine::Object> host, float fadeInSeconds) : host(host), fadeIn(fadeInSeconds) {}
    void SetLevel(float decibels) { wanted = decibels; } // it gives way quickly and comes back slowly
    float Level() const { return level; }
    void Awake() override;
    void Update() override;

private:
    void Apply();

    engine::Ref<engine::Object> host;
    engine::Ref<engine::AudioSource> source;
    float fadeIn, presence = 0;  // 0 to 1, coming and going
    float level = 0, wanted = 0; // decibels
};
