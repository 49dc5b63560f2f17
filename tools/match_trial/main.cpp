// Plays whole matches between two real games while links break, phones sleep, games are closed, the server is killed
// and clocks are wrong, each at a moment when it hurts. In the end both phones and the server's book must agree, and
// whoever has played the winning stroke must be paid. In some matches a changed phone takes one seat: then the real
// game opposite must lose nothing by its lies.
#include "changed_phone.h"
#include "player.h"
#include "trial.h"
#include "verdict.h"

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <string_view>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace {

constexpr const char* Help = R"(match-trial: two real games play each other under trouble

  --matches N   so many, each from a seed of its own (10)
  --seed S      the first one's (1); it plays the same match once more
  --level L     1 to 16, weeklyLeague, or a cup: super8, master8, carom8. Else each match draws its own
  --jobs J      matches at once (one for each two cores)
  --calm        without any trouble
  --trick NAME  one of them is a changed phone, which lies to the server by that trick, or by several: late,keep.
                "any": the seed draws them; "none": both are real games. Else every third match has one. It can
                )";

struct Options {
    int matches = 10, jobs = std::max(1, int(std::thread::hardware_concurrency()) / 2);
    uint32_t seed = 1;
    std::string level, trick;
    bool isCalm = false;
};

std::optional<Options> Read(int argc, char** argv)
{
    Options options;
    for (int i = 1; i < argc; ++i) {
        const std::string_view name = argv[i];
        if (name == "--calm") {
            options.isCalm = true;
            continue;
        }
        if (i + 1 == argc) return std::nullopt;
        const char* value = argv[++i];
        if (name == "--matches")
            options.matches = std::atoi(value);
        else if (name == "--seed")
            options.seed = uint32_t(std::strtoul(value, nullptr, 10));
        else if (name == "--level")
            options.level = value;
        else if (name == "--trick" &&
                 (std::string_view(value) == "any" || std::string_view(value) == "none" || !TricksNamed(value).empty()))
            options.trick = value;
        else if (name == "--jobs")
            options.jobs = std::max(1, std::atoi(value));
        else
            return std::nullopt;
    }
    return options;
}

bool IsPlayedWell(const Options& options, uint32_t seed)
{
    Plan plan = MakePlan(seed, options.level);
    plan.tricks = DrawTricks(plan, options.trick);
    if (!plan.tricks.empty()) plan.hasRematch = false;
    if (options.isCalm || !plan.tricks.empty()) plan.troubles.clear(); // what the lies do shall be seen by itself
    Trial trial(plan);
    trial.Run();
    const std::vector<std::string> faults = Judge(trial);

    std::string text = "seed " + std::to_string(seed) + ", " + plan.Place() + ": " + trial.Story();
    for (const std::string& trouble : trial.happened) text += (faults.empty() ? "; " : "\n    ") + trouble;
    for (const std::string& fault : faults) text += "\n  FAULT " + fault;
    if (!faults.empty()) text += "\n  what all of them wrote: " + trial.KeepFolder();
    std::puts(text.c_str());
    return faults.empty();
}

int PlayAll(const Options& options)
{
    const auto began = std::chrono::steady_clock::now();
    std::map<pid_t, uint32_t> running; // each in a process of its own
    int failed = 0;
    const auto awaitOne = [&] {
        int status = 0;
        const pid_t ended = wait(&status);
        failed += status != 0;
        if (WIFSIGNALED(status)) std::printf("seed %u: the trial itself went wrong\n", running[ended]);
        running.erase(ended);
    };
    for (int i = 0; i < options.matches; ++i) {
        if (int(running.size()) == options.jobs) awaitOne();
        const uint32_t seed = options.seed + uint32_t(i);
        std::fflush(stdout); // or the next one would say it, too
        const pid_t match = fork();
        if (match == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            std::exit(!IsPlayedWell(options, seed));
        }
        running[match] = seed;
    }
    while (!running.empty()) awaitOne();
    const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - began;
    std::printf("%d matches in %.0f s, %d went wrong\n", options.matches, taken.count(), failed);
    return failed > 0;
}

} // namespace

int main(int argc, char** argv)
{
    if (argc == 3 && std::string_view(argv[1]) == PlayOption) {
        const Order order = engine::FromJson<Order>(std::string(argv[2])).record.value_or(Order{});
        order.tricks.empty() ? LiveInGame(order) : LiveByTricks(order);
        return 0;
    }
    if (const auto options = Read(argc, argv)) return EnterProject() ? PlayAll(*options) : 2;
    std::printf("%s%s\n", Help, NamesOfTricks().c_str());
    return argc == 2 && std::string_view(argv[1]) == "--help" ? 0 : 2;
}
