#pragma once

#include <array>
#include <cstdint>
#include <future>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// Reads a long sound while it plays, so that a piece of music takes one megabyte instead of fifteen. The next piece is
// decoded on another thread and handed over by `Feed`, which is called once a frame.
class SoundStream {
public:
    struct Format {
        int rate = 44100, channels = 1;
        int64_t frames = 0;
    };
    SoundStream(const std::string& path, const Format& format, bool loops, float fromSecond);
    ~SoundStream(); // only after the voice has let go of the buffers

    enum class State : uint8_t { NotReadYet, Plays, Ended };
    State Feed(uint32_t voice);
    float PlayTime(uint32_t voice) const;

private:
    struct File;
    void ReadAhead();

    std::unique_ptr<File> file;
    Format format;
    std::future<std::vector<int16_t>> next;
    std::array<uint32_t, 3> buffers{};
    std::vector<uint32_t> spare;
    int64_t played = 0; // frames of the buffers that came back
    bool ended = false;
};

} // namespace engine
