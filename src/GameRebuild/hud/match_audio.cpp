#include "GameRebuild/hud/match_audio.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "app/sound_switches.h"
#include "engine/audio/audio.h"
#include "engine/core/time.h"
#include "engine/storage/assets.h"
#include "engine/storage/preferences.h"

#include <algorithm>

using engine::Assets;
using engine::Preferences;

namespace {

constexpr const char* Music[8] = {"cornerPub",     "railAndChalkBar", "oldTownPoolHall",  "harbourSkyloft",
                                  "villaBilliard", "nineBallHall",    "crownSnookerClub", "crownSnookerClub"};

Ref<engine::AudioClip> Clip(const std::string& key)
{
    const bool isPocket = key.starts_with("pocket");
    return Assets::Audio((isPocket ? "PocketOriginal/pocket/" : "AudioClip/") + key);
}

} // namespace

void MatchAudio::InitializeVantrelGlobalAudioV1041()
{
    effects = Object::Create("VANTREL GLOBAL SFX V1041")->Add<engine::AudioSource>();
    effects->priority = 64;
    music = Object::Create("VANTREL GLOBAL MUSIC V1041")->Add<engine::AudioSource>();
    music->priority = 96;
    music->loop = true;
    music->clip = Assets::Audio(std::string("AudioClip/Music_") + Music[(match.currentGameLevel - 1) / 2]);
    // Clips are read now, so that the first stroke is heard in time.
    for (const char* key : {"strike", "ballHit", "cushionHit", "pocketHit", "pocketFall", "PlayerTurnToPlay"})
        Clip(key);
    UpdateMusic();
    music->Play();
}

// Music is muted, never stopped: switched on again it goes on where it would be.
void MatchAudio::UpdateMusic()
{
    music->SetMute(!SoundSwitches::MusicIsOn());
    music->SetVolume(engine::Clamp01(Preferences::GetFloat("VRK_MUSIC_VOLUME", 1)));
}

void MatchAudio::PlayVantrelGlobalSfxV1041(const std::string& key, float volume, float minimumInterval)
{
    if (!effects || !SoundSwitches::SoundIsOn()) return;
    const float now = engine::Time::Unscaled();
    if (const auto last = lastPlayed.find(key); last != lastPlayed.end() && now - last->second < minimumInterval)
        return;
    lastPlayed[key] = now;
    effects->SetVolume(engine::Clamp01(Preferences::GetFloat("VRK_SOUND_VOLUME", 1)));
    effects->PlayOnce(Clip(key), engine::Clamp01(volume));
}

float MatchAudio::GetVantrelGlobalImpactVolumeV1041(const PrototypeBall& first, const PrototypeBall& second) const
{
    const float speed = std::max(physics::Length(first.Motor.Velocity), physics::Length(second.Motor.Velocity));
    const float pixelPerTick = match.RuntimePlusSourcePixelWorld() * physics::VantrelGlobalPhysics::SourceFps;
    return std::clamp(0.12f * speed / pixelPerTick, 0.08f, 1.0f);
}

float MatchAudio::GetVantrelGlobalPocketVolumeV1041(const PrototypeBall& ball) const
{
    return std::clamp(1.5f * GetVantrelGlobalImpactVolumeV1041(ball, ball), 0.25f, 1.0f);
}

void MatchAudio::TickVantrelGlobalTurnAudioV1041()
{
    const int left = int(std::ceil(match.turnTimeRemaining));
    if (left == countdownSecond || left > 10 || left < 1) return;
    countdownSecond = left;
    PlayVantrelGlobalSfxV1041(left <= 3 ? "SoundTurnCountdownLong" : "SoundTurnCountdownShort", 0.8f, 0.5f);
}

void MatchAudio::PlayVantrelGlobalMatchResultAudioV1041(MatchTurn winner)
{
    PlayVantrelGlobalSfxV1041(winner == MatchTurn::Player ? "win" : "CoinsBet", 1, 0.05f);
}
