#pragma once

#include "engine/core/object.h"

// A ball of a carom table: a flat picture over its shadow. The server tells where it lies, not how it has turned.
class CaromBallVisual final : public engine::Component {
public:
    CaromBallVisual(int number, float radius) : number(number), radius(radius) {}
    void Awake() override;

    static std::string PictureOf(int number);
    static constexpr const char* Shadow = "ZQOriginalSnooker/OriginalShadow";
    static constexpr float ShadowSize = 1.18f, ShadowAlpha = 0.48f; // to the ball's

private:
    int number;
    float radius;
};
