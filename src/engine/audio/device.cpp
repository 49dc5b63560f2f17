#include "engine/audio/device.h"

#include "engine/core/time.h"

#include <AL/al.h>
#include <AL/alc.h>
#define AL_ALEXT_PROTOTYPES
#include <AL/alext.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <string>
#include <utility>
#include <vector>

namespace engine {

namespace {

ALCdevice* device = nullptr;
ALCcontext* context = nullptr;
double askedAt = 0;
bool isLost = false;
std::array<ALuint, 10> silences{};

// The library mixes 23 ms at a time and keeps three such pieces ready, so a click would come up to 70 ms after the
// balls have met. With two pieces of 9 ms an ear takes both for one; longer ones would wake a phone that lies there
// with its music less often, but save it little. All sounds together stay far below full scale, so nobody needs to
// watch for that. The library takes wishes only from a file; one that the player names himself is left alone.
ALCdevice* OpenQuick()
{
    if (std::getenv("ALSOFT_CONF")) return alcOpenDevice(nullptr);
    constexpr std::string_view Wishes = "[general]\nperiod_size = 384\nperiods = 2\noutput-limiter = false\n";
    const int file = memfd_create("mixer", MFD_CLOEXEC);
    if (write(file, Wishes.data(), Wishes.size()) == ssize_t(Wishes.size()))
        setenv("ALSOFT_CONF", ("/proc/self/fd/" + std::to_string(file)).c_str(), 1);
    ALCdevice* opened = alcOpenDevice(nullptr);
    unsetenv("ALSOFT_CONF");
    close(file);
    return opened;
}

} // namespace

bool SoundDevice::Open()
{
    device = OpenQuick();
    context = device ? alcCreateContext(device, nullptr) : nullptr;
    isLost = false;
    return context && alcMakeContextCurrent(context);
}

void SoundDevice::Close()
{
    for (ALuint& silence : silences)
        if (silence) alDeleteBuffers(1, &silence);
    silences = {};
    alcMakeContextCurrent(nullptr);
    if (context) alcDestroyContext(std::exchange(context, nullptr));
    if (device) alcCloseDevice(std::exchange(device, nullptr));
}

bool SoundDevice::IsOpen() { return context; }

bool SoundDevice::IsLost()
{
    const double now = Time::Outside();
    if (!device || now - askedAt < 1) return isLost;
    askedAt = now;
    ALCint isConnected = 1;
    alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
    return isLost = !isConnected;
}

void SoundDevice::Rest() { alcDevicePauseSOFT(device); }
void SoundDevice::Wake() { alcDeviceResumeSOFT(device); }

float SoundDevice::SecondsAhead()
{
    ALCint64SOFT nanoseconds = 0;
    if (device) alcGetInteger64vSOFT(device, ALC_DEVICE_LATENCY_SOFT, 1, &nanoseconds);
    return float(double(nanoseconds) / 1e9);
}

uint32_t SoundDevice::Silence(float seconds)
{
    constexpr float Step = 0.002f;
    const size_t steps = std::min(size_t(seconds / Step), silences.size() - 1);
    ALuint& buffer = silences[steps];
    if (!buffer) {
        const std::vector<int16_t> samples(size_t(float(steps) * Step * SilenceRate) + 1);
        alGenBuffers(1, &buffer);
        alBufferData(buffer, AL_FORMAT_MONO16, samples.data(), ALsizei(samples.size() * sizeof(int16_t)), SilenceRate);
    }
    return buffer;
}

} // namespace engine
