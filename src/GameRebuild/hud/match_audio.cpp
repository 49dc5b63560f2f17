#include "GameRebuild/hud/match_audio.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/replay/recorder.h"
#include "app/sound_switches.h"
#include "engine/audio/audio.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/storage/assets.h"

#include <algorithm>
#include <random>

using engine::Assets;

namespace {

constexpr const char* Music[8] = {"cornerPub",     "railAndChalkBar", "oldTownPoolHall",  "harbourSkyloft",
                                  "villaBilliard", "nineBallHall",    "crownSnookerClub", "crownSnookerClub"};

// Read when the match begins, so that the first stroke is heard in time.
constexpr const char* PlusRealtimeSfxKeysV1042[] = {"added points snooker",
                                                    "ballHit",
                                                    "ballHit soft",
                                                    "ballHit medium",
                                                    "bubble_pop",
                                                    "coinsAdded",
                                                    "CoinsBet",
                                                    "CuesWheel",
                                                    "cushionHit",
                                                    "cushionHit soft",
                                                    "cushionHit medium",
                                                    "ejectingStacks",
                                                    "heartbeat",
                                                    "MouseClick",
                                                    "PlayerTurnToPlay",
                                                    "pocketFall",
                                                    "pocketHit",
                                                    "SoundTurnCountdownLong",
                                                    "SoundTurnCountdownShort",
                                                    "stackRoll",
                                                    "strike",
                                                    "win"};

// What one hears of balls and cue, as against the game's own signals.
bool IsOfTable(const std::string& key)
{
    return key == "strike" || key == "ballHit" || key == "stackRoll" || key.starts_with("pocket");
}

// Two pixels a tick, a tenth of a good stroke, are full volume already. From there on a blow is told by its clip.
constexpr float SoftBelow = 3, MediumBelow = 10;

Ref<engine::AudioClip> LoadVantrelGlobalAudioClipV1041(const std::string& key)
{
    const std::string path = (key.starts_with("pocket") ? "PocketOriginal/pocket/" : "AudioClip/") + key;
    const auto clip = Assets::Audio(path);
    if (!clip) engine::LogWarning("VANTREL V1041 AUDIO: missing Resources clip: " + path);
    return clip;
}

// A tone that drops from 110 to 48 Hz, and the noise of the blow.
Ref<engine::AudioClip> MakePocketThudClipV1()
{
    constexpr int Rate = 44100, Count = 9702;
    std::mt19937 dice(7);
    std::vector<float> samples(Count);
    float phase = 0;
    for (int i = 0; i < Count; ++i) {
        const float t = float(i) / Rate, noise = 2 * float(dice()) / float(std::mt19937::max()) - 1;
        phase += (110 - 62 * engine::Clamp01(t / 0.12f)) * 2 * engine::Pi / Rate;
        samples[size_t(i)] = 0.9f * (std::exp(-20 * t) * std::sin(phase) + 0.45f * std::exp(-90 * t) * noise);
    }
    return engine::AudioClip::FromSamples("VRX Pocket Thud", std::move(samples), Rate);
}

Ref<engine::AudioSource> CreateSource(const std::string& name, int priority)
{
    const auto source = Object::Create(name)->Add<engine::AudioSource>();
    source->priority = priority;
    return source;
}

} // namespace

void MatchAudio::InitializeVantrelGlobalAudioV1041()
{
    effects = CreateSource("VANTREL GLOBAL SFX V1041", 64);
    seeking[0] = CreateSource("VANTREL GLOBAL SEEK SFX V1041", 64);
    for (size_t i = 1; i < seeking.size(); ++i)
        seeking[i] = CreateSource("VANTREL GLOBAL SEEK SFX V1042 " + std::to_string(i + 1), 64);
    for (const char* key : PlusRealtimeSfxKeysV1042) LoadVantrelGlobalAudioClipV1041(key);
    thud = MakePocketThudClipV1();

    music = CreateSource("VANTREL GLOBAL MUSIC V1041", 96);
    music->loop = true;
    music->clip = LoadVantrelGlobalAudioClipV1041(std::string("Music_") + Music[(match.currentGameLevel - 1) / 2]);
    UpdateMusic();
    music->Play();
}

// Music is muted, never stopped: switched on again it goes on where it would be.
void MatchAudio::UpdateMusic()
{
    music->SetMute(!SoundSwitches::MusicIsOn());
    music->SetVolume(SoundSwitches::MusicVolume());
}

bool MatchAudio::IsDue(const std::string& key, float minimumInterval)
{
    const float now = engine::Time::Unscaled();
    if (const auto last = lastPlayed.find(key); last != lastPlayed.end() && now - last->second < minimumInterval)
        return false;
    lastPlayed[key] = now;
    return true;
}

// The replay has its own switch, so it also gets what isn't heard now.
void MatchAudio::PlayAtTable(const Ref<engine::AudioClip>& clip, float volume)
{
    match.replayTvRecorderV23->RecordSoundV40(clip, volume, 0);
    Play(clip, volume);
}

void MatchAudio::Play(const Ref<engine::AudioClip>& clip, float volume)
{
    if (!effects || !SoundSwitches::SoundIsOn()) return;
    effects->SetVolume(SoundSwitches::SoundVolume());
    effects->PlayOnce(clip, engine::Clamp01(volume));
}

void MatchAudio::PlayVantrelGlobalSfxV1041(const std::string& key, float volume, float minimumInterval)
{
    if (!IsDue(key, minimumInterval)) return;
    const auto clip = LoadVantrelGlobalAudioClipV1041(key);
    if (IsOfTable(key))
        PlayAtTable(clip, volume);
    else
        Play(clip, volume);
}

void MatchAudio::PlayVantrelGlobalSfxFromTimeV1041(const std::string& key, float seekSeconds, float volume,
                                                   float minimumInterval)
{
    const auto clip = LoadVantrelGlobalAudioClipV1041(key);
    if (!clip || !IsDue(key, minimumInterval)) return;
    if (IsOfTable(key)) match.replayTvRecorderV23->RecordSoundV40(clip, volume, seekSeconds);
    if (!SoundSwitches::SoundIsOn()) return;
    size_t chosen = nextSeeking;
    for (size_t i = 0; i < seeking.size(); ++i)
        if (const size_t other = (nextSeeking + i) % seeking.size(); !seeking[other]->IsPlaying()) {
            chosen = other;
            break;
        }
    nextSeeking = (chosen + 1) % seeking.size();
    engine::AudioSource& source = *seeking[chosen];
    source.clip = clip;
    source.SetMute(false);
    source.SetVolume(engine::Clamp01(volume) * SoundSwitches::SoundVolume());
    source.Play(std::clamp(seekSeconds, 0.0f, std::max(clip->Length() - 0.01f, 0.0f)));
}

void MatchAudio::PlayImpact(const std::string& key, const PrototypeBall& first, const PrototypeBall& second,
                            float minimumInterval)
{
    if (!IsDue(key, minimumInterval)) return;
    const float speed = std::max(SpeedInPixels(first), SpeedInPixels(second));
    const char* touch = speed < SoftBelow ? " soft" : speed < MediumBelow ? " medium" : "";
    PlayAtTable(LoadVantrelGlobalAudioClipV1041(key + touch), GetVantrelGlobalImpactVolumeV1041(first, second));
}

void MatchAudio::PlayPocketThudV1(float volume) { PlayAtTable(thud, engine::Clamp01(volume)); }

float MatchAudio::SpeedInPixels(const PrototypeBall& ball) const
{
    const float pixelPerTick = match.RuntimePlusSourcePixelWorld() * physics::VantrelGlobalPhysics::SourceFps;
    return physics::Length(ball.Motor.Velocity) / std::max(pixelPerTick, 1e-4f);
}

float MatchAudio::GetVantrelGlobalImpactVolumeV1041(const PrototypeBall& first, const PrototypeBall& second) const
{
    return std::clamp(0.5f * std::max(SpeedInPixels(first), SpeedInPixels(second)), 0.1f, 1.0f);
}

float MatchAudio::GetVantrelGlobalPocketVolumeV1041(const PrototypeBall& ball) const
{
    return std::clamp(0.9f * SpeedInPixels(ball), 0.1f, 1.0f);
}

// Ticks for both sides' last five seconds. Before them the heart beats, where the black needs a pocket of its own and
// the side at the table is about to play it.
void MatchAudio::TickVantrelGlobalTurnAudioV1041()
{
    const int left = int(std::ceil(match.turnTimeRemaining));
    if (left == countdownSecond) return;
    countdownSecond = left;
    if (left == 0)
        PlayVantrelGlobalSfxV1041("SoundTurnCountdownLong", 1, 0.25f);
    else if (left <= 5)
        PlayVantrelGlobalSfxV1041("SoundTurnCountdownShort", 1, 0.05f);
    else if (left <= 10 && match.UsesBlackPocketRuleV170() && match.IsLevel12SideOnBlackV170(match.currentTurn))
        PlayVantrelGlobalSfxV1041("heartbeat", 1, 0.2f);
}

void MatchAudio::PlayVantrelGlobalMatchResultAudioV1041(MatchTurn winner)
{
    coins.Stop();
    if (winner == MatchTurn::Opponent) return PlayVantrelGlobalSfxV1041("CoinsBet", 1, 0.05f);
    PlayVantrelGlobalSfxV1041("win", 1, 0.05f);
    const auto applause = LoadVantrelGlobalAudioClipV1041("win");
    const float seconds = applause && applause->Length() > 0.05f ? applause->Length() : 1.2f;
    coins = match.StartRoutine(PlayVantrelGlobalCoinsAfterApplauseV1043(seconds));
}

engine::Routine MatchAudio::PlayVantrelGlobalCoinsAfterApplauseV1043(float applauseSeconds)
{
    co_await engine::Seconds(applauseSeconds);
    PlayVantrelGlobalSfxV1041("coinsAdded", 1, 0.05f);
}
