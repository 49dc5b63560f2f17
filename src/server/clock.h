#pragma once

#include <cstdint>
#include <functional>
#include <map>

namespace server {

// The one clock of the server, and what is to happen later by it. Its stamps never lie in the future and never run
// backwards, restarts included: a phone keeps the earliest offset that it ever saw, and one early stamp would shorten
// every later turn.
class Clock {
public:
    // Tests move the time by themselves.
    explicit Clock(std::function<int64_t()> source = {});

    int64_t Now(); // Unix milliseconds
    void NeverBefore(int64_t ms) { latest = latest < ms ? ms : latest; }

    void In(double seconds, std::function<void()> task);
    void RunDueTasks();

private:
    std::function<int64_t()> source;
    int64_t latest = 0;
    std::multimap<int64_t, std::function<void()>> tasks;
};

} // namespace server
