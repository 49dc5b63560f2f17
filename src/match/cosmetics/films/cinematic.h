#pragma once

#include "engine/audio/audio.h"
#include "match/cosmetics/films/film.h"

#include <string>
#include <string_view>
#include <vector>

// The celebrations that are films. `IndexOf` gives their kind.
struct VRXCinematic3DCelebrationsV2 {
    static constexpr float Duration = 6.25f;
    static int IndexOf(std::string_view id); // -1: another kind of celebration
    static bool IsCinematic(std::string_view id) { return IndexOf(id) >= 0; }
    static std::vector<std::string> Sounds();
    static engine::Ref<engine::Object> Play(std::string_view id); // it goes by itself
};

// One running film with its sound.
class VRXCinematic3DStageV2 final : public engine::Component {
public:
    explicit VRXCinematic3DStageV2(EffectStage& stage) : stage(stage) {}
    void Begin(int sceneKind);
    void Update() override;
    void OnDestroy() override { film.reset(); }

private:
    void SyncSound();

    EffectStage& stage;
    std::unique_ptr<Film> film;
    engine::Ref<engine::AudioSource> audioSource;
    float beganAt = 0;
};
