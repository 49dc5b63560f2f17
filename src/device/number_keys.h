#pragma once

#include <cstdint>
#include <span>
#include <string_view>

// A 64-bit count that stands under several preference keys: as decimal text, and as whole numbers cut at
// 2147483647 for readers that know no more.
struct MirroredCount {
    std::span<const std::string_view> texts, numbers;

    int64_t Read() const; // the largest; what cannot be read counts as 0
    void Write(int64_t value) const;
};
