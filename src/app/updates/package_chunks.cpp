#include "app/updates/package_chunks.h"

#include <array>
#include <utility>

using Chunks = VRXAndroidUpdateChunksV180;

namespace {

constexpr int LeastContentChunkBytes = 32'768;
constexpr uint64_t CutMask = 0x1FFFF; // one byte in 131,072 ends a piece

// The first output of the generator for each seed.
constexpr std::array<uint64_t, 256> MakeGear()
{
    std::array<uint64_t, 256> gear{};
    for (uint64_t seed = 0; seed < gear.size(); ++seed) {
        uint64_t z = seed + 0x9E3779B97F4A7C15u;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9u;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EBu;
        gear[seed] = z ^ (z >> 31);
    }
    return gear;
}
constexpr auto Gear = MakeGear();

} // namespace

PackageRegion Chunks::Cut()
{
    const engine::Sha256Bytes hash = std::exchange(digest, {}).Finish();
    current.sha256 = engine::Hex(hash);
    rolling = 0;
    const PackageRegion done = current;
    current = {done.offset + done.length, 0, {}};
    return done;
}

std::vector<PackageRegion> Chunks::Add(std::string_view block)
{
    const int most = fixedChunks ? MaximumChunkBytes : MaximumContentChunkBytes;
    std::vector<PackageRegion> regions;
    size_t from = 0; // what isn't in the digest yet
    for (size_t i = 0; i < block.size(); ++i) {
        rolling = (rolling << 1) + Gear[uint8_t(block[i])];
        ++current.length;
        const bool saysSo = !fixedChunks && current.length >= LeastContentChunkBytes && (rolling & CutMask) == 0;
        if (current.length < most && !saysSo) continue;
        digest.Add(block.substr(from, i + 1 - from));
        from = i + 1;
        regions.push_back(Cut());
    }
    digest.Add(block.substr(from));
    return regions;
}

std::vector<PackageRegion> Chunks::Finish()
{
    if (current.length == 0) return {};
    return {Cut()};
}
