#pragma once

#include "engine/core/math.h"

#include <memory>
#include <span>
#include <string>

namespace engine::platform {

// Writes a silent film, picture after picture, as an MP4 file that phones and browsers play. Everything throws
// std::runtime_error when it cannot be done. Without `Finish` the file is no film.
class VideoWriter {
public:
    VideoWriter(const std::string& file, int width, int height, int framesPerSecond); // even numbers
    ~VideoWriter();
    void AddFrame(std::span<const Color32> pixelsFromBottom);
    void Finish();

private:
    struct Inside;
    std::unique_ptr<Inside> inside;
};

// Puts a copy where the player's other videos are: the phone's gallery, or a desktop's folder for them. False when there
// is none, or no room in it.
bool PublishVideo(const std::string& file);

} // namespace engine::platform
