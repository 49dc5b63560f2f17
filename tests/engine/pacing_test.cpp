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

} // namespace

// On a real window, which waits for the clock; the test's display has no beat of its own.
TEST(Pacing, EachRateIsKeptWithoutABusyCoreAndTheGameRunsAsFast)
{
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
            engine::Screen::SetFrameRate(rate);
            engine.Step(rate / 10);
            const double start = engine::Time::Real(), busy = ProcessorSeconds();
            ticks->count = 0;
            engine.Step(rate);
            const double took = engine::Time::Real() - start;
            EXPECT_NEAR(took, 1, 0.01) << rate << " frames a second";
            EXPECT_LT(ProcessorSeconds() - busy, 0.6 * took) << rate;
            EXPECT_NEAR(ticks->count * engine::Time::FixedStep(), 1, 0.03) << rate;
        }
    }
    std::filesystem::remove_all(options.dataFolder);
}
