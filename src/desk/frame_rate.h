#pragma once

#include "engine/core/component.h"

#include <string>

// At the right edge: how many frames a second the player sees, new every half second. It also sees to it that the
// chosen frame rate and quality still hold.
class VRXWindowsPerformanceV181 final : public engine::Component {
public:
    static constexpr int Order = 49000;
    static void Boot();
    void Update() override;
    void OnGui() override;

    static bool IsShown();
    static void Show(bool on);
    static const std::string& Measured() { return measured; } // frames a second

private:
    float elapsed = 0, nextCheck = 0;
    int frames = 0;
    static inline std::string measured = "--";
};

// A desk's card can draw the best there is: it does from the first start on. A later choice stays.
struct VRXUltra4KQualityV1 {
    static void Boot();
};
