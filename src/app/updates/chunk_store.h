#pragma once

#include "app/updates/package_chunks.h"
#include "app/updates/release.h"

#include <map>
#include <optional>
#include <string>

// The pieces of a release that are on this phone already: in the installed package, or kept from an earlier attempt.
class ChunkStore {
public:
    void Begin(const Release& release, std::string installedPackage); // forgets what the release doesn't need
    void Note(const PackageRegion& region);                           // of the installed package
    bool Has(const Release::Chunk& chunk) const;
    std::optional<std::string> ReuseV180(const Release::Chunk& chunk) const; // checked
    // A published piece, unpacked and kept. None when it isn't what it should be.
    std::optional<std::string> Unpack(const Release::Chunk& chunk, std::string_view blob) const;

private:
    std::string installedPackage;
    std::map<std::string, PackageRegion> local; // by hash; without a length: wanted, not found yet
};
