// Lets the computer play whole matches against itself, and prints a line for each venue:
//   bot-matches [--server] [--strokes] [--count N] [--skill A B] [--seed S] [LEVEL ...]
// That is the computer of a phone, in the game without a picture. With --server it is the one of online matches and
// cups, and minutes are only those in which balls roll. With --strokes the lines also tell how many of a hundred
// strokes pot a ball or are a foul, and why: they meet a wrong ball or none, or pot the white. With --skill both sides
// get other skills than the venue's, in percent. With --seed the same matches are played each time: instead of how long
// the computer thought, the lines end with a sum over all that happened on the table. Who changes the code of the
// match, but not how it plays, compares these lines.
#include "app/launch.h"
#include "table/rules/levels.h"
#include "tally.h"

#include <algorithm>
#include <cstdio>
#include <deque>
#include <sys/wait.h>
#include <unistd.h>

namespace {

int PlayLevel(const Matches& wanted, bool isOnServer, bool tellsStrokes, std::FILE* line)
{
    Tally tally = isOnServer ? PlayOnServer(wanted) : PlayOnPhone(wanted);
    auto& times = tally.planning;
    std::ranges::sort(times);
    const int n = std::max(tally.matches, 1);
    std::fprintf(line, "%5d %8d %6d %7d%% %6d %4d-%-4d %6.1f %5d %8.1f ", wanted.level, tally.matches, tally.stuck,
                 100 * tally.firstSideWins / n, tally.shots / n, tally.shortest, tally.longest, double(tally.fouls) / n,
                 tally.longestRun, tally.seconds / n / 60);
    if (tellsStrokes)
        for (const int count : {tally.pots, tally.fouls, tally.wrongBalls, tally.missedAll, tally.whitesPotted})
            std::fprintf(line, "%6.1f ", 100.0 * count / std::max(tally.shots, 1));
    if (wanted.seed)
        std::fprintf(line, "%08x\n", tally.sum);
    else
        std::fprintf(line, "%9.1f %8.1f\n", times.empty() ? 0 : double(times[times.size() / 2]),
                     times.empty() ? 0 : double(times.back()));
    std::fflush(line);
    return tally.stuck > 0;
}

// Venues end in any order; their lines come in the one that was asked for.
void PrintFinished(std::deque<std::FILE*>& lines)
{
    char text[200];
    for (; !lines.empty(); lines.pop_front()) {
        std::rewind(lines.front());
        if (!std::fgets(text, sizeof text, lines.front())) break;
        std::fputs(text, stdout);
        std::fflush(stdout);
        std::fclose(lines.front());
    }
}

} // namespace

int main(int argc, char** argv)
{
    Matches wanted{.count = 13};
    bool isOnServer = false, tellsStrokes = false;
    std::vector<int> levels;
    for (int i = 1; i < argc; ++i) {
        const std::string word = argv[i];
        if (word == "--server")
            isOnServer = true;
        else if (word == "--strokes")
            tellsStrokes = true;
        else if (word == "--count" && i + 1 < argc)
            wanted.count = std::atoi(argv[++i]);
        else if (word == "--seed" && i + 1 < argc)
            wanted.seed = uint32_t(std::strtoul(argv[++i], nullptr, 10));
        else if (word == "--skill" && i + 2 < argc)
            wanted.skill = {std::atoi(argv[i + 1]), std::atoi(argv[i + 2])}, i += 2;
        else if (rules::IsVenue(std::atoi(argv[i])))
            levels.push_back(std::atoi(argv[i]));
        else
            return std::fprintf(stderr, "%s: no level, and nothing else that is known here\n", argv[i]), 2;
    }
    if (FindAssets().empty())
        return std::fputs("The game's files are missing: start this in the folder that holds assets.\n", stderr), 2;
    if (levels.empty())
        for (int level = 1; level <= rules::VenueCount; ++level) levels.push_back(level);

    std::printf("level  matches  stuck  wins 1st  shots  range  fouls  best run  minutes  %s%s\n",
                tellsStrokes ? "pots%  foul% wrong%  none% white%  " : "", wanted.seed ? "sum" : "plan ms  longest");
    std::fflush(stdout);
    // A process for each venue, as many at once as there are cores.
    const int cores = std::max(int(sysconf(_SC_NPROCESSORS_ONLN)), 1);
    int running = 0, failed = 0, status = 0;
    std::deque<std::FILE*> lines;
    const auto awaitOne = [&] {
        if (wait(&status) <= 0) return false;
        --running;
        failed += status != 0;
        PrintFinished(lines);
        return true;
    };
    for (const int level : levels) {
        if (running == cores) awaitOne();
        lines.push_back(std::tmpfile());
        wanted.level = level;
        if (fork() == 0) _exit(PlayLevel(wanted, isOnServer, tellsStrokes, lines.back()));
        ++running;
    }
    while (awaitOne()) {}
    return failed > 0;
}
