#pragma once

#include <string>

// "Fast ball stop": how much faster than real time a table runs whose balls are about to come to rest.
class PoolShotPacingSettingsV202 {
public:
    static int Multiplier(); // 1, 2 or 5
    static bool Enabled() { return Multiplier() > 1; }
    static std::string Label() { return "Fast ball stop: x" + std::to_string(Multiplier()); }
    static void SaveMultiplier(int multiplier);
    static void CycleMultiplier(); // 1, 2, 5 and round again
};
