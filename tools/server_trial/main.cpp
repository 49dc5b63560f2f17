// Plays against the real game server as fast as it lets one: matches, cups and the league, with cheats among them,
// links that break at random, a disk that is full or locked now and then, a clock that is hours ahead until it is put
// right, a second server in the same folder, and a server that is killed again and again. Then it counts every coin and
// every receipt.
#include "engine/data/clock.h"
#include "phone.h"
#include "server/program.h"
#include "server/store/database.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>

#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <deque>
#include <optional>

namespace asio = boost::asio;

namespace {

constexpr double KillingPart = 0.6; // of the time; then a turn can run out, which a server that begins anew prolongs
constexpr int LongestEnd = 240;     // seconds that begun matches may take
constexpr int LastWord = 60;        // one that nobody has heard of ends by itself, and brings the fee back

struct Sabotage {
    int cuts = 0, kills = 0, disks = 0, clocks = 0, servers = 0;
    std::optional<server::Database> database; // another program that looks at it
    std::optional<server::Transaction> lock;
};

asio::awaitable<void> CutLinks(Trial& trial, std::deque<Phone>& phones, Sabotage& sabotage)
{
    while (!trial.ending) {
        co_await Pause(trial.io, 0.1);
        Phone& phone = phones[trial.random() % phones.size()];
        trial.Chance(0.7) ? phone.Cut() : phone.LoseLink();
        ++sabotage.cuts;
    }
}

asio::awaitable<void> KillServer(Trial& trial, Program& program, Sabotage& sabotage)
{
    while (!trial.isCalm) {
        co_await Pause(trial.io, 5 + double(trial.random() % 10));
        while (sabotage.lock) co_await Pause(trial.io, 0.1); // it could not begin
        if (program.HasEnded()) trial.Fault("the server has ended by itself");
        program.End(SIGKILL);
        program.Start();
        ++sabotage.kills;
    }
}

asio::awaitable<void> SpoilDisk(Trial& trial, Program& program, Sabotage& sabotage)
{
    while (!trial.ending) {
        co_await Pause(trial.io, 1 + double(trial.random() % 30) / 10);
        const bool isLocked = trial.Chance(0.3);
        if (isLocked)
            sabotage.lock.emplace(sabotage.database.emplace(program.folder + "/server.db"));
        else
            program.FillDisk(true);
        co_await Pause(trial.io, 0.2 + double(trial.random() % 15) / 10);
        sabotage.lock.reset();
        sabotage.database.reset();
        program.FillDisk(false);
        ++sabotage.disks;
    }
}

// Hours ahead for some seconds, or until the server is killed. Only the end of a week is left alone: it brings prizes.
asio::awaitable<void> MoveClock(Trial& trial, Program& program, Sabotage& sabotage)
{
    constexpr int64_t WeekMs = 7 * engine::DayMs, Most = 300, Margin = 30; // minutes
    while (!trial.ending) {
        co_await Pause(trial.io, 3 + double(trial.random() % 60) / 10);
        const int64_t weekEnds = (WeekMs - engine::UnixMilliseconds() % WeekMs) / 60'000;
        const int64_t ahead = std::min(Most, weekEnds - Margin) - int64_t(trial.random() % 100);
        if (ahead <= 0) continue;
        program.Do("clock " + std::to_string(ahead));
        co_await Pause(trial.io, 1 + double(trial.random() % 40) / 10);
        program.Do("clock 0");
        ++sabotage.clocks;
    }
}

asio::awaitable<void> StartOthers(Trial& trial, Program& program, Sabotage& sabotage)
{
    while (!trial.ending) {
        co_await Pause(trial.io, 4 + double(trial.random() % 80) / 10);
        const std::string said = program.StartAnother();
        if (said.find("another server works in this folder") == said.npos || said.find("listening") != said.npos)
            trial.Fault("a second server works in the same folder");
        ++sabotage.servers;
    }
}

asio::awaitable<void> Run(Trial& trial, std::deque<Phone>& phones, double seconds)
{
    co_await Pause(trial.io, seconds * KillingPart);
    trial.isCalm = true;
    co_await Pause(trial.io, seconds * (1 - KillingPart));
    trial.ending = true;
    for (int waited = 0; waited < LongestEnd; ++waited) {
        if (std::ranges::all_of(phones, &Phone::IsIdle)) break;
        co_await Pause(trial.io, 1);
    }
    for (Phone& phone : phones) phone.Cut(); // to hear the balance and what is still owed
    co_await Pause(trial.io, LastWord);
    trial.io.stop();
}

double Number(int argc, char** argv, const char* name, double usual)
{
    for (int i = 1; i + 1 < argc; ++i)
        if (std::strcmp(argv[i], name) == 0) return std::atof(argv[i + 1]);
    return usual;
}

} // namespace

int main(int argc, char** argv)
{
    if (argc % 2 == 0) {
        std::puts("server-trial [--seconds 120] [--phones 120] [--seed 1]");
        return 2;
    }
    if (!EnterProject()) return 2;
    Trial trial;
    trial.random.seed(unsigned(Number(argc, argv, "--seed", 1)));
    Sabotage sabotage;
    std::deque<Phone> phones;
    Program program("hurry 50", false);
    trial.port = program.port;
    for (int i = 0; i < int(Number(argc, argv, "--phones", 120)); ++i) {
        asio::co_spawn(trial.io, phones.emplace_back(trial, i).Live(), asio::detached);
    }
    asio::co_spawn(trial.io, CutLinks(trial, phones, sabotage), asio::detached);
    asio::co_spawn(trial.io, KillServer(trial, program, sabotage), asio::detached);
    asio::co_spawn(trial.io, SpoilDisk(trial, program, sabotage), asio::detached);
    asio::co_spawn(trial.io, MoveClock(trial, program, sabotage), asio::detached);
    asio::co_spawn(trial.io, StartOthers(trial, program, sabotage), asio::detached);
    asio::co_spawn(trial.io, Run(trial, phones, Number(argc, argv, "--seconds", 120)), asio::detached);
    trial.io.run();
    for (Phone& phone : phones) phone.CheckBooks();
    for (const auto& [match, coins] : trial.paid)
        if (coins > 0 && trial.amongPeople.contains(match)) trial.Fault("a match between people made coins");

    trial.CheckMatches(program.folder + "/server.db");
    trial.CheckLog(program.folder + "/log");

    trial.TellFigures();
    std::printf("%d cut links, %d killed servers, %d times no disk, %d wrong clocks, %d second servers\n",
                sabotage.cuts, sabotage.kills, sabotage.disks, sabotage.clocks, sabotage.servers);
    for (const auto& [fault, times] : trial.faults) std::printf("FAULT, %d times: %s\n", times, fault.c_str());
    if (trial.faults.empty()) {
        std::puts("No coin is wrong, no receipt is missing, nothing is stuck.");
    } else {
        std::printf("The server's data and log: %s\n", program.folder.c_str());
        program.keepsFolder = true;
    }
    return trial.faults.empty() ? 0 : 1;
}
