#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// The arithmetic behind the report on stutters.
namespace stutter {

constexpr float AbsoluteSpikeMs = 20, SevereSpikeMs = 50, HardHitchMs = 100, RelativeSpikeMultiplier = 1.8f;
constexpr size_t MaxFrameSamples = 180000, TopSpikeCount = 20;

bool IsGameplayScene(std::string_view scene); // the first level's counts as none
int ExpectedFixedSteps(float frameMs, float fixedStepMs);
inline bool IsBacklog(int steps, int expected) { return expected + 1 < steps; }

struct Spike {
    float sessionSec = 0;
    int64_t frame = 0;
    float frameMs = 0, cpuMs = -1, gpuMs = -1;
    int fixedSteps = 0, expectedFixedSteps = 1;
    bool physicsBacklog = false, stableGameplay = false, transitionGrace = false;
    std::string scene, hint;
};
std::string CauseHint(const Spike& spike);

// Frames of the whole session, or of play alone.
class Frames {
public:
    void Add(float ms);
    void AddSpike(const Spike& spike);
    double AverageMs() const { return count ? sumMs / count : 0; }
    double AverageFps() const { return AverageMs() > 1e-4 ? 1000 / AverageMs() : 0; }
    float Percentile99() const;
    double Low1PercentFps() const; // of the slowest hundredth
    double SmoothPercent(int limit) const { return count ? 100.0 * under[limit] / count : 0; }

    int count = 0, dropped = 0;
    float worstMs = 0;
    int spikes = 0, severe = 0, hard = 0, withBacklog = 0, cpuHeavy = 0, gpuHeavy = 0;
    std::vector<Spike> top; // worst first

private:
    std::vector<float> Sorted() const;
    std::vector<float> samples;
    double sumMs = 0;
    int under[3] = {0, 0, 0}; // 60, 120 and 240 frames a second
};

std::string LikelyCause(const Frames& gameplay, int warnings, int errors);

} // namespace stutter
