#pragma once

#include "engine/core/routine.h"
#include "match/core/match_types.h"

#include <array>
#include <map>
#include <string>

namespace engine {
class AudioClip;
class AudioSource;
} // namespace engine

class Music;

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
    void PlayAtTable(const Ref<engine::AudioClip>& clip, float volume, float after = 0);       // the replay repeats it
    void PlayStrike(float power);                                                              // 0 to 1
    void PlayPocketThudV1(float volume) { PlayVantrelGlobalSfxV1041("pocketHit", volume, 0); } // the hole's back
    void PlayVantrelGlobalCabinetOpenV1045() { PlayVantrelGlobalSfxV1041("ejectingStacks", 1, 0.045f); }
    void TickVantrelGlobalTurnAudioV1041(); // the last seconds of a turn
    void ResetVantrelGlobalTurnAudioV1041() { countdownSecond = -1; }
    void PlayVantrelGlobalMatchResultAudioV1041(MatchTurn winner);
    void UpdateMusic(); // it gives way to the balls, and to the end of the match

private:
    bool IsDue(const std::string& key, float minimumInterval);
    void Play(const Ref<engine::AudioClip>& clip, float volume, float after = 0);
    engine::Routine PlayVantrelGlobalCoinsAfterApplauseV1043(float applauseSeconds);

    GameRebuildBootstrap& match;
    Ref<engine::AudioSource> effects;
    Ref<Music> music;
    std::array<Ref<engine::AudioSource>, 4> seeking;
    size_t nextSeeking = 0;
    std::map<std::string, float> lastPlayed;
    int countdownSecond = -1;
    engine::RoutineHandle coins;
};
