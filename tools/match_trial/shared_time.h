#pragma once

#include <array>
#include <atomic>
#include <csignal>
#include <cstdint>
#include <limits>

// The time of one match, in memory that its programs share: both games and the server. It goes on in ticks, and in each
// one program after the other does what is due, while nobody else does anything. So a match runs as fast as the machine
// can, nobody is late on a busy one, and a seed always takes the same course.
struct SharedTime {
    // Variables that tell a program where all that is, which place it has there, and its seed for what is left to
    // chance.
    static constexpr const char *File = "MATCH_TRIAL_TIME", *Place = "MATCH_TRIAL_PLACE", *Dice = "MATCH_TRIAL_DICE";
    static constexpr int64_t Second = 1'000'000'000, Tick = Second / 30;                 // one frame of a game
    static constexpr int64_t Calendar = 1'800'000'000 * Second, Steady = 1'000 * Second; // when a match begins

    // Asks a thread that waits to look whether there is anything new.
    static constexpr int Question = SIGURG;

    // One that waits for messages or moments. All others only help such a thread.
    struct Thread {
        static constexpr int64_t Nobody = -1, AtWork = 0, Forever = std::numeric_limits<int64_t>::max();
        std::atomic<int32_t> id{0};
        std::atomic<int64_t> waitsUntil{Nobody};
        std::atomic<bool> sleeps{false}; // and hears nothing
        std::atomic<uint32_t> heard{0};  // all that was said before so many pauses
    };
    // What it says to another goes through the trial's hands.
    struct Program {
        std::atomic<int32_t> process{0};
        std::atomic<int64_t> passedNs{0}; // since the match's beginning
        std::atomic<int64_t> aheadNs{0};  // its calendar is wrong by so much
        std::atomic<bool> isStopped{false};
        std::atomic<uint32_t> pauses{0}; // counts up when one of its threads, or the trial, may have said something
        std::array<Thread, 32> threads;
    };
    std::array<Program, 3> programs;
};
