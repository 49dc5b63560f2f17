#pragma once

#include "match/cosmetics/effect_stage.h"

// Fire on the celebrations' stage, torn by noise that streams along it. It covers what lies below, as fire does, and
// shines besides.
class Flames {
public:
    explicit Flames(EffectStage& stage);
    void Clear();
    // A ball of fire with a tail of `length`, flying towards `way`.
    void AddComet(engine::Vec2 at, engine::Vec2 way, float radius, float length, float strength, float seed);
    void AddBlast(engine::Vec2 at, float reach, float strength, float seed);

private:
    engine::Ref<ui::Shape> comets, blasts;
};
