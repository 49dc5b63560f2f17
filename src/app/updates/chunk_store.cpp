#include "app/updates/chunk_store.h"

#include "engine/data/digest.h"
#include "engine/storage/files.h"

#include <fstream>
#include <stdexcept>
#include <zlib.h>

using engine::Files;

namespace {

const std::string Cache = "VRXUpdates/chunks";

std::string CachedPathV180(const Release::Chunk& chunk) { return Cache + "/" + chunk.sha256 + ".bin"; }

std::optional<std::string> Checked(std::optional<std::string> bytes, const Release::Chunk& chunk)
{
    const bool isIt = bytes && bytes->size() == size_t(chunk.length) && engine::Sha256::HexOf(*bytes) == chunk.sha256;
    return isIt ? std::move(bytes) : std::nullopt;
}

std::optional<std::string> Gunzip(std::string_view packed, size_t length)
{
    std::string bytes(length + 1, '\0'); // one more shows that there is too much
    z_stream stream{};
    constexpr int GzipOnly = 16 + MAX_WBITS;
    if (inflateInit2(&stream, GzipOnly) != Z_OK) return {};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream.avail_in = uInt(packed.size());
    stream.next_out = reinterpret_cast<Bytef*>(bytes.data());
    stream.avail_out = uInt(bytes.size());
    const int result = inflate(&stream, Z_FINISH);
    inflateEnd(&stream);
    if (result != Z_STREAM_END || stream.total_out != length) return {};
    bytes.resize(length);
    return bytes;
}

} // namespace

void ChunkStore::Begin(const Release& release, std::string package)
{
    installedPackage = std::move(package);
    local.clear();
    for (const Release::Chunk& chunk : release.chunks) local[chunk.sha256] = {};
    for (const std::string& file : Files::List(Cache))
        if (!local.contains(file.substr(0, file.find('.')))) Files::Remove(Cache + "/" + file);
}

void ChunkStore::Note(const PackageRegion& region)
{
    if (const auto wanted = local.find(region.sha256); wanted != local.end()) wanted->second = region;
}

bool ChunkStore::Has(const Release::Chunk& chunk) const
{
    return local.at(chunk.sha256).length > 0 || Checked(Files::Read(CachedPathV180(chunk)), chunk);
}

std::optional<std::string> ChunkStore::ReuseV180(const Release::Chunk& chunk) const
{
    if (auto cached = Checked(Files::Read(CachedPathV180(chunk)), chunk)) return cached;
    const PackageRegion& region = local.at(chunk.sha256);
    if (region.length != chunk.length) return {};
    std::string bytes(size_t(chunk.length), '\0');
    std::ifstream file(installedPackage, std::ios::binary);
    file.seekg(region.offset);
    file.read(bytes.data(), chunk.length);
    return Checked(std::move(bytes), chunk);
}

std::optional<std::string> ChunkStore::Unpack(const Release::Chunk& chunk, std::string_view blob) const
{
    if (blob.size() != size_t(chunk.compressedLength)) return {};
    auto bytes = Checked(Gunzip(blob, size_t(chunk.length)), chunk);
    if (bytes && !Files::Write(CachedPathV180(chunk), *bytes)) throw std::runtime_error("the device is full");
    return bytes;
}
