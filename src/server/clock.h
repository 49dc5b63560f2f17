#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <utility>

namespace server {

// The one clock of the server, and what is to happen later by it. Its stamps don't run backwards: a phone keeps the
// earliest offset that it ever saw, and one early stamp would shorten every later turn. Only a machine whose clock was
// plainly wrong is followed back. What is to happen later goes by a steady clock, and cares for none of this.
class Clock {
public:
    using Source = std::function<int64_t()>; // milliseconds

    // Tests move the time by themselves; without a steady clock of its own, the first one counts for both.
    explicit Clock(Source wall = {}, Source steady = {});

    int64_t aheadMs = 0; // a test switch: the machine's clock is wrong

    int64_t Now(); // Unix milliseconds
    // For spans: nobody corrects it. While this process stands still, as on a machine that is moved, so does this:
    // nobody is heard meanwhile, and nobody shall lose his turn or his match by that.
    int64_t Steady();
    // What an earlier run has told. One that lies far ahead came from a wrong clock, and is passed over.
    void NeverBefore(int64_t ms);

    // How long it is until a moment for which one waits so long at most. None: it has come, or it lies further ahead.
    // Then it was set by a clock that was wrong, and has been put right since: nobody waits for it.
    int64_t Until(int64_t ms, int64_t longestMs);
    bool HasCome(int64_t ms, int64_t longestMs) { return Until(ms, longestMs) == 0; }

    // A task that fails is tried again until it is done: the disk may be full, or locked, for a while. So whatever is
    // to be done once, when a message comes, is done `AtOnce`; but not within a transaction, which a failure must end.
    void AtOnce(std::function<void()> task) { Run({std::move(task)}); }
    void In(double seconds, std::function<void()> task);
    void Every(double seconds, std::function<void()> task); // the first time after that span; failures don't end it
    void RunDueTasks();

private:
    struct Task {
        std::function<void()> run;
        int64_t everyMs = 0; // 0: once
        int failures = 0;
    };
    void Run(Task task);

    Source wall, steady;
    int64_t latest, latestSteady;
    int64_t lastLook, stoodMs = 0;
    std::multimap<int64_t, Task> tasks; // by the steady clock
};

} // namespace server
