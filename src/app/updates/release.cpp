#include "app/updates/release.h"

#include "app/updates/package_chunks.h"
#include "engine/data/digest.h"

#include <algorithm>

using Chunks = VRXAndroidUpdateChunksV180;

namespace {

constexpr size_t LongestPayload = 262'144, SignatureBytes = 384;
constexpr int LongestBlob = 8'388'608;

bool IsHash(const std::string& text)
{
    return text.size() == 64 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

bool IsSound(const Release& release, const engine::platform::Package& installed)
{
    const size_t most = release.schema == 2 ? 64 : release.schema == 3 ? 1536 : 0;
    const bool isKnownCut =
        release.chunking.empty() || release.chunking == Chunks::Algorithm || release.chunking == "fixed-4m-v1";
    int64_t sum = 0;
    for (const Release::Chunk& chunk : release.chunks) {
        if (!IsHash(chunk.sha256) || chunk.length < 1 || chunk.length > Chunks::MaximumChunkBytes ||
            chunk.compressedLength < 1 || chunk.compressedLength > LongestBlob)
            return false;
        sum += chunk.length;
    }
    return release.platform == "android-arm64" && release.packageName == installed.name &&
           release.versionCode > installed.versionCode && release.length >= 1 &&
           release.length <= Chunks::MaximumApkBytes && IsHash(release.sha256) && isKnownCut &&
           !release.chunks.empty() && release.chunks.size() <= most && sum == release.length;
}

} // namespace

bool Release::HasFixedChunks() const { return chunking != Chunks::Algorithm; }

std::optional<Release> Release::Read(const std::string& manifest, const std::string& channelKey,
                                     const engine::platform::Package& installed)
{
    const auto envelope = engine::FromJson<ReleaseEnvelope>(manifest);
    if (!envelope) return {};
    const auto payload = engine::FromBase64(envelope->payload), signature = engine::FromBase64(envelope->signature);
    if (!payload || payload->size() > LongestPayload || !signature || signature->size() != SignatureBytes ||
        !engine::IsSignedBy(channelKey, *payload, *signature))
        return {};
    auto release = engine::FromJson<Release>(*payload);
    return release && IsSound(*release, installed) ? std::move(release.record) : std::nullopt;
}
