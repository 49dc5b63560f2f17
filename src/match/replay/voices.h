#pragma once

#include "match/replay/tape.h"

#include <array>

namespace engine {
class AudioSource;
}

// The sounds of a replay, each as its moment comes by.
class ReplayVoices {
public:
    ReplayVoices(const VRXReplayTapeV30& tape, Ref<Object> parent);

    void Seek(float time); // silence; what follows is still to come
    void PlayUntil(float time);
    void SetPaused(bool paused);
    void SetMuted(bool muted);
    bool IsMuted() const { return muted; }

private:
    const VRXReplayTapeV30& tape;
    std::array<Ref<engine::AudioSource>, 12> voices;
    size_t nextSound = 0, nextVoice = 0;
    bool muted = false;
};
