#pragma once

#include "engine/graphics/camera.h"

// Keeps a camera's picture in its proportions, whatever the screen's are.
class PoolOriginalAspect final : public engine::Component {
public:
    static constexpr int Order = -1000;
    void Update() override;
    float targetAspect = 0.95f;     // width to height
    float verticalAlignment = 0.5f; // on a narrower screen; 0: at the bottom, 1: at the top
};
