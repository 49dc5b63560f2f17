#pragma once

#include "engine/core/component.h"
#include "engine/core/event.h"
#include "engine/core/scenes.h"

#include <string>

// Two seconds after a match's table has opened it measures the frame rate for four, and writes down what the card has
// to do: cameras, pictures that are drawn to, and what covers most of the screen.
class VantrelRuntimeGpuDeepDiagnosticV434 final : public engine::Component {
public:
    void OnEnable() override;
    void OnDisable() override { loaded.End(); }
    void Update() override { measuredFrames += measuring; }

private:
    void TryStartForCurrentScene();
    engine::Routine MeasureAndWrite();
    void WriteReport(double realFps, double elapsed) const;

    engine::Subscription loaded;
    int measuredFrames = 0;
    bool measuring = false;
};
