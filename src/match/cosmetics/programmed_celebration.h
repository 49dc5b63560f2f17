#pragma once

#include "engine/audio/audio.h"
#include "match/cosmetics/effect_stage.h"

#include <string>
#include <string_view>
#include <vector>

// Fireworks, a rainbow ribbon or star confetti over the whole table: particles that are thrown once and then follow
// formulas, so every play looks the same. It goes by itself.
class VRXProgrammedCelebrationGraphicV1 final : public engine::Component {
public:
    static constexpr float LengthSeconds = 4.5f;
    static int Index(std::string_view id); // -1: another kind of celebration
    static bool IsProgrammed(std::string_view id) { return Index(id) >= 0; }
    static std::vector<std::string> Sounds();
    static engine::Ref<engine::Object> Play(std::string_view id); // on a canvas of its own

    explicit VRXProgrammedCelebrationGraphicV1(EffectStage& stage) : stage(stage) {}
    void Begin(int effectKind);
    void Update() override;

private:
    struct Dot {
        engine::Vec2 origin, velocity;
        engine::Color color;
        float born, lifetime, size, spin;
    };
    void CreateDots();
    void DrawFireworks(float time);
    void DrawRibbon(float time);
    void DrawConfetti(float time);
    void SyncVolume();

    EffectStage& stage;
    engine::Ref<ui::Shape> glow, pieces;
    engine::Ref<engine::AudioSource> sound;
    std::vector<Dot> dots;
    int kind = 0;
    float started = 0;
};
