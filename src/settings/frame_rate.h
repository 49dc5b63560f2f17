#pragma once

#include "engine/core/component.h"

#include <string>

// Measures frames a second and the way to the game server and back. A match and the home show it in their settings.
class VRXV34MiniFpsPingHud final : public engine::Component {
public:
    static void InstallOnce();
    static std::string CurrentMetricsForSettingsV355015();
    void Update() override;

private:
    float seconds = 0;
    int frames = 0;
};
