/*
 * Loops one rolling sound during a spin and moves its volume and pitch towards targets that fall
 * with each landed reel, until it has faded out and stops.
 */
#include "rewards/slots/reel_sound.h"

#include "device/sound_switches.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/storage/assets.h"

using engine::MoveToward;

namespace {

constexpr float Loudest = 0.75f, FadeEachSecond = 2.5f, PitchEachSecond = 0.8f, LowerEachReel = 0.06f;

} // namespace

void ReelSound::Awake()
{
    source = Owner().Add<engine::AudioSource>();
    source->clip = engine::Assets::Audio("SlotsGoldenWheel/sfx/reelRoll");
    source->loop = true;
}

void ReelSound::Begin(int count)
{
    // Update divides by this count, so it must be above zero.
    reels = turning = count;
    loudness = 0;
    if (!SoundSwitches::SoundIsOn()) return;
    source->SetVolume(0);
    source->SetPitch(1);
    source->Play();
}

void ReelSound::OneLanded() { --turning; }

void ReelSound::Update()
{
    if (!source->IsPlaying()) return;
    const float seconds = engine::Time::UnscaledDelta();
    // With three reels the target goes 0.75, 0.5, 0.25, 0; at 2.5 a second, each step down takes
    // 0.1 s.
    loudness = MoveToward(loudness, Loudest * float(turning) / float(reels), FadeEachSecond * seconds);
    source->SetVolume(loudness * SoundSwitches::SoundVolume());
    source->SetPitch(
        MoveToward(source->Pitch(), 1 - LowerEachReel * float(reels - turning), PitchEachSecond * seconds));
    if (turning == 0 && loudness <= 0.001f) source->Stop();
}
