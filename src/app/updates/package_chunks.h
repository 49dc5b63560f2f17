#pragma once

#include "engine/data/digest.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// A piece of a package file.
struct PackageRegion {
    int64_t offset = 0;
    int length = 0;
    std::string sha256;
};

// Cuts a package where its content says so: the same piece is found again in the next version, wherever it has moved
// to. Whoever publishes releases cuts them by the same rule.
class VRXAndroidUpdateChunksV180 {
public:
    static constexpr const char* Algorithm = "gear-v1-32k-128k-512k";
    static constexpr int64_t MaximumApkBytes = 131'072'000;
    static constexpr int MaximumChunkBytes = 4'194'304, MaximumContentChunkBytes = 524'288;

    explicit VRXAndroidUpdateChunksV180(bool fixedChunks) : fixedChunks(fixedChunks) {}

    std::vector<PackageRegion> Add(std::string_view block); // the pieces that end in it
    std::vector<PackageRegion> Finish();                    // the last one, if anything is left

private:
    PackageRegion Cut();

    bool fixedChunks;
    uint64_t rolling = 0; // of the last 64 bytes; runs on from block to block
    PackageRegion current;
    engine::Sha256 digest;
};
