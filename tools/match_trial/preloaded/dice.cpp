// Chance, too, is the match's own: its seed plays the same match again.
#include "../shared_time.h"

#include <cstdlib>
#include <mutex>
#include <random>

namespace {

std::mutex lock;

uint32_t Throw()
{
    const std::scoped_lock hold(lock);
    static std::mt19937 dice = [] {
        const char* seed = std::getenv(SharedTime::Dice);
        return std::mt19937(seed ? uint32_t(std::strtoul(seed, nullptr, 10)) : 0);
    }();
    return uint32_t(dice());
}

} // namespace

unsigned int std::random_device::_M_getval() { return Throw(); }

extern "C" int RAND_bytes(unsigned char* bytes, int count)
{
    for (int i = 0; i < count; ++i) bytes[i] = static_cast<unsigned char>(Throw() >> 8);
    return 1;
}
