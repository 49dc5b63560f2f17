#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/storage/files.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <ctime>
#include <filesystem>
#include <thread>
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

// A ball that rolls, or a hint that pulses where it is.
struct Rolls final : engine::Component {
    bool moves = true;
    void Update() override
    {
        const float wave = std::abs(std::fmod(engine::Time::Unscaled() * 2, 2.0f) - 1); // always as fast
        if (moves)
            Pose().SetLocalPosition({wave, 0, 0});
        else
            Pose().SetLocalScale(1 + wave);
    }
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
        const auto camera = engine::Object::Create("Camera")->Add<engine::Camera>();
        camera->Pose().SetPosition({0, 0, -10});
        const auto ball = engine::Object::Create("Ball")->Add<engine::SpriteRenderer>();
        ball->sprite = engine::Sprite::White();
        const auto rolls = ball->Owner().Add<Rolls>();
        for (const int rate : {30, 60, 120}) {
            Second second;
            for (int i = 0; i < Tries && !second.IsGood(); ++i) second = PlayOne(engine, *ticks, rate);
            EXPECT_TRUE(second.IsGood()) << rate << " frames took " << second.took << " s, " << second.busy
                                         << " s of them busy, for " << second.played << " s of play";
        }

        // Nothing goes anywhere any more: half the frames will do, and a third when not even a hint pulses, until
        // somebody touches the screen.
        engine::Screen::SetFrameRate(60);
        rolls->moves = false;
        double answered = 1;
        for (const int enough : {30, 20}) {
            rolls->SetEnabled(enough == 30);
            engine.Step(60);
            double calm = 0;
            for (int i = 0; i < Tries && std::abs(calm - 1) > 0.02; ++i) {
                const double start = engine::Time::Real();
                engine.Step(enough);
                calm = engine::Time::Real() - start;
            }
            EXPECT_NEAR(calm, 1, 0.02) << enough;
        }
        constexpr double Soon = 0.02 + 1 / 60.0; // the frame that takes the touch has its full length
        for (int i = 0; i < Tries && answered > Soon; ++i) {
            engine.Step(60);
            double touched = 0;
            std::thread finger([&] {
                std::this_thread::sleep_for(std::chrono::milliseconds(3));
                SDL_Event touch{};
                touch.type = SDL_FINGERDOWN;
                touched = engine::Time::Real();
                SDL_PushEvent(&touch);
            });
            engine.Step();
            finger.join();
            engine.Step(); // takes the touch
            answered = std::min(answered, engine::Time::Real() - touched);
            engine::Input::CancelAll();
        }
        EXPECT_LE(answered, Soon);
    }
    std::filesystem::remove_all(options.dataFolder);
}
