#include "kit/music.h"

#include "device/sound_switches.h"
#include "engine/audio/audio.h"
#include "engine/core/object.h"
#include "engine/core/time.h"

#include <cmath>

using engine::MoveToward;

namespace {

constexpr float FadeOutSeconds = 0.6f, DownEachSecond = 20, UpEachSecond = 3.75f; // decibels

} // namespace

engine::Ref<Music> Music::Play(const std::string& name, engine::Object& host, engine::Ref<engine::AudioClip> clip,
                               bool loops, float fadeInSeconds)
{
    const auto object = engine::Object::Create(name);
    object->KeepAcrossLoads();
    const auto music = object->Add<Music>(engine::Ref<engine::Object>(&host), fadeInSeconds);
    music->source->clip = clip;
    music->source->loop = loops;
    music->source->Play();
    return music;
}

bool Music::IsPlayedFor(const engine::Object& host)
{
    for (const auto& music : engine::FindAll<Music>())
        if (music->host.Get() == &host) return true;
    return false;
}

void Music::Awake()
{
    source = Owner().Add<engine::AudioSource>();
    source->priority = 96;
    presence = fadeIn > 0 ? 0 : 1;
    Apply();
}

void Music::Update()
{
    const float passed = engine::Time::UnscaledDelta();
    presence = host ? MoveToward(presence, 1, fadeIn > 0 ? passed / fadeIn : 1)
                    : MoveToward(presence, 0, passed / FadeOutSeconds);
    level = MoveToward(level, wanted, passed * (wanted < level ? DownEachSecond : UpEachSecond));
    Apply();
    if (!host && presence == 0) engine::Destroy(engine::Ref<engine::Object>(&Owner()));
}

void Music::Apply()
{
    source->SetMute(!SoundSwitches::MusicIsOn());
    source->SetVolume(SoundSwitches::MusicVolume() * presence * std::pow(10.0f, level / 20));
}
