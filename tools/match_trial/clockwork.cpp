#include "clockwork.h"

#include <algorithm>
#include <chrono>
#include <climits>
#include <csignal>
#include <cstdlib>
#include <fcntl.h>
#include <linux/futex.h>
#include <new>
#include <stdexcept>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/syscall.h>
#include <thread>
#include <time.h>
#include <unistd.h>
#include <utility>

using std::chrono::steady_clock;

namespace {

constexpr int64_t Second = 1'000'000'000, Tick = Second / 30; // one frame of a game
// Messages between programs take real time: if ticks were shorter, they would seem slow. And whoever is at work for
// longer, as a game that opens, is waited for no more.
constexpr std::chrono::microseconds ShortestTick{1200}, LongestTick{100'000}, Pause{100};

int64_t Read(clockid_t clock)
{
    timespec time{};
    clock_gettime(clock, &time);
    return time.tv_sec * Second + time.tv_nsec;
}

} // namespace

Clockwork::Clockwork(boost::asio::io_context& io, uint32_t seed)
    : io(io), file("/dev/shm/match-time-" + std::to_string(getpid())), dice(1000 * seed)
{
    const int opened = open(file.c_str(), O_RDWR | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    const bool hasRoom = opened >= 0 && ftruncate(opened, sizeof *shared) == 0;
    void* memory = hasRoom ? mmap(nullptr, sizeof *shared, PROT_READ | PROT_WRITE, MAP_SHARED, opened, 0) : MAP_FAILED;
    close(opened);
    if (memory == MAP_FAILED) throw std::runtime_error("no memory can be shared");
    shared = new (memory) SharedTime;
    shared->began = {Read(CLOCK_REALTIME), Read(CLOCK_MONOTONIC), Read(CLOCK_BOOTTIME)};
    setenv(SharedTime::File, file.c_str(), 1); // for all that are started from now on
    setenv("LD_PRELOAD", PRELOADED_TIME, 1);
    GiveDice();
    const char* usual = std::getenv("ASAN_OPTIONS"); // it wants to be the first that is loaded
    setenv("ASAN_OPTIONS", ((usual ? usual : "") + std::string(":verify_asan_link_order=0")).c_str(), 1);
}

void Clockwork::GiveDice() { setenv(SharedTime::Dice, std::to_string(dice++).c_str(), 1); }

Clockwork::~Clockwork()
{
    munmap(shared, sizeof *shared);
    unlink(file.c_str());
}

double Clockwork::Now() const { return double(shared->passedNs) / Second; }
int64_t Clockwork::Calendar() const { return (shared->began.calendar + shared->passedNs) / 1'000'000; }

void Clockwork::After(double seconds, std::function<void()> act)
{
    due.emplace(shared->passedNs + int64_t(seconds * Second), std::move(act));
}

SharedTime::Program* Clockwork::Find(pid_t process)
{
    const auto found = std::ranges::find(shared->programs, process, [](const auto& p) { return p.process.load(); });
    return found == shared->programs.end() ? nullptr : &*found;
}

void Clockwork::Stop(pid_t process, bool on)
{
    if (SharedTime::Program* program = Find(process)) program->isStopped = on;
    kill(process, on ? SIGSTOP : SIGCONT);
}

void Clockwork::SetAhead(pid_t process, double seconds)
{
    if (SharedTime::Program* program = Find(process)) program->aheadNs = int64_t(seconds * Second);
}

// Also whoever was due and has not noticed it yet.
bool Clockwork::IsAnyoneAtWork() const
{
    return std::ranges::any_of(shared->programs, [&](const SharedTime::Program& program) {
        return program.process != 0 && !program.isStopped && program.waitsUntil <= shared->passedNs;
    });
}

void Clockwork::ForgetEnded()
{
    for (SharedTime::Program& program : shared->programs)
        if (program.process != 0 && kill(program.process, 0) != 0) {
            program.isStopped = false;
            program.aheadNs = program.waitsUntil = 0;
            program.process = 0;
        }
}

void Clockwork::RunUntil(const std::function<bool()>& holds)
{
    prctl(PR_SET_TIMERSLACK, 1000); // short pauses shall be short
    for (auto last = steady_clock::now(); !holds();) {
        io.restart();
        if (io.poll() == 0) std::this_thread::sleep_for(Pause);
        const auto real = steady_clock::now() - last;
        if (real < ShortestTick || (real < LongestTick && IsAnyoneAtWork())) continue;
        if (real >= LongestTick) ForgetEnded();
        last = steady_clock::now();
        shared->passedNs += Tick;
        ++shared->ticks;
        syscall(SYS_futex, &shared->ticks, FUTEX_WAKE, INT_MAX, nullptr, nullptr, 0);
        while (!due.empty() && due.begin()->first <= shared->passedNs) {
            const auto act = std::move(due.begin()->second);
            due.erase(due.begin());
            act();
        }
    }
}
