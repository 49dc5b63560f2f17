#pragma once

#include "engine/audio/audio.h"

// The rolling of the reels: softer and lower with each one that stands.
class ReelSound final : public engine::Component {
public:
    void Awake() override;
    void Update() override;
    void Begin(int reels);
    void OneLanded();

private:
    engine::Ref<engine::AudioSource> source;
    int reels = 0, turning = 0;
    float loudness = 0; // before the player's own volume
};
