// Chance, too, is the match's own: its seed plays the same match again. Each thread has its own dice, so it doesn't
// matter which is the faster one.
#include "../shared_time.h"

#include <cstdlib>
#include <random>

namespace {

uint32_t Throw()
{
    static const char* const seed = std::getenv(SharedTime::Dice);
    static thread_local std::mt19937 dice(seed ? uint32_t(std::strtoul(seed, nullptr, 10)) : 0);
    return uint32_t(dice());
}

} // namespace

unsigned int std::random_device::_M_getval() { return Throw(); }

extern "C" int RAND_bytes(unsigned char* bytes, int count)
{
    for (int i = 0; i < count; ++i) bytes[i] = static_cast<unsigned char>(Throw() >> 8);
    return 1;
}
