// Lets the computer play whole matches against itself, without a picture, and prints a line for each venue:
//   bot-matches [--count N] [--skill A B] [LEVEL ...]
// With --skill both sides get other skills than the venue's, in percent.
#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "app/level_scenes.h"
#include "app/startup.h"
#include "engine/core/scenes.h"
#include "engine/engine.h"
#include "engine/graphics/gpu.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

namespace {

constexpr int LongestMatch = 60 * 60 * 60; // frames: an hour
constexpr PerSide<MatchTurn> Sides{MatchTurn::Player, MatchTurn::Opponent};

struct Tally {
    int matches = 0, stuck = 0, firstSideWins = 0;
    int shots = 0, fouls = 0, longestRun = 0, shortest = 1 << 30, longest = 0;
    double seconds = 0;
    std::vector<float> planning;
};

Ref<GameRebuildBootstrap> Open(engine::Engine& engine, int level, uint32_t seed)
{
    engine::Scenes::Load(PoolLevelSceneUtility::SceneNameForLevel(level));
    engine.Step();
    const auto match = engine::FindFirst<GameRebuildBootstrap>(true);
    match->SeedBot(seed);
    return match;
}

void PlayOne(engine::Engine& engine, int level, int number, const PerSide<int>& skill, Tally& tally)
{
    const auto match = Open(engine, level, uint32_t(level * 1000 + number));
    for (const MatchTurn side : {Sides.player, Sides.opponent})
        if (skill[side] >= 0) match->botStrength[side].skillPercent = skill[side];
    int frames = 0;
    while (!match->IsMatchFinished() && frames++ < LongestMatch) engine.Step();
    ++tally.matches;
    tally.stuck += !match->IsMatchFinished();
    tally.firstSideWins += match->matchStatisticsFinalWinner == MatchTurn::Player;
    int shots = 0;
    for (const MatchTurn side : {Sides.player, Sides.opponent}) {
        const SideStats& stats = match->stats[side];
        shots += stats.shots;
        tally.fouls += stats.fouls;
        tally.longestRun = std::max(tally.longestRun, stats.longestRun);
    }
    tally.shots += shots;
    tally.shortest = std::min(tally.shortest, shots);
    tally.longest = std::max(tally.longest, shots);
    tally.seconds += frames / 60.0;
    tally.planning.insert(tally.planning.end(), match->planningMs.begin(), match->planningMs.end());
}

int PlayLevel(int level, int count, const PerSide<int>& skill)
{
    const std::string folder = std::filesystem::temp_directory_path() / ("bot-matches-" + std::to_string(getpid()));
    Tally tally;
    {
        engine::Options options;
        options.headless = true;
        options.width = 320;
        options.height = 144;
        options.fixedDelta = 1.0 / 60;
        options.dataFolder = folder;
        options.hooks = StartupHooks();
        options.scenes = PoolLevelSceneUtility::AllScenes();
        engine::Engine engine(options);
        engine::Gpu::draws = false;
        BotTurn::ThinksOnAnotherThread = false;
        BotTurn::PlaysBothSides = true;
        for (int i = 0; i < count; ++i) PlayOne(engine, level, i, skill, tally);
    }
    std::filesystem::remove_all(folder);
    auto& times = tally.planning;
    std::ranges::sort(times);
    const int n = std::max(tally.matches, 1);
    std::printf("%5d %8d %6d %7d%% %6d %4d-%-4d %6.1f %5d %8.1f %9.1f %8.1f\n", level, tally.matches, tally.stuck,
                100 * tally.firstSideWins / n, tally.shots / n, tally.shortest, tally.longest, double(tally.fouls) / n,
                tally.longestRun, tally.seconds / n / 60, times.empty() ? 0 : double(times[times.size() / 2]),
                times.empty() ? 0 : double(times.back()));
    std::fflush(stdout);
    return tally.stuck > 0;
}

} // namespace

int main(int argc, char** argv)
{
    int count = 13;
    PerSide<int> skill{-1, -1};
    std::vector<int> levels;
    for (int i = 1; i < argc; ++i) {
        const std::string word = argv[i];
        if (word == "--count" && i + 1 < argc)
            count = std::atoi(argv[++i]);
        else if (word == "--skill" && i + 2 < argc)
            skill = {std::atoi(argv[i + 1]), std::atoi(argv[i + 2])}, i += 2;
        else
            levels.push_back(std::atoi(argv[i]));
    }
    if (levels.empty())
        for (int level = 1; level <= 16; ++level) levels.push_back(level);

    std::printf("level  matches  stuck  wins 1st  shots  range  fouls  best run  minutes  plan ms  longest\n");
    std::fflush(stdout);
    // A process for each venue, as many at once as there are cores.
    const int cores = std::max(int(sysconf(_SC_NPROCESSORS_ONLN)), 1);
    int running = 0, failed = 0, status = 0;
    for (const int level : levels) {
        if (running == cores && wait(&status) > 0) {
            --running;
            failed += status != 0;
        }
        if (fork() == 0) _exit(PlayLevel(level, count, skill));
        ++running;
    }
    while (wait(&status) > 0) failed += status != 0;
    return failed > 0;
}
