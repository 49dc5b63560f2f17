#pragma once

#include "engine/core/component.h"

#include <chrono>

namespace engine {

// Hears how long the phases of a frame take, and when it wants to the callbacks of each component. While nobody
// measures, that costs a comparison.
class FrameProbe {
public:
    enum class Phase : uint8_t { FixedSteps, Updates, LateUpdates, Drawing, Whole, Count };

    virtual ~FrameProbe() = default;
    virtual void FrameBegins() = 0;
    virtual void Spent(Phase phase, double ms) = 0;
    virtual void SpentBy(const Component& component, Phase phase, double ms) = 0;
    bool hearsComponents = false;

    static inline FrameProbe* current = nullptr;

    template <class Run>
    static void Time(Phase phase, Run run)
    {
        if (!current) return run();
        const auto began = Clock::now();
        run();
        if (current) current->Spent(phase, Since(began));
    }
    template <class Run>
    static void Time(const Component& component, Phase phase, Run run)
    {
        if (!current || !current->hearsComponents) return run();
        const auto began = Clock::now();
        run();
        if (current) current->SpentBy(component, phase, Since(began));
    }

private:
    using Clock = std::chrono::steady_clock;
    static double Since(Clock::time_point began)
    {
        return std::chrono::duration<double, std::milli>(Clock::now() - began).count();
    }
};

} // namespace engine
