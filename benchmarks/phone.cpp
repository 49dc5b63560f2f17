// What a cheap phone feels of the whole game: its memory, its longest frames, its battery and its data. Each figure
// comes from a game of its own with a fresh folder; drawing itself is left out, since here it is not a card that draws.
#include "app/startup.h"
#include "device/level_scenes.h"
#include "device/prefs.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/engine.h"
#include "engine/graphics/gpu.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/platform/services.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/input/shot_controls.h"
#include "match/online/online_session.h"
#include "online/match/online_match.h"
#include "online/online_runtime.h"
#include "server/program.h"
#include "wire/packet.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <functional>
#include <stdexcept>
#include <sys/wait.h>
#include <unistd.h>

namespace {

namespace fs = std::filesystem;
using engine::Engine;

double ResidentMegabytes()
{
    std::ifstream file("/proc/self/statm");
    long pages = 0;
    file >> pages >> pages;
    return double(pages) * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

double ProcessorMs()
{
    timespec now{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) * 1e-6;
}

double ThreadMs()
{
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) * 1e-6;
}

// For a processor that other programs had; a busy machine measures the game, not them.
double WaitedMs()
{
    std::ifstream file("/proc/thread-self/schedstat");
    double ran = 0, waited = 0;
    file >> ran >> waited;
    return waited * 1e-6;
}

// A phone's screen in the quality that a new player has. `inTime`: frames take as long as on a phone; else they follow
// each other at once.
class Phone {
public:
    explicit Phone(bool inTime, int level = 0)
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
        options.hooks = StartupHooks();
        options.scenes = PoolLevelSceneUtility::AllScenes();
        options.firstScene = level ? PoolLevelSceneUtility::SceneNameForLevel(level) : HomeScene;
        engine = std::make_unique<Engine>(options);
        engine::Gpu::draws = false;
    }
    ~Phone()
    {
        engine.reset();
        fs::remove_all(folder);
    }

    // The longest frame until the condition holds, in milliseconds.
    double LongestUntil(const char* what, const std::function<bool()>& holds)
    {
        double longest = 0;
        for (const double start = engine::Time::Outside(); !holds();) {
            const double ran = ThreadMs(), waited = WaitedMs();
            engine->Step();
            longest = std::max({longest, ThreadMs() - ran, Engine::LastCost().whole - (WaitedMs() - waited)});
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
    double ProcessorMsASecond()
    {
        constexpr double Seconds = 8;
        const double before = ProcessorMs();
        LongestIn(Seconds);
        return (ProcessorMs() - before) / Seconds;
    }
    void Tap(const std::string& name)
    {
        if (!engine::ScriptPlayer(*engine, "tap \"" + name + "\"\n").Run()) throw std::runtime_error("No " + name);
    }

    std::unique_ptr<Engine> engine;
    int longestStill = 0; // frames without a new picture

private:
    int shown = 0, still = 0;
    const std::string folder = fs::temp_directory_path() / ("vantrel-bench-phone-" + std::to_string(getpid()));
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

double Venues()
{
    Phone phone(false, 1);
    for (int level = 1; level <= 15; level += 2) {
        engine::Scenes::Load(PoolLevelSceneUtility::SceneNameForLevel(level));
        phone.engine->Step(180);
    }
    return ResidentMegabytes();
}

double MatchLeak()
{
    constexpr int Openings = 200;
    Phone phone(false, 1);
    const auto open = [&](int times) {
        for (int i = 0; i < times; ++i) {
            engine::Scenes::Load(PoolLevelSceneUtility::SceneNameForLevel(1));
            phone.engine->Step(5);
        }
        return ResidentMegabytes();
    };
    const double before = open(20);
    return (open(Openings) - before) / Openings;
}

double HomeOpen()
{
    Online online;
    Phone phone(true);
    return online.GoHome(phone);
}

double HomeIdle()
{
    Online online;
    Phone phone(true);
    online.GoHome(phone);
    phone.LongestIn(38); // the theme has ended
    return phone.ProcessorMsASecond();
}

// From the opponent's name on the card to the first balls that roll.
double OpenMatch(Online& online, Phone& phone)
{
    online.GoHome(phone);
    phone.Tap("APK PLAY WIN");
    phone.LongestUntil("an opponent", [] { return PoolOnlineRuntime::Ensure()->match.HasActiveMatch(); });
    phone.longestStill = 0;
    const auto match = [] { return engine::FindFirst<GameRebuildBootstrap>(true); };
    const double longest = phone.LongestUntil("a turn", [&] {
        return match() && (match()->shotInProgress || match()->online.OnlineLocalGameplayInputAllowedV1());
    });
    const engine::Rect bar = engine::FindFirst<ShotControls>(true)->PowerBar();
    const engine::Vec2 top(bar.Center().x, float(engine::Screen::Height()) - bar.y - bar.h * 0.2f);
    int drawn = -60;
    const double stroke = phone.LongestUntil("a stroke", [&] {
        if (match()->shotInProgress) return true;
        const auto phase = drawn < 0 ? engine::TouchPhase::Began : engine::TouchPhase::Moved;
        if (++drawn == 0) engine::Input::Feed(1, phase, top);
        if (drawn > 0)
            engine::Input::Feed(1, drawn < 40 ? phase : engine::TouchPhase::Ended, top - engine::Vec2(0, drawn * 8));
        if (drawn == 40) drawn = -60;
        return false;
    });
    return std::max({longest, stroke, phone.LongestIn(0.5)});
}

double MatchOpen()
{
    Online online;
    Phone phone(true);
    return OpenMatch(online, phone);
}

// How many frames the last picture stands until the table's own are there.
double MatchStill()
{
    Online online;
    Phone phone(true);
    OpenMatch(online, phone);
    return phone.longestStill;
}

double MatchIdle()
{
    Phone phone(true, 1);
    phone.LongestIn(5);
    return phone.ProcessorMsASecond();
}

// What a finger on the table sends up to twenty times a second.
double Aim()
{
    PoolOnlinePacket aim;
    aim.type = "movestick";
    aim.matchId = aim.match_id = "m-1766473537-42";
    aim.fromSeat = 1;
    aim.aimX = 0.70710677f;
    aim.aimY = -0.70710677f;
    aim.power = 0.33333334f;
    aim.cueX = -2.3456789f;
    aim.cueY = 0.12345679f;
    return double(ToShortJson(aim).size());
}

constexpr struct {
    const char* name;
    const char* unit;
    double (*measure)();
} Figures[] = {{"memory.venues", "MB", Venues},   {"memory.match_leak", "MB", MatchLeak},
               {"match.open", "ms", MatchOpen},   {"match.still", "frames", MatchStill},
               {"home.open", "ms", HomeOpen},     {"home.idle", "ms/s", HomeIdle},
               {"match.idle", "ms/s", MatchIdle}, {"online.aim", "bytes", Aim}};

} // namespace

int main(int argc, char** argv)
{
    for (const auto& figure : Figures) {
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
}
