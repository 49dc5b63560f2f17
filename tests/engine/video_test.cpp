#include "engine/film_reader.h"
#include "engine/platform/video_player.h"
#include "engine/platform/video_writer.h"

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>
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

namespace {

using engine::platform::VideoPlayer;

// The film runs by the game's clock, and its pictures come from another thread.
template <class Condition>
bool PlaysUntil(VideoPlayer& player, Condition condition)
{
    for (int i = 0; i < 3000; ++i) {
        player.Advance(1.0f / 60);
        if (condition()) return true;
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return false;
}

} // namespace

TEST(Video, AFilmPlaysUprightAndRoundAndRound)
{
    const auto file = std::filesystem::temp_directory_path() / ("vantrel-round-" + std::to_string(getpid()) + ".mp4");
    engine::platform::VideoWriter writer(file, 128, 64, 30);
    for (int i = 0; i < 20; ++i) { // blue below; above first red, then green
        std::vector<engine::Color32> pixels(128 * 64,
                                            i < 10 ? engine::Color32{200, 30, 30} : engine::Color32{30, 200, 30});
        std::fill(pixels.begin(), pixels.begin() + 128 * 32, engine::Color32{20, 40, 220, 255});
        writer.AddFrame(pixels);
    }
    writer.Finish();

    VideoPlayer player(file);
    const auto above = [&] { return player.Picture() ? player.Picture()->At(320, 300) : engine::Color32{0, 0, 0, 0}; };
    for (int round = 0; round < 3; ++round) {
        ASSERT_TRUE(PlaysUntil(player, [&] { return above().r > 170 && above().g < 60; })) << "round " << round;
        ASSERT_TRUE(PlaysUntil(player, [&] { return above().g > 170 && above().r < 60; })) << "round " << round;
    }
    EXPECT_GT(player.Picture()->At(320, 60).b, 190);
    EXPECT_FLOAT_EQ(player.Aspect(), 2);
    std::filesystem::remove(file);
}

TEST(Video, WhatIsNoFilmIsSaidSo)
{
    const auto file = std::filesystem::temp_directory_path() / ("vantrel-list-" + std::to_string(getpid()) + ".mp4");
    std::ofstream(file) << "#EXTM3U\n#EXTINF:9,\nhttp://127.0.0.1/film.mp4\n"; // a list that leads elsewhere
    for (const std::string& name : {file.string(), std::string("/nowhere/film.mp4")}) {
        VideoPlayer player(name);
        EXPECT_TRUE(PlaysUntil(player, [&] { return player.Now() == VideoPlayer::State::Failed; })) << name;
    }
    std::filesystem::remove(file);
}
