#pragma once

#include "GameRebuild/match/match_types.h"

#include <map>
#include <string>

namespace engine {
class AudioSource;
}

// Every sound of the match, by key, and the venue's music. The player's switches are read at each use.
class MatchAudio {
public:
    explicit MatchAudio(GameRebuildBootstrap& match) : match(match) {}

    void InitializeVantrelGlobalAudioV1041();
    // Not again within the interval, in seconds.
    void PlayVantrelGlobalSfxV1041(const std::string& key, float volume, float minimumInterval);
    float GetVantrelGlobalImpactVolumeV1041(const PrototypeBall& first, const PrototypeBall& second) const;
    float GetVantrelGlobalPocketVolumeV1041(const PrototypeBall& ball) const;
    void TickVantrelGlobalTurnAudioV1041(); // the last seconds of a turn
    void ResetTurnSounds() { countdownSecond = -1; }
    void PlayVantrelGlobalMatchResultAudioV1041(MatchTurn winner);
    void UpdateMusic();

private:
    GameRebuildBootstrap& match;
    Ref<engine::AudioSource> effects, music;
    std::map<std::string, float> lastPlayed;
    int countdownSecond = -1;
};
