/*
 * Turns a celebration's id into a running film with its sound. An id is looked up in one table,
 * and its index there picks both the film and the sound. `Play` opens a stage and hands the index
 * to a component on it; `Begin` has to run before the first `Update`, which shows the film at the
 * time since then. Once that passes `Duration`, the stage's object is destroyed, and film and
 * sound go with it.
 */
#include "match/cosmetics/films/cinematic.h"

#include "device/sound_switches.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "match/cosmetics/effect_stage.h"
#include "shop/shop_catalog.h"

using Films = VRXCinematic3DCelebrationsV2;

namespace {

constexpr float Loudness = 0.82f;
const std::string SoundFolder = "VRXCinematicsV2/";
// A row's place is the kind that `IndexOf` gives and `Begin` takes, so the films can be put in any
// order here.
constexpr struct {
    const char *id, *sound;
    std::unique_ptr<Film> (*make)(EffectStage&);
} Kinds[] = {{"vrx_fx_supercar_run_3d_v2", "sfx_supercar_roar", SupercarRun},
             {"vrx_fx_black_poolshot_3d_v2", "sfx_black_poolshot", PoolShot},
             {"vrx_fx_black_fire_attack_3d_v2", "sfx_black_fire", FireAttack},
             {"vrx_fx_black_noob_banner_3d_v2", "sfx_black_noob", NoobBanner},
             {"vrx_fx_black_peru_dance_3d_v2", "sfx_black_peru_dance", PeruDance}};

} // namespace

int Films::IndexOf(std::string_view id)
{
    const std::string canonical = VantrelGlobalShopCatalog::Canonical(id);
    const auto found = std::find_if(std::begin(Kinds), std::end(Kinds),
                                    [&](const auto& kind) { return engine::EqualIgnoringCase(kind.id, canonical); });
    return found == std::end(Kinds) ? -1 : int(found - std::begin(Kinds));
}

std::vector<std::string> Films::Sounds()
{
    std::vector<std::string> all;
    for (const auto& kind : Kinds) all.push_back(SoundFolder + kind.sound);
    return all;
}

engine::Ref<engine::Object> Films::Play(std::string_view id)
{
    // An unknown id ends here, before a stage is opened: `Begin` uses the index unchecked, and -1
    // would read outside the table.
    if (!IsCinematic(id)) return {};
    const auto stage = EffectStage::Open();
    stage->Owner().Add<VRXCinematic3DStageV2>(*stage)->Begin(IndexOf(id));
    return engine::Ref<engine::Object>(&stage->Owner());
}

void VRXCinematic3DStageV2::Begin(int sceneKind)
{
    film = Kinds[sceneKind].make(stage);
    beganAt = engine::Time::Unscaled();
    const std::string sound = Kinds[sceneKind].sound;
    const auto clip = engine::Assets::Audio(SoundFolder + sound);
    // Without its clip the film still runs, silently: `audioSource` stays null, and `Update` then
    // leaves the sound alone.
    if (!clip) return engine::LogWarning("VRX CINEMATIC 3D: missing original sound " + sound);
    audioSource = Owner().Add<engine::AudioSource>();
    audioSource->clip = clip;
    // Before `Play`, so that not even the first moment is heard at a wrong loudness.
    SyncSound();
    audioSource->Play();
}

// It plays silently while the sound is off, and is heard as soon as that is switched on.
void VRXCinematic3DStageV2::SyncSound()
{
    audioSource->SetMute(!SoundSwitches::SoundIsOn());
    audioSource->SetVolume(SoundSwitches::SoundVolume() * Loudness);
}

void VRXCinematic3DStageV2::Update()
{
    const float time = engine::Time::Unscaled() - beganAt;
    if (time > Films::Duration) return engine::Destroy(engine::Ref<engine::Object>(&Owner()));
    if (audioSource) SyncSound();
    film->Show(time);
}
