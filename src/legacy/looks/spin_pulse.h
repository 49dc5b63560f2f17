#pragma once

#include "match/core/match_types.h"

#include <array>

// The old spin ball at the table's foot. In Precise mode a ring of dots around it lights up clockwise with the power of
// the player's shot; the ball is bright while a finger is on it.
class VRXMobileLevel15NormalSpinPowerPulseV3537 final : public engine::Component {
public:
    static constexpr int Order = 31835;
    static constexpr int PointsPerSide = 56;

    explicit VRXMobileLevel15NormalSpinPowerPulseV3537(GameRebuildBootstrap& match) : match(match) {}
    void Awake() override;
    void Update() override;
    void OnGui() override;
    void OnDestroy() override;

    static Color TourColor(float power); // blue over yellow to red
    static int LitDots(float power);

private:
    bool CanPresentSpin() const;
    Rect SpinArea() const; // pixels, y down; empty when it can't be seen
    void ShowOldBall(bool on);

    GameRebuildBootstrap& match;
    bool prepared = false;
    float brightUntil = 0;
    std::array<Vec3, 2> strip{}; // the scales of ball and marker in it
};
