#include "clockwork.h"

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <fcntl.h>
#include <new>
#include <stdexcept>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <utility>

namespace {

using Thread = SharedTime::Thread;
using namespace std::chrono_literals;

constexpr std::chrono::microseconds LookAgain = 50us, LongestWork = 300s;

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
    setenv(SharedTime::File, file.c_str(), 1); // for all that are started from now on
    // Beside each of these programs: a whole path would end at its first space.
    setenv("LD_PRELOAD", "$ORIGIN/" PRELOADED_TIME, 1);
    const char* usual = std::getenv("ASAN_OPTIONS"); // it wants to be the first that is loaded
    setenv("ASAN_OPTIONS", ((usual ? usual : "") + std::string(":verify_asan_link_order=0")).c_str(), 1);
    Expect(Server);
}

Clockwork::~Clockwork()
{
    munmap(shared, sizeof *shared);
    unlink(file.c_str());
}

void Clockwork::Expect(size_t place)
{
    Forget(place);
    At(place).threads.front().waitsUntil = Thread::AtWork; // until it has a place of its own
    setenv(SharedTime::Place, std::to_string(place).c_str(), 1);
    setenv(SharedTime::Dice, std::to_string(dice++).c_str(), 1);
}

void Clockwork::Forget(size_t place)
{
    SharedTime::Program& program = At(place);
    program.process = 0;
    program.aheadNs = 0;
    program.isStopped = false;
    for (Thread& thread : program.threads) thread.waitsUntil = Thread::Nobody;
}

void Clockwork::After(double seconds, std::function<void()> act)
{
    due.emplace(passedNs + int64_t(seconds * SharedTime::Second), std::move(act));
}

// Also who is due, or may have been told something, and has not noticed it yet: he is asked when the others are done.
bool Clockwork::IsAtWork(const SharedTime::Program& program)
{
    if (program.isStopped) return false;
    const auto isBusy = [](const Thread& thread) { return thread.waitsUntil == Thread::AtWork; };
    if (std::ranges::any_of(program.threads, isBusy)) return true;
    bool isAnyoneAsked = false;
    for (const Thread& thread : program.threads) {
        const int64_t until = thread.waitsUntil;
        const bool knowsAll = until > program.passedNs && (thread.sleeps || thread.heard == program.pauses);
        if (until == Thread::Nobody || knowsAll) continue;
        syscall(SYS_tkill, thread.id.load(), SharedTime::Question);
        isAnyoneAsked = true;
    }
    return isAnyoneAsked;
}

void Clockwork::AwaitQuiet()
{
    const auto since = std::chrono::steady_clock::now();
    for (size_t place = 0; place < shared->programs.size();) {
        const uint32_t pauses = At(place).pauses;
        while (IsAtWork(At(place))) {
            std::this_thread::sleep_for(LookAgain);
            const pid_t process = At(place).process;
            if (process != 0 && std::chrono::steady_clock::now() - since > LongestWork)
                kill(process, SIGABRT); // it hangs
            siginfo_t end{};
            if (waitid(P_PID, id_t(process), &end, WEXITED | WNOHANG | WNOWAIT) == 0 && end.si_pid != 0) Forget(place);
        }
        if (pauses == At(place).pauses) ++place;
    }
}

bool Clockwork::ActIfDue()
{
    if (due.empty() || due.begin()->first > passedNs) return false;
    const auto act = std::move(due.begin()->second);
    due.erase(due.begin());
    act();
    return true;
}

// One program after the other, and then the next tick begins.
void Clockwork::GoOn()
{
    if (next == 0) passedNs += SharedTime::Tick;
    shared->programs[next].passedNs = passedNs;
    next = (next + 1) % shared->programs.size();
}

void Clockwork::RunUntil(const std::function<bool()>& holds)
{
    prctl(PR_SET_TIMERSLACK, 1000); // short pauses shall be short
    while (!holds()) {
        AwaitQuiet();
        io.restart();
        if (io.poll_one() > 0 || (next == 0 && ActIfDue()))
            for (SharedTime::Program& program : shared->programs) ++program.pauses; // it may be news for somebody
        else
            GoOn();
    }
}
