#pragma once

#include "engine/graphics/texture.h"

#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

namespace engine {

// Decodes picture files on two threads, in the order in which they were asked for.
class PictureReader {
public:
    ~PictureReader(); // what nobody has begun is left

    void Begin(const std::string& file, bool first = false); // `first`: before all others
    bool IsRead(const std::string& file);
    // Waits for a thread that is at it; reads here and now what none has begun. Nothing: the file is damaged.
    std::optional<DecodedPicture> Take(const std::string& file);

private:
    struct Picture {
        bool begun = false, done = false;
        std::optional<DecodedPicture> pixels;
    };
    void Work();

    std::mutex guard;
    std::condition_variable changed;
    std::map<std::string, Picture> pictures;
    std::deque<std::string> waiting;
    std::vector<std::thread> threads;
    bool ends = false;
};

// From the first bytes of a file.
struct PictureSize {
    static constexpr size_t BytesNeeded = 4096;
    int width = 0, height = 0;
    static std::optional<PictureSize> Of(std::span<const std::byte> start);
};

// Or only its first bytes.
std::optional<std::vector<std::byte>> ReadWholeFile(const std::string& path, size_t most = std::string::npos);

} // namespace engine
