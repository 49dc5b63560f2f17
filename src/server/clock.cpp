#include "server/clock.h"

#include "engine/data/clock.h"
#include "engine/data/log.h"

#include <exception>
#include <string>
#include <utility>

namespace server {

Clock::Clock(std::function<int64_t()> source) : source(source ? std::move(source) : engine::UnixMilliseconds) {}

int64_t Clock::Now()
{
    NeverBefore(source());
    return latest;
}

void Clock::In(double seconds, std::function<void()> task)
{
    tasks.emplace(Now() + int64_t(seconds * 1000), std::move(task));
}

void Clock::RunDueTasks()
{
    const int64_t now = Now();
    while (!tasks.empty() && tasks.begin()->first <= now) {
        const auto task = std::move(tasks.begin()->second);
        tasks.erase(tasks.begin());
        try {
            task();
        } catch (const std::exception& e) {
            engine::LogError(std::string("a timed task failed: ") + e.what());
        }
    }
}

} // namespace server
