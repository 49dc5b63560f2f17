#include "match/replay/film.h"

#include "engine/data/clock.h"
#include "engine/data/digest.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "engine/storage/files.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>

using engine::Files;

namespace {

constexpr int WidestVideo = 1280;
constexpr const char *Folder = "Replay Videos", *Unfinished = ".part";

std::string NewName()
{
    return "VANTREL_GLOBAL_" + engine::LocalTime("%Y%m%d_%H%M%S") + "_" + engine::NewGuid().substr(0, 6) + ".mp4";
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
    for (const std::string& left : Files::List(Folder)) // by a game that ended while it wrote one
        if (left.ends_with(Unfinished)) Files::Remove(std::string(Folder) + "/" + left);
    picture = engine::RenderTarget::Create(size.x, size.y);
    path = std::string(Folder) + "/" + NewName();
    writer.emplace(Files::FullPath(path + Unfinished), size.x, size.y, VideoFpsV35);
}

ReplayFilm::~ReplayFilm()
{
    writer.reset();
    engine::RenderTarget::Destroy(picture);
    if (!isFinished) Files::Remove(path + Unfinished);
}

void ReplayFilm::AddScreen(std::span<const Rect> keptParts)
{
    if (screen != glm::ivec2(engine::Screen::Width(), engine::Screen::Height()))
        throw std::runtime_error("View size changed. Try saving again.");
    picture->TakeFrom(*engine::Surface());
    auto pixels = picture->Read();
    if (first.empty()) first = pixels;
    const int width = picture->Width(), height = picture->Height();
    const Vec2 scale = Vec2(width, height) / Vec2(screen);
    for (const Rect& part : keptParts) {
        const glm::ivec2 low = glm::max(glm::ivec2(Vec2(part.x, part.y) * scale), 0);
        const glm::ivec2 high = glm::min(glm::ivec2(Vec2(part.Right(), part.Top()) * scale) + 1, {width, height});
        for (int y = low.y; y < high.y; ++y)
            std::copy(first.begin() + y * width + low.x, first.begin() + y * width + high.x,
                      pixels.begin() + y * width + low.x);
    }
    writer->AddFrame(pixels);
}

void ReplayFilm::Finish()
{
    writer->Finish();
    isFinished = Files::Rename(path + Unfinished, path);
    if (!isFinished) throw std::runtime_error("The video cannot be written");
    if (!engine::platform::PublishVideo(Files::FullPath(path)))
        engine::LogWarning("The player's own folder of videos didn't take " + path);
}
