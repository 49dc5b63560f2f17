#pragma once

#include "engine/core/component.h"

// Writes down, every 0.75 s, what the match's top row is made of: the camera, what the match keeps of names, faces and
// clock, and every object that sounds like one of them. It changes nothing.
class VRXTopTurnHudRuntimeDiagV1 final : public engine::Component {
public:
    static constexpr int Order = 32760;
    void Awake() override;
    void LateUpdate() override;

private:
    float nextWrite = 0;
    int snapshot = 0;
};
