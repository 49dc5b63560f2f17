#include "engine/core/time.h"
#include "engine/engine.h"
#include "engine/graphics/screen.h"
#include "engine/storage/files.h"

#include <gtest/gtest.h>

#include <ctime>
#include <filesystem>
#include <unistd.h>

namespace {

double ProcessorSeconds()
{
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

struct Ticks final : engine::Component {
    int count = 0;
    void FixedUpdate() override { ++count; }
};

struct Second {
    double took = 0, busy = 0, played = 0;
    bool IsGood() const { return std::abs(took - 1) < 0.01 && busy < 0.6 * took && std::abs(played - 1) < 0.03; }
};

Second PlayOne(engine::Engine& engine, Ticks& ticks, int rate)
{
    engine::Screen::SetFrameRate(rate);
    engine.Step(rate / 10);
    const double start = engine::Time::Real(), busy = ProcessorSeconds();
    ticks.count = 0;
    engine.Step(rate);
    return {engine::Time::Real() - start, ProcessorSeconds() - busy, ticks.count * engine::Time::FixedStep()};
}

} // namespace

// On a real window, which waits for the clock; the test's display has no beat of its own. Other programs may hold a
// frame up, so a rate has several seconds to show that it is kept.
TEST(Pacing, EachRateIsKeptWithoutABusyCoreAndTheGameRunsAsFast)
{
#ifdef __SANITIZE_ADDRESS__
    GTEST_SKIP() << "far slower than the game";
#endif
    constexpr int Tries = 30;
    setenv("ALSOFT_DRIVERS", "null", 1);
    engine::Options options;
    options.width = 320;
    options.height = 144;
    options.dataFolder = std::filesystem::temp_directory_path() / ("vantrel-pacing-" + std::to_string(getpid()));
    options.scenes = {"Test"};
    options.firstScene = "Test";
    {
        engine::Engine engine(options);
        engine.Step(2);
        const auto ticks = engine::Object::Create("Ticks")->Add<Ticks>();
        for (const int rate : {30, 60, 120}) {
            Second second;
            for (int i = 0; i < Tries && !second.IsGood(); ++i) second = PlayOne(engine, *ticks, rate);
            EXPECT_TRUE(second.IsGood()) << rate << " frames took " << second.took << " s, " << second.busy
                                         << " s of them busy, for " << second.played << " s of play";
        }
    }
    std::filesystem::remove_all(options.dataFolder);
}
