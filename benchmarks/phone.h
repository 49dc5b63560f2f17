#pragma once

#include "app/startup.h"
#include "device/level_scenes.h"
#include "device/prefs.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/engine.h"
#include "engine/graphics/gpu.h"
#include "engine/platform/services.h"
#include "server/program.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <functional>
#include <span>
#include <stdexcept>
#include <sys/wait.h>
#include <unistd.h>

inline double ResidentMegabytes()
{
    std::ifstream file("/proc/self/statm");
    long pages = 0;
    file >> pages >> pages;
    return double(pages) * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

inline double ProcessorMs()
{
    timespec now{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) * 1e-6;
}

inline double ThreadMs()
{
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) * 1e-6;
}

// For a processor that other programs had; a busy machine measures the game, not them.
inline double WaitedMs()
{
    std::ifstream file("/proc/thread-self/schedstat");
    double ran = 0, waited = 0;
    file >> ran >> waited;
    return waited * 1e-6;
}

// A phone's screen in the quality that a new player has. `inTime`: frames take as long as on a phone; else they follow
// each other at once. Drawing is left out unless asked for, since here it is not a card that draws.
class Phone {
public:
    explicit Phone(bool inTime, int level = 0, bool draws = false)
    {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 1);
        setenv("ALSOFT_DRIVERS", "null", 1);
        engine::Options options;
        options.headless = !inTime;
        options.fixedDelta = inTime ? 0 : 1.0 / 60;
        options.width = 2400;
        options.height = 1080;
        options.dataFolder = folder;
        options.countsPixels = draws;
        options.hooks = StartupHooks();
        options.scenes = PoolLevelSceneUtility::AllScenes();
        options.firstScene = level ? PoolLevelSceneUtility::SceneNameForLevel(level) : HomeScene;
        engine = std::make_unique<engine::Engine>(options);
        engine::Gpu::draws = draws;
    }
    ~Phone()
    {
        engine.reset();
        std::filesystem::remove_all(folder);
    }

    // The longest frame until the condition holds, in milliseconds.
    double LongestUntil(const char* what, const std::function<bool()>& holds)
    {
        double longest = 0;
        for (const double start = engine::Time::Outside(); !holds();) {
            const double ran = ThreadMs(), waited = WaitedMs();
            engine->Step();
            longest = std::max({longest, ThreadMs() - ran, engine::Engine::LastCost().whole - (WaitedMs() - waited)});
            still = engine::Gpu::shown == shown ? still + 1 : 0;
            shown = engine::Gpu::shown;
            longestStill = std::max(longestStill, still);
            if (engine::Time::Outside() - start > 60) throw std::runtime_error(std::string(what) + " never came");
        }
        return longest;
    }
    double LongestIn(double seconds)
    {
        const double end = engine::Time::Outside() + seconds;
        return LongestUntil("the end", [&] { return engine::Time::Outside() > end; });
    }
    // Its frames aren't timed: asking the system each time would cost a tenth of what a resting game does.
    double ProcessorMsASecond()
    {
        constexpr double Seconds = 8;
        const double before = ProcessorMs(), end = engine::Time::Outside() + Seconds;
        while (engine::Time::Outside() < end) engine->Step();
        return (ProcessorMs() - before) / Seconds;
    }
    void Tap(const std::string& name)
    {
        if (!engine::ScriptPlayer(*engine, "tap \"" + name + "\"\n").Run()) throw std::runtime_error("No " + name);
    }

    std::unique_ptr<engine::Engine> engine;
    int longestStill = 0; // frames without a new picture

private:
    int shown = 0, still = 0;
    const std::string folder =
        std::filesystem::temp_directory_path() / ("vantrel-bench-phone-" + std::to_string(getpid()));
};

// The game server beside it, and the way to the home.
class Online {
public:
    Online() { setenv("VANTREL_SERVER", ("ws://127.0.0.1:" + std::to_string(server.port) + "/ws").c_str(), 1); }

    double GoHome(Phone& phone)
    {
        engine::platform::PresetSignIn({engine::platform::SignInResult::Kind::Signed, "test:Ann", {}});
        phone.LongestIn(2); // one reads the page
        phone.Tap("Continue with Google Button");
        const double longest = phone.LongestUntil("the home", [] { return bool(engine::FindObject("APK PLAY WIN")); });
        return std::max(longest, phone.LongestIn(1));
    }

private:
    Program server;
};

struct Figure {
    const char* name;
    const char* unit;
    double (*measure)();
};

// Those whose names hold one of the given words, or all. Each comes from a process of its own.
inline int PrintFigures(std::span<const Figure> figures, int argc, char** argv)
{
    for (const Figure& figure : figures) {
        const auto isAsked = [&](const char* word) {
            return std::string_view(figure.name).find(word) != std::string_view::npos;
        };
        if (argc > 1 && std::none_of(argv + 1, argv + argc, isAsked)) continue;
        std::fflush(stdout);
        const pid_t child = fork();
        if (child == 0) {
            try {
                std::printf("%s: %.4g %s\n", figure.name, figure.measure(), figure.unit);
            } catch (const std::exception& e) {
                std::printf("%s: failed, %s\n", figure.name, e.what());
            }
            std::exit(0);
        }
        int status = 0;
        waitpid(child, &status, 0);
        if (status != 0) std::printf("%s: failed, it ended early\n", figure.name);
    }
    return 0;
}
