// Loaded into the games and the server before all other libraries: whoever asks for the time or waits gets the match's
// own. Waits for other programs end at once when these answer, as ever.
#include "../shared_time.h"

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <ctime>
#include <dlfcn.h>
#include <fcntl.h>
#include <linux/futex.h>
#include <optional>
#include <poll.h>
#include <pthread.h>
#include <sys/epoll.h>
#include <sys/mman.h>
#include <sys/select.h>
#include <sys/syscall.h>
#include <sys/time.h>
#include <sys/timerfd.h>
#include <unistd.h>

namespace {

constexpr int64_t Second = 1'000'000'000, LookAgainNs = 200'000; // for a tick, while other programs may answer

SharedTime* shared = nullptr;
SharedTime::Program* self = nullptr;

int64_t Ns(const timespec& time) { return time.tv_sec * Second + time.tv_nsec; }
timespec FromNs(int64_t ns) { return {time_t(ns / Second), long(ns % Second)}; }

__attribute__((constructor)) void TakePlace()
{
    const char* name = std::getenv(SharedTime::File);
    const int file = name ? open(name, O_RDWR | O_CLOEXEC) : -1;
    if (file < 0) return;
    void* memory = mmap(nullptr, sizeof *shared, PROT_READ | PROT_WRITE, MAP_SHARED, file, 0);
    close(file);
    if (memory == MAP_FAILED) return;
    shared = static_cast<SharedTime*>(memory);
    for (SharedTime::Program& program : shared->programs) {
        int32_t nobody = 0;
        if (!program.process.compare_exchange_strong(nobody, getpid())) continue;
        self = &program;
        return;
    }
}

int64_t Passed() { return shared->passedNs.load(std::memory_order_acquire); }

std::optional<int64_t> Told(clockid_t clock) // none: it measures work, not time
{
    switch (clock) {
    case CLOCK_REALTIME:
    case CLOCK_REALTIME_COARSE:
        return shared->began.calendar + Passed() + (self ? self->aheadNs.load() : 0);
    case CLOCK_MONOTONIC:
    case CLOCK_MONOTONIC_RAW:
    case CLOCK_MONOTONIC_COARSE:
        return shared->began.steady + Passed();
    case CLOCK_BOOTTIME:
        return shared->began.boot + Passed();
    default:
        return std::nullopt;
    }
}

// As long as it lives, the calling thread has nothing to do before that moment.
class Wait {
public:
    explicit Wait(int64_t until) : until(until), isMain(self && getpid() == pid_t(syscall(SYS_gettid)))
    {
        if (isMain) self->waitsUntil = until;
    }
    ~Wait()
    {
        if (isMain) self->waitsUntil = 0;
    }
    bool IsOver() const { return Passed() >= until; }
    void Sleep() const // until the next tick
    {
        const uint32_t seen = shared->ticks;
        if (!IsOver()) syscall(SYS_futex, &shared->ticks, FUTEX_WAIT, seen, nullptr, nullptr, 0);
    }

    const int64_t until;
    const bool isMain;
};

// `look(ns)` waits so long in real time for something else, and tells whether it came.
template <class Look>
int WaitFor(int64_t ns, Look look)
{
    if (ns == 0) return look(0);
    const Wait wait(ns < 0 ? SharedTime::Never : Passed() + ns);
    while (true) {
        if (const int found = look(wait.isMain ? LookAgainNs : LookAgainNs * 8)) return found;
        if (wait.IsOver()) return 0;
    }
}

int64_t OfMilliseconds(int ms) { return ms < 0 ? -1 : ms * int64_t(1'000'000); }

template <class Function>
Function Next(const char* name)
{
    return reinterpret_cast<Function>(dlsym(RTLD_NEXT, name));
}

// Whoever waits for a condition looks by himself whether it holds, so he may be woken too often.
template <class Look>
int WaitForCondition(int64_t left, Look look)
{
    const Wait wait(Passed() + std::max<int64_t>(left, 0));
    timespec now;
    syscall(SYS_clock_gettime, CLOCK_MONOTONIC, &now);
    const int result = look(FromNs(Ns(now) + LookAgainNs));
    return result == ETIMEDOUT && !wait.IsOver() ? 0 : result;
}

} // namespace

extern "C" {

int clock_gettime(clockid_t clock, timespec* time) noexcept
{
    const std::optional<int64_t> now = shared ? Told(clock) : std::nullopt;
    if (!now) return int(syscall(SYS_clock_gettime, clock, time));
    *time = FromNs(*now);
    return 0;
}

int gettimeofday(timeval* now, void*) noexcept
{
    timespec time;
    clock_gettime(CLOCK_REALTIME, &time);
    *now = {time.tv_sec, time.tv_nsec / 1000};
    return 0;
}

time_t time(time_t* now) noexcept
{
    timespec time;
    clock_gettime(CLOCK_REALTIME, &time);
    if (now) *now = time.tv_sec;
    return time.tv_sec;
}

int clock_nanosleep(clockid_t clock, int flags, const timespec* time, timespec* rest)
{
    if (!shared) return -int(syscall(SYS_clock_nanosleep, clock, flags, time, rest));
    timespec now{};
    if (flags & TIMER_ABSTIME) clock_gettime(clock, &now);
    const Wait wait(Passed() + Ns(*time) - Ns(now));
    while (!wait.IsOver()) wait.Sleep();
    return 0;
}

int nanosleep(const timespec* time, timespec* rest) { return clock_nanosleep(CLOCK_MONOTONIC, 0, time, rest); }

int usleep(useconds_t us)
{
    const timespec time = FromNs(us * int64_t(1000));
    return nanosleep(&time, nullptr);
}

int poll(pollfd* files, nfds_t count, int ms)
{
    const auto look = [=](int64_t ns) {
        timespec time = FromNs(ns); // the system writes into it
        return int(syscall(SYS_ppoll, files, count, ns < 0 ? nullptr : &time, nullptr, 0));
    };
    return shared ? WaitFor(OfMilliseconds(ms), look) : look(OfMilliseconds(ms));
}

int select(int count, fd_set* toRead, fd_set* toWrite, fd_set* troubled, timeval* time)
{
    const fd_set none{}, wanted[] = {toRead ? *toRead : none, toWrite ? *toWrite : none, troubled ? *troubled : none};
    const auto look = [&](int64_t ns) { // what isn't there is taken out of the lists
        if (toRead) *toRead = wanted[0];
        if (toWrite) *toWrite = wanted[1];
        if (troubled) *troubled = wanted[2];
        timespec rest = FromNs(ns);
        return int(syscall(SYS_pselect6, count, toRead, toWrite, troubled, ns < 0 ? nullptr : &rest, nullptr));
    };
    const int64_t ns = time ? time->tv_sec * Second + time->tv_usec * 1000 : -1;
    return shared ? WaitFor(ns, look) : look(ns);
}

int epoll_pwait(int queue, epoll_event* events, int most, int ms, const sigset_t* signals)
{
    if (!shared) return int(syscall(SYS_epoll_pwait, queue, events, most, ms, signals, 8));
    return WaitFor(OfMilliseconds(ms), [=](int64_t ns) {
        const timespec time = FromNs(ns);
        return int(syscall(SYS_epoll_pwait2, queue, events, most, &time, signals, 8));
    });
}

int epoll_wait(int queue, epoll_event* events, int most, int ms)
{
    return epoll_pwait(queue, events, most, ms, nullptr);
}

// Who gets none waits with a time limit, as above.
int timerfd_create(clockid_t, int) noexcept
{
    errno = ENOSYS;
    return -1;
}

int pthread_cond_clockwait(pthread_cond_t* condition, pthread_mutex_t* lock, clockid_t clock, const timespec* until)
{
    static const auto next = Next<decltype(&pthread_cond_clockwait)>("pthread_cond_clockwait");
    if (!shared) return next(condition, lock, clock, until);
    timespec now;
    clock_gettime(clock, &now);
    return WaitForCondition(Ns(*until) - Ns(now),
                            [&](timespec real) { return next(condition, lock, CLOCK_MONOTONIC, &real); });
}

// By the calendar, unless the condition was made for the steady clock: that one counts from the system's start.
int pthread_cond_timedwait(pthread_cond_t* condition, pthread_mutex_t* lock, const timespec* until)
{
    const bool isSteady = shared && Ns(*until) < shared->began.calendar / 2;
    return pthread_cond_clockwait(condition, lock, isSteady ? CLOCK_MONOTONIC : CLOCK_REALTIME, until);
}

} // extern "C"
