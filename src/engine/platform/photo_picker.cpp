#include "engine/data/text.h"
#include "engine/graphics/texture.h"
#include "engine/platform/choice_card.h"
#include "engine/platform/services.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>

namespace fs = std::filesystem;

namespace engine::platform {

namespace {

constexpr size_t MostShown = 4;
constexpr uintmax_t MostBytesRead = 32 << 20;
constexpr int LongestSideRead = 8192, LongestSide = 512;

fs::path PictureFolder()
{
    const char* home = std::getenv("HOME");
    const fs::path folder = home ? home : ".";
    std::error_code error;
    return fs::is_directory(folder / "Pictures", error) ? folder / "Pictures" : folder;
}

std::vector<std::string> NewestPictures(const fs::path& folder)
{
    std::vector<std::pair<fs::file_time_type, std::string>> found;
    std::error_code error;
    for (const auto& file : fs::directory_iterator(folder, error)) {
        const std::string ending = ToLower(file.path().extension().string());
        if (ending == ".png" || ending == ".jpg" || ending == ".jpeg")
            found.emplace_back(file.last_write_time(error), file.path().filename().string());
    }
    std::sort(found.rbegin(), found.rend());
    std::vector<std::string> names;
    for (size_t i = 0; i < std::min(found.size(), MostShown); ++i) names.push_back(found[i].second);
    return names;
}

PickedPhoto Read(const fs::path& path, size_t mostBytes)
{
    std::error_code error;
    const uintmax_t size = fs::file_size(path, error);
    if (error || size > MostBytesRead) return {};
    std::ifstream stream(path, std::ios::binary);
    std::string file(std::istreambuf_iterator<char>(stream), {});
    if (file.size() <= mostBytes) return {PickedPhoto::Kind::Picked, std::move(file)};

    const auto picture = DecodePicture(std::as_bytes(std::span(file)), LongestSideRead);
    if (!picture) return {};
    const float shrink = std::min(1.0f, float(LongestSide) / float(std::max(picture->width, picture->height)));
    const int w = std::max(1, int(float(picture->width) * shrink)),
              h = std::max(1, int(float(picture->height) * shrink));
    const auto pixels = ResizePixels(picture->pixels, picture->width, picture->height, w, h);
    for (const int quality : {85, 60, 35})
        if (const auto jpeg = EncodeJpeg(w, h, pixels, quality); jpeg.size() <= mostBytes)
            return {PickedPhoto::Kind::Picked, {reinterpret_cast<const char*>(jpeg.data()), jpeg.size()}};
    return {};
}

} // namespace

void PickPhoto(size_t mostBytes, std::function<void(PickedPhoto)> done)
{
    const fs::path folder = PictureFolder();
    AskChoice("Choose a photo", NewestPictures(folder), "Path of a picture",
              [=, done = std::move(done)](const std::optional<std::string>& name) {
                  done(name ? Read(folder / *name, mostBytes) : PickedPhoto{PickedPhoto::Kind::Cancelled, {}});
              });
}

} // namespace engine::platform
