#include "engine/storage/picture_reader.h"

#include <algorithm>
#include <cstring>
#include <fstream>

namespace engine {

namespace {

constexpr size_t Threads = 2; // a phone's others have the game and the sound

std::optional<DecodedPicture> Read(const std::string& file)
{
    const auto bytes = ReadWholeFile(file);
    return bytes ? DecodePicture(*bytes) : std::nullopt;
}

} // namespace

std::optional<std::vector<std::byte>> ReadWholeFile(const std::string& path, size_t most)
{
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) return {};
    std::vector<std::byte> bytes(std::min(size_t(file.tellg()), most));
    file.seekg(0).read(reinterpret_cast<char*>(bytes.data()), std::streamsize(bytes.size()));
    return bytes;
}

std::optional<PictureSize> PictureSize::Of(std::span<const std::byte> start)
{
    const auto number = [&](size_t at, size_t bytes) {
        int value = 0;
        for (size_t i = at; i < at + bytes && i < start.size(); ++i)
            value = value << 8 | std::to_integer<int>(start[i]);
        return value;
    };
    if (start.size() >= 24 && std::memcmp(start.data(), "\x89PNG", 4) == 0)
        return PictureSize{number(16, 4), number(20, 4)};
    if (number(0, 2) != 0xffd8) return {};
    for (size_t at = 2; at + 9 < start.size(); at += 2 + size_t(number(at + 2, 2))) { // a JPEG's segments
        const int kind = number(at, 2);
        const bool isFrame = kind >= 0xffc0 && kind <= 0xffcf && kind != 0xffc4 && kind != 0xffc8 && kind != 0xffcc;
        if (isFrame) return PictureSize{number(at + 7, 2), number(at + 5, 2)};
        if (kind < 0xff00) return {};
    }
    return {};
}

PictureReader::~PictureReader()
{
    {
        const std::lock_guard lock(guard);
        ends = true;
    }
    changed.notify_all();
    for (std::thread& thread : threads) thread.join();
}

void PictureReader::Begin(const std::string& file, bool first)
{
    {
        const std::lock_guard lock(guard);
        const auto [picture, isNew] = pictures.try_emplace(file);
        if (picture->second.begun || (!isNew && (!first || waiting.empty() || waiting.front() == file))) return;
        if (!isNew) std::erase(waiting, file);
        first ? waiting.push_front(file) : waiting.push_back(file);
    }
    if (threads.size() < Threads) threads.emplace_back(&PictureReader::Work, this);
    changed.notify_all();
}

void PictureReader::Work()
{
    std::unique_lock lock(guard);
    for (;;) {
        changed.wait(lock, [&] { return ends || !waiting.empty(); });
        if (ends) return;
        const std::string file = std::move(waiting.front());
        waiting.pop_front();
        const auto found = pictures.find(file);
        if (found == pictures.end() || found->second.begun) continue; // taken meanwhile
        found->second.begun = true;
        lock.unlock();
        auto pixels = Read(file);
        lock.lock();
        found->second.pixels = std::move(pixels);
        found->second.done = true;
        changed.notify_all();
    }
}

bool PictureReader::IsRead(const std::string& file)
{
    const std::lock_guard lock(guard);
    const auto found = pictures.find(file);
    return found != pictures.end() && found->second.done;
}

std::optional<DecodedPicture> PictureReader::Take(const std::string& file)
{
    std::unique_lock lock(guard);
    const auto found = pictures.find(file);
    if (found == pictures.end() || !found->second.begun) {
        if (found != pictures.end()) pictures.erase(found);
        lock.unlock();
        return Read(file);
    }
    changed.wait(lock, [&] { return found->second.done; });
    return std::move(pictures.extract(found).mapped().pixels);
}

} // namespace engine
