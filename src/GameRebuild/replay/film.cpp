#include "GameRebuild/replay/film.h"

#include "engine/data/digest.h"
#include "engine/data/text.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/storage/files.h"

#include <algorithm>
#include <ctime>
#include <filesystem>
#include <stdexcept>

using engine::Files;

namespace {

constexpr int WidestVideo = 1280;
constexpr const char* Folder = "Replay Videos";

std::string NewName()
{
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    char time[32];
    std::strftime(time, sizeof time, "%Y%m%d_%H%M%S", &local);
    return std::string("VANTREL_GLOBAL_") + time + "_" + engine::NewGuid().substr(0, 6) + ".mp4";
}

} // namespace

// Video knows only even sizes.
glm::ivec2 ReplayFilm::SizeFor(int screenWidth, int screenHeight)
{
    const int width = std::min(screenWidth, WidestVideo) / 2 * 2;
    const int height = int(engine::RoundToEven(double(width) * screenHeight / std::max(screenWidth, 1)));
    return {width, std::max(height, 2) / 2 * 2};
}

ReplayFilm::ReplayFilm() : screen(engine::Screen::Width(), engine::Screen::Height())
{
    const glm::ivec2 size = SizeFor(screen.x, screen.y);
    if (size.x < 2) throw std::runtime_error("Replay view is too small.");
    std::filesystem::create_directories(Files::FullPath(Folder));
    path = std::string(Folder) + "/" + NewName();
    writer.emplace(Files::FullPath(path), size.x, size.y, VideoFpsV35);
}

ReplayFilm::~ReplayFilm()
{
    writer.reset();
    if (!isFinished) Files::Remove(path);
}

void ReplayFilm::AddScreen(std::span<const Rect> keptParts)
{
    if (screen != glm::ivec2(engine::Screen::Width(), engine::Screen::Height()))
        throw std::runtime_error("View size changed. Try saving again.");
    auto pixels = engine::Surface()->Read();
    if (first.empty()) first = pixels;
    for (const Rect& part : keptParts) {
        const int left = std::max(int(part.x), 0), right = std::min(int(part.Right()) + 1, screen.x);
        const int bottom = std::max(int(part.y), 0), top = std::min(int(part.Top()) + 1, screen.y);
        for (int y = bottom; y < top; ++y) {
            const auto row = std::ptrdiff_t(y) * screen.x;
            std::copy(first.begin() + row + left, first.begin() + row + right, pixels.begin() + row + left);
        }
    }
    writer->AddFrame(pixels, screen.x);
}

void ReplayFilm::Finish()
{
    writer->Finish();
    isFinished = true;
}
