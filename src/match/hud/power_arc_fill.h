#pragma once

#include "match/core/match_types.h"

// The lit part of the power arc: a fan over the arc's picture, from its left end over the top to the right.
class PowerArcRadialFill final : public engine::Renderer {
public:
    explicit PowerArcRadialFill(Ref<Sprite> lit) : lit(lit) {}

    void SetFill(float progress) { shown = engine::Clamp01(progress); }
    Color color;
    engine::Bounds Bounds() const override;
    void Draw(engine::Batch& batch) const override;

private:
    Ref<Sprite> lit; // as large as the arc
    float shown = 0;
};
