#include "engine/core/spare_threads.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

namespace {

constexpr size_t Threads = 2; // a phone's others have the game and the sound

class Pool {
public:
    ~Pool() // what nobody has begun is left
    {
        {
            const std::lock_guard lock(guard);
            ends = true;
        }
        changed.notify_all();
        for (std::thread& thread : threads) thread.join();
    }
    void Take(std::function<void()> work)
    {
        {
            const std::lock_guard lock(guard);
            waiting.push_back(std::move(work));
        }
        if (threads.size() < Threads) threads.emplace_back(&Pool::Work, this);
        changed.notify_one();
    }

private:
    void Work()
    {
        std::unique_lock lock(guard);
        for (;;) {
            changed.wait(lock, [&] { return ends || !waiting.empty(); });
            if (ends) return;
            const auto work = std::move(waiting.front());
            waiting.pop_front();
            lock.unlock();
            work();
            lock.lock();
        }
    }

    std::mutex guard;
    std::condition_variable changed;
    std::deque<std::function<void()>> waiting;
    std::vector<std::thread> threads;
    bool ends = false;
};

} // namespace

void OnSpareThread(std::function<void()> work)
{
    static Pool pool;
    pool.Take(std::move(work));
}

} // namespace engine
