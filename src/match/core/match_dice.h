#pragma once

#include <optional>
#include <random>

// All chance in a match on this device: the rack, what the computer does, what a pot is worth. So one number repeats a
// whole match, as long as time is simulated.
struct MatchDice : std::mt19937 {
    static inline std::optional<uint32_t> FixedSeed; // of each match to come; without it no two are alike

    MatchDice() : std::mt19937(FixedSeed ? *FixedSeed : std::random_device{}()) {}
    int Between(int low, int high) { return std::uniform_int_distribution(low, high)(*this); } // both may come
    float Between(float low, float high) { return std::uniform_real_distribution(low, high)(*this); }
};
