#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <limits>

// The time of one match, in memory that its programs share: both games and the server. It goes on in ticks, each as
// soon as everybody has done what was due. So it runs as fast as the machine can, and on a busy one nobody is late.
struct SharedTime {
    static constexpr const char* File = "MATCH_TRIAL_TIME"; // the variable that names it
    static constexpr const char* Dice = "MATCH_TRIAL_DICE"; // the next program's seed for all that it leaves to chance
    static constexpr int64_t Never = std::numeric_limits<int64_t>::max();

    struct Program {
        std::atomic<int32_t> process{0};    // 0: nobody's place
        std::atomic<int64_t> waitsUntil{0}; // its main thread has nothing to do before that; 0: it is at work
        std::atomic<int64_t> aheadNs{0};    // its calendar is wrong by so much
        std::atomic<bool> isStopped{false};
    };
    struct Clocks {
        int64_t calendar = 0, steady = 0, boot = 0; // the last one counts on while a phone sleeps
    };

    std::atomic<int64_t> passedNs{0}; // since the match's beginning
    std::atomic<uint32_t> ticks{0};   // to sleep on
    Clocks began;
    std::array<Program, 32> programs;
};
