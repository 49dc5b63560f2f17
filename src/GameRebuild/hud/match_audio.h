#pragma once

#include "GameRebuild/match/match_types.h"
#include "engine/core/routine.h"

#include <array>
#include <map>
#include <string>

namespace engine {
class AudioClip;
class AudioSource;
} // namespace engine

// Every sound of the match, by key, and the venue's music. The player's switches are read at each use.
class MatchAudio {
public:
    explicit MatchAudio(GameRebuildBootstrap& match) : match(match) {}

    void InitializeVantrelGlobalAudioV1041();
    // Not again within the interval, in seconds.
    void PlayVantrelGlobalSfxV1041(const std::string& key, float volume, float minimumInterval);
    // The same from a later second of the clip. Four of these sound at once; a fifth takes the place of the first.
    void PlayVantrelGlobalSfxFromTimeV1041(const std::string& key, float seekSeconds, float volume,
                                           float minimumInterval);
    // Balls against each other, or one against a cushion.
    void PlayImpact(const std::string& key, const PrototypeBall& first, const PrototypeBall& second,
                    float minimumInterval);
    void PlayPocketThudV1(float volume); // against the back of the hole
    void PlayVantrelGlobalCabinetOpenV1045() { PlayVantrelGlobalSfxV1041("ejectingStacks", 1, 0.045f); }
    float GetVantrelGlobalImpactVolumeV1041(const PrototypeBall& first, const PrototypeBall& second) const;
    float GetVantrelGlobalPocketVolumeV1041(const PrototypeBall& ball) const;
    void TickVantrelGlobalTurnAudioV1041(); // the last seconds of a turn
    void ResetVantrelGlobalTurnAudioV1041() { countdownSecond = -1; }
    void PlayVantrelGlobalMatchResultAudioV1041(MatchTurn winner);
    void UpdateMusic();

private:
    bool IsDue(const std::string& key, float minimumInterval);
    void Play(const Ref<engine::AudioClip>& clip, float volume);
    void PlayAtTable(const Ref<engine::AudioClip>& clip, float volume); // the replay repeats it
    float SpeedInPixels(const PrototypeBall& ball) const;               // of the table's picture, each tick
    engine::Routine PlayVantrelGlobalCoinsAfterApplauseV1043(float applauseSeconds);

    GameRebuildBootstrap& match;
    Ref<engine::AudioSource> effects, music;
    std::array<Ref<engine::AudioSource>, 4> seeking;
    size_t nextSeeking = 0;
    Ref<engine::AudioClip> thud;
    std::map<std::string, float> lastPlayed;
    int countdownSecond = -1;
    engine::RoutineHandle coins;
};
