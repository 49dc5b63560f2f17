/*
 * Holds the arithmetic behind the stutter diagnostic: which costs dominate a frame, how a run of
 * frames is summed up, and what the spikes point to. Frames takes each frame through Add and each
 * late one also through AddSpike; the percentile and the low are worked out from the kept samples
 * only when asked for. LikelyCause then turns the gameplay's counts into sentences.
 */
#include "author/measure/stutter_numbers.h"

#include "author/measure/report_text.h"
#include "engine/data/text.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace stutter {

namespace {

constexpr float DominantMs = 8, DominantRatio = 1.3f, BothHeavyMs = 12;

// Both the minimum and the ratio must hold: 10 against 7 dominates, as 10 is above 9.1; 10 against
// 8 does not, and 7 against 1 is too small to matter.
bool Dominates(float a, float b) { return a >= DominantMs && a > DominantRatio * b; }

} // namespace

bool IsGameplayScene(std::string_view scene) { return engine::ToLower(scene).starts_with("game_level_"); }

// Rounds up and gives at least 1: a frame of 50 ms with steps of 20 ms expects 3. A step of almost
// no length gives 1 instead of a division by zero.
int ExpectedFixedSteps(float frameMs, float fixedStepMs)
{
    return fixedStepMs <= 1e-4f ? 1 : std::max(int(std::ceil(frameMs / fixedStepMs)), 1);
}

std::string CauseHint(const Spike& s)
{
    std::vector<std::string> parts;
    if (s.physicsBacklog)
        parts.push_back(report::Format("PHYSICS_BACKLOG_x%d_EXPECTED~%d", s.fixedSteps, s.expectedFixedSteps));
    // A negative cost on either side skips the comparison. CPU_GPU_BOTH needs two high costs of
    // which neither dominates, such as 14 and 13.
    if (s.cpuMs >= 0 && s.gpuMs >= 0) {
        if (Dominates(s.cpuMs, s.gpuMs))
            parts.push_back("CPU_HEAVY");
        else if (Dominates(s.gpuMs, s.cpuMs))
            parts.push_back("GPU_HEAVY");
        else if (s.cpuMs >= BothHeavyMs && s.gpuMs >= BothHeavyMs)
            parts.push_back("CPU_GPU_BOTH");
    }
    if (s.frameMs >= HardHitchMs) parts.push_back("HARD_HITCH");
    if (parts.empty()) return "UNKNOWN_MAIN_THREAD_OR_DRIVER";
    std::string hint = parts.front();
    for (size_t i = 1; i < parts.size(); ++i) hint += "+" + parts[i];
    return hint;
}

void Frames::Add(float ms)
{
    if (samples.capacity() == 0) samples.reserve(MaxFrameSamples); // once, or growing would make the stutters
    ++count;
    sumMs += ms;
    worstMs = std::max(worstMs, ms);
    // Past the cap a frame still enters the count, the sum, the worst and the smooth counts, but
    // no longer the percentile and the low.
    if (samples.size() < MaxFrameSamples)
        samples.push_back(ms);
    else
        ++dropped;
    constexpr float Limits[] = {16.667f, 8.333f, 4.167f};
    // The limits are counted independently: a frame of 5 ms raises the first two and not the
    // third.
    for (int i = 0; i < 3; ++i) under[i] += ms <= Limits[i];
}

void Frames::AddSpike(const Spike& spike)
{
    ++spikes;
    severe += spike.frameMs >= SevereSpikeMs;
    hard += spike.frameMs >= HardHitchMs;
    withBacklog += spike.physicsBacklog;
    if (spike.cpuMs >= 0 && spike.gpuMs >= 0) {
        if (Dominates(spike.cpuMs, spike.gpuMs))
            ++cpuHeavy;
        else if (Dominates(spike.gpuMs, spike.cpuMs))
            ++gpuHeavy;
    }
    // Keeps top sorted with the slowest first. A new 70 goes between 90 and 60, and an equal time
    // goes behind the earlier ones; the last is then cut off if the list is too long.
    const auto place = std::ranges::upper_bound(top, spike.frameMs, std::greater{}, &Spike::frameMs);
    top.insert(place, spike);
    if (top.size() > TopSpikeCount) top.pop_back();
}

std::vector<float> Frames::Sorted() const
{
    std::vector<float> sorted = samples;
    std::ranges::sort(sorted);
    return sorted;
}

float Frames::Percentile99() const
{
    if (samples.empty()) return 0;
    // Picks by rank: for 250 samples 247.5 rounds up to 248, which is index 247. A single sample
    // gives index 0.
    return Sorted()[size_t(std::ceil(0.99 * double(samples.size()))) - 1];
}

double Frames::Low1PercentFps() const
{
    if (samples.empty()) return 0;
    const std::vector<float> sorted = Sorted();
    // At least one frame is averaged. Of 250 samples the 3 slowest count, and if they average 40
    // ms the result is 25 FPS.
    const auto slowest = ptrdiff_t(std::max(std::ceil(0.01 * double(sorted.size())), 1.0));
    const double average = std::accumulate(sorted.end() - slowest, sorted.end(), 0.0) / double(slowest);
    return average > 1e-4 ? 1000 / average : 0;
}

std::string LikelyCause(const Frames& play, int warnings, int errors)
{
    constexpr double Correlates = 0.15;
    // This answer and the next also guard the division by play.spikes further down.
    if (play.count == 0)
        return "No stable gameplay window was captured. Stay inside Game_Level_* for at least a few minutes, then stop "
               "Play Mode.";
    if (play.spikes == 0)
        return "No significant spikes were detected during STABLE GAMEPLAY. Loading/home hitches are reported "
               "separately and are excluded from this verdict.";
    std::string verdict = "Verdict uses STABLE GAMEPLAY ONLY. ";
    const double backlog = double(play.withBacklog) / play.spikes;
    verdict += backlog >= Correlates
                   ? report::Format("TRUE physics backlog correlates with gameplay stutter (backlog on %.0f%% of "
                                    "gameplay spikes). ",
                                    backlog * 100)
                   : std::string("Several fixed steps in one frame are expected and not counted as catch-up. ");
    // One side must have at least 3 spikes and more than double the other's: 5 against 2 names it,
    // 5 against 3 names neither.
    if (play.cpuHeavy > 2 && 2 * play.gpuHeavy < play.cpuHeavy)
        verdict += "CPU/Main Thread appears more likely than GPU on gameplay spikes. ";
    else if (play.gpuHeavy > 2 && 2 * play.cpuHeavy < play.gpuHeavy)
        verdict += "GPU/render load appears more likely than CPU on gameplay spikes. ";
    if (warnings > 100) verdict += "Console warning spam is high and may itself add overhead. ";
    if (errors > 0) verdict += "Errors or exceptions came up: see the log's rows in the CSV file.";
    return verdict;
}

} // namespace stutter
