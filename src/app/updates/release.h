#pragma once

#include "engine/data/record.h"
#include "engine/platform/services.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// A new version of the game's package, as its channel publishes it: the pieces that make it up, in order.
struct Release {
    struct Chunk {
        std::string sha256; // of its bytes; also the name under which it is published
        int length = 0, compressedLength = 0;
        RECORD(Chunk, sha256, length, compressedLength)
    };
    int schema = 0, versionCode = 0;
    std::string platform, packageName, versionName, sha256, chunking;
    int64_t length = 0;
    std::vector<Chunk> chunks;
    RECORD(Release, schema, versionCode, platform, packageName, versionName, sha256, chunking, length, chunks)

    bool HasFixedChunks() const;
    // None unless the channel has signed it, it is newer than the installed package, and its pieces add up.
    static std::optional<Release> Read(const std::string& manifest, const std::string& channelKey,
                                       const engine::platform::Package& installed);
};

// What a channel's address answers. Both texts are base64.
struct ReleaseEnvelope {
    std::string payload, signature;
    RECORD(ReleaseEnvelope, payload, signature)
};
