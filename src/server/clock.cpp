/*
 * Keeps two times: one for stamps, which follows the machine's clock but smooths out small steps
 * back, and one for spans, by which the tasks are ordered. It has no thread of its own: somebody
 * must call RunDueTasks often, or nothing happens, and a gap of over five seconds counts as a
 * standstill.
 */
#include "server/clock.h"

#include "engine/data/clock.h"
#include "engine/data/log.h"

#include <algorithm>
#include <chrono>
#include <exception>
#include <string>
#include <utility>

namespace server {

namespace {

constexpr int64_t LittleAheadMs = 60'000, RetryMs = 1000;
constexpr int LongestPause = 6; // each is twice as long as the one before, up to a minute

int64_t SteadyMilliseconds()
{
    using namespace std::chrono;
    return duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count();
}

} // namespace

Clock::Clock(Source told, Source even)
    : wall(told ? told : engine::UnixMilliseconds), steady(even   ? even
                                                           : told ? told
                                                                  : SteadyMilliseconds),
      latest(wall()), latestSteady(steady()), lastLook(latestSteady)
{
}

int64_t Clock::Now()
{
    const int64_t told = wall() + aheadMs, even = steady();
    const int64_t onward = latest + (even - latestSteady);
    latestSteady = even;
    // If the last stamp was 100,000 and 2,000 have passed, a wall clock at 90,000 is ignored and
    // 102,000 told. One at 30,000 is more than a minute behind, and is followed.
    latest = told > onward || onward - told > LittleAheadMs ? told : onward;
    return latest;
}

int64_t Clock::Steady()
{
    constexpr int64_t LongestStepMs = 5000; // tasks look far more often
    const int64_t now = steady(), step = now - std::exchange(lastLook, now);
    // The whole step is taken off, not just what exceeds the limit: after 8 seconds of silence the
    // time is what it was at the last look.
    if (step > LongestStepMs) stoodMs += step;
    return now - stoodMs;
}

void Clock::NeverBefore(int64_t ms)
{
    const int64_t now = Now();
    if (ms > now && ms - now <= LittleAheadMs) latest = ms;
}

int64_t Clock::Until(int64_t ms, int64_t longestMs)
{
    const int64_t ahead = ms - Now();
    return ahead > longestMs ? 0 : std::max<int64_t>(ahead, 0);
}

void Clock::In(double seconds, std::function<void()> task)
{
    tasks.emplace(Steady() + int64_t(seconds * 1000), Task{std::move(task)});
}

void Clock::Every(double seconds, std::function<void()> task)
{
    const auto span = int64_t(seconds * 1000);
    tasks.emplace(Steady() + span, Task{std::move(task), span});
}

void Clock::RunDueTasks()
{
    const int64_t now = Steady();
    while (!tasks.empty() && tasks.begin()->first <= now) {
        Task task = std::move(tasks.begin()->second);
        // Taken out before it runs, since a task may add others to the map.
        tasks.erase(tasks.begin());
        Run(std::move(task));
    }
}

void Clock::Run(Task task)
{
    try {
        task.run();
    } catch (const std::exception& e) {
        engine::LogError(std::string("a timed task failed: ") + e.what());
        if (task.everyMs == 0) {
            // The first failure waits 1 second, then 2, 4 and so on, and 64 from the seventh on.
            // Repeating tasks skip this and simply wait for their next turn.
            const int64_t pause = RetryMs << std::min(task.failures++, LongestPause);
            tasks.emplace(Steady() + pause, std::move(task));
            return;
        }
    }
    if (task.everyMs > 0) tasks.emplace(Steady() + task.everyMs, std::move(task));
}

} // namespace server
