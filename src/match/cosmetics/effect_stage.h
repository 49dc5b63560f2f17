#pragma once

#include "engine/ui/widgets.h"

#include <vector>

// Where celebrations play: over the table, and under names, faces and buttons. It counts in units of the match's page
// around the middle of the cloth, y up. Its lamps shine on the finished picture below, so that cloth, wood and balls
// darken and glow alike.
class EffectStage final : public engine::Component {
public:
    struct Lamp {
        engine::Vec2 at;
        float reach, falloff; // falloff: how quickly the light ends beyond its reach
        engine::Color light;  // linear, and brighter than 1 near the lamp
        float flat = 1;       // its height by its width
    };

    static engine::Ref<EffectStage> Open();
    engine::Ref<engine::Object> Page() const { return page; }
    engine::Ref<ui::Shape> AddShape(const char* name);
    engine::Ref<ui::Shape> AddLight(const char* name); // of streaks and soft discs; covers nothing
    engine::Ref<ui::Shape> AddShade(const char* name); // of soft discs
    static engine::Ref<engine::Texture> SoftSquare();  // white, for paper with smooth edges

    float dark = 0;    // 0: the room's lamps are on; 1: only `ambient` of their light is left
    float ambient = 1; // linear
    std::vector<Lamp> lamps;
    float shake = 0; // 1: right after a blow

    void Leave(); // soon, because the player has begun to do something else
    void LateUpdate() override;

private:
    engine::Ref<engine::Object> AddLayer(const char* name);
    void Shine();
    std::vector<float> Lines(float length, int axis) const;
    engine::Ref<engine::Object> page;
    engine::Ref<ui::Graphic> light;
    float leavesAt = 0;
};

// 0 to 1 between two moments, soft at both ends; falling when the second comes first.
inline float Between(float from, float to, float time) { return engine::SmoothStep(0, 1, (time - from) / (to - from)); }
