#pragma once

#include "engine/graphics/camera.h"
#include "engine/platform/video_writer.h"
#include "match/core/match_types.h"

#include <optional>

// The replay as a video file: what the screen shows, at 30 pictures for each second of the replay. Dropped before it is
// finished, it leaves no file.
class ReplayFilm {
public:
    static constexpr int VideoFpsV35 = 30;

    ReplayFilm();
    ~ReplayFilm();
    ReplayFilm(const ReplayFilm&) = delete;

    // At the end of a frame. Parts of the screen may be kept as the first picture has them.
    void AddScreen(std::span<const Rect> keptParts);
    void Finish();
    const std::string& Path() const { return path; }

    static glm::ivec2 SizeFor(int screenWidth, int screenHeight);

private:
    std::string path; // in the player's folder
    const glm::ivec2 screen;
    Ref<engine::RenderTarget> picture; // the screen in the film's size
    std::optional<engine::platform::VideoWriter> writer;
    std::vector<engine::Color32> first;
    bool isFinished = false;
};
