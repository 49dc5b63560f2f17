// Loaded into the games and the server before all other libraries: whoever asks for the time or waits gets the match's
// own. Waits for other programs end at once when these answer, as ever.
#include "../shared_time.h"

#include <algorithm>
#include <cerrno>
#include <csignal>
#include <cstdlib>
#include <ctime>
#include <dlfcn.h>
#include <fcntl.h>
#include <poll.h>
#include <pthread.h>
#include <sys/epoll.h>
#include <sys/mman.h>
#include <sys/syscall.h>
#include <sys/time.h>
#include <sys/timerfd.h>
#include <unistd.h>

namespace {

using Thread = SharedTime::Thread;
constexpr int64_t Second = SharedTime::Second, LookNs = 1'000'000; // for a tick, while others may change something

SharedTime::Program* self = nullptr; // none: it has yet to begin

Thread& OwnPlace() // from its first wait on
{
    struct Place {
        ~Place() { thread.waitsUntil = Thread::Nobody; }
        Thread& thread = *std::ranges::find_if(self->threads, [](Thread& thread) {
            int64_t nobody = Thread::Nobody;
            return thread.waitsUntil.compare_exchange_strong(nobody, Thread::AtWork);
        });
        Place() { thread.id = gettid(); }
    };
    static thread_local Place place;
    return place.thread;
}

__attribute__((constructor)) void Begin()
{
    const char* name = std::getenv(SharedTime::File);
    const int file = name ? open(name, O_RDWR | O_CLOEXEC) : -1;
    if (file < 0) return;
    void* memory = mmap(nullptr, sizeof(SharedTime), PROT_READ | PROT_WRITE, MAP_SHARED, file, 0);
    close(file);
    if (memory == MAP_FAILED) return;
    signal(SharedTime::Question, [](int) {}); // it only ends a wait, and comes at no other time
    sigset_t question{};
    sigaddset(&question, SharedTime::Question);
    sigprocmask(SIG_BLOCK, &question, nullptr);
    self = &static_cast<SharedTime*>(memory)->programs[size_t(std::atoi(std::getenv(SharedTime::Place)))];
    self->process = getpid();
    OwnPlace();
    self->threads.front().waitsUntil = Thread::Nobody; // it was kept for a program that had yet to start
}

int64_t Ns(const timespec& time) { return time.tv_sec * Second + time.tv_nsec; }
timespec FromNs(int64_t ns) { return {time_t(ns / Second), long(ns % Second)}; }

constexpr int64_t Forever = -1;

// `look` waits so long for something else, and tells whether it came; signals in its last list are held back.
template <class Look>
int WaitFor(int64_t ns, Look look, bool sleeps = false)
{
    const timespec given = FromNs(ns), atOnce{};
    if (ns == 0 || !self) return look(ns < 0 ? nullptr : &given, nullptr);
    const int64_t until = ns < 0 ? Thread::Forever : self->passedNs + ns;
    const sigset_t none{};
    Thread& thread = OwnPlace();
    ++self->pauses;
    thread.sleeps = sleeps;
    thread.waitsUntil = until;
    while (true) {
        const uint32_t pauses = self->pauses;
        int found = look(&atOnce, nullptr);
        if (found == 0 && self->passedNs < until) {
            thread.heard = pauses;
            found = look(nullptr, &none); // until somebody speaks, or the trial asks whether anybody has
            if (found < 0 && errno == EINTR) continue;
        }
        thread.waitsUntil = Thread::AtWork;
        return found;
    }
}

int Poll(pollfd* files, nfds_t count, int64_t ns)
{
    const auto look = [=](const timespec* time, const sigset_t* held) { return ppoll(files, count, time, held); };
    const bool sleeps = count == 0;
    if (!sleeps || gettid() == getpid()) return WaitFor(ns, look, sleeps);
    const timespec real = FromNs(ns); // a helper, as the one that mixes sounds: the game may wait until it ends
    return look(&real, nullptr);
}

int64_t OfMilliseconds(int ms) { return ms < 0 ? Forever : ms * int64_t(1'000'000); }

} // namespace

extern "C" {

int clock_gettime(clockid_t clock, timespec* time) noexcept
{
    const bool isCalendar = clock == CLOCK_REALTIME || clock == CLOCK_REALTIME_COARSE,
               isWork = clock == CLOCK_PROCESS_CPUTIME_ID || clock == CLOCK_THREAD_CPUTIME_ID;
    if (!self || isWork) return int(syscall(SYS_clock_gettime, clock, time));
    *time = FromNs(self->passedNs + (isCalendar ? SharedTime::Calendar + self->aheadNs : SharedTime::Steady));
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

int nanosleep(const timespec* time, timespec*) { return Poll(nullptr, 0, Ns(*time)); }
int usleep(useconds_t us) { return Poll(nullptr, 0, us * int64_t(1000)); }
int poll(pollfd* files, nfds_t count, int ms) { return Poll(files, count, OfMilliseconds(ms)); }

int epoll_wait(int queue, epoll_event* events, int most, int ms)
{
    return WaitFor(OfMilliseconds(ms), [=](const timespec* time, const sigset_t* held) {
        return epoll_pwait2(queue, events, most, time, held);
    });
}

// Who gets none waits with a time limit, as above.
int timerfd_create(clockid_t, int) noexcept
{
    errno = ENOSYS;
    return -1;
}

// Whoever waits for a condition looks by himself whether it holds, so he may be woken too often.
int pthread_cond_clockwait(pthread_cond_t* condition, pthread_mutex_t* lock, clockid_t clock, const timespec* until)
{
    static const auto next =
        reinterpret_cast<decltype(&pthread_cond_clockwait)>(dlsym(RTLD_NEXT, "pthread_cond_clockwait"));
    if (!self) return next(condition, lock, clock, until);
    timespec now, real;
    clock_gettime(clock, &now);
    if (Ns(now) >= Ns(*until)) return ETIMEDOUT;
    syscall(SYS_clock_gettime, CLOCK_MONOTONIC, &real);
    real = FromNs(Ns(real) + LookNs);
    const int result = next(condition, lock, CLOCK_MONOTONIC, &real);
    return result == ETIMEDOUT ? 0 : result;
}

// By the calendar, unless the condition was made for the steady clock.
int pthread_cond_timedwait(pthread_cond_t* condition, pthread_mutex_t* lock, const timespec* until)
{
    const bool isSteady = self && Ns(*until) < SharedTime::Calendar / 2;
    return pthread_cond_clockwait(condition, lock, isSteady ? CLOCK_MONOTONIC : CLOCK_REALTIME, until);
}

} // extern "C"
