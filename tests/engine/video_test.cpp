#include "engine/film_reader.h"
#include "engine/platform/video_writer.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <unistd.h>

// Upright, in its colours, and as long as it has pictures.
TEST(Video, PicturesBecomeAFilm)
{
    const auto file = std::filesystem::temp_directory_path() / ("vantrel-film-" + std::to_string(getpid()) + ".mp4");
    engine::platform::VideoWriter writer(file, 128, 64, 30);
    std::vector<engine::Color32> pixels(128 * 64, {200, 30, 30, 255});
    std::fill(pixels.begin(), pixels.begin() + 128 * 32, engine::Color32{20, 40, 220, 255}); // below
    for (int i = 0; i < 46; ++i) writer.AddFrame(pixels);
    writer.Finish();

    const Film film = ReadFilm(file);
    std::filesystem::remove(file);
    ASSERT_EQ(film.pictures, 46) << "the last one is easily lost";
    EXPECT_EQ(film.width, 128);
    EXPECT_EQ(film.height, 64);
    EXPECT_NEAR(film.seconds, 1.5, 0.05);
    EXPECT_NEAR(film.At(64, 16).r, 200, 12);
    EXPECT_NEAR(film.At(64, 16).b, 30, 12);
    EXPECT_NEAR(film.At(64, 48).r, 20, 12);
    EXPECT_NEAR(film.At(64, 48).b, 220, 12);
}

TEST(Video, AFileThatCannotBeWrittenIsSaidSo)
{
    EXPECT_THROW(engine::platform::VideoWriter("/nowhere/film.mp4", 64, 64, 30), std::runtime_error);
}
