#include "engine/audio/audio.h"
#include "engine/data/log.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>

// Where clips come from. The mixer gives them to the device when they are first played.

namespace engine {

namespace {

constexpr float LongSeconds = 8; // from here on a file is read while it plays

// To where the file really ends: the length that a file cut short tells of itself may be anything.
std::vector<int16_t> ReadSamples(const std::string& path, int channels)
{
    constexpr sf_count_t FramesAtOnce = 1 << 16;
    constexpr size_t Most = size_t(20 * 60) * 48000 * 2;
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    if (!file) return {};
    std::vector<int16_t> samples;
    for (sf_count_t read = 1; read > 0 && samples.size() < Most;) {
        const size_t before = samples.size();
        samples.resize(before + size_t(FramesAtOnce * channels));
        read = sf_readf_short(file, samples.data() + before, FramesAtOnce);
        samples.resize(before + size_t(std::max<sf_count_t>(read, 0) * channels));
    }
    sf_close(file);
    return samples;
}

} // namespace

Ref<AudioClip> AudioClip::FromSamples(std::string name, std::vector<float> mono, int rate)
{
    auto* clip = new AudioClip;
    clip->name = std::move(name);
    clip->rate = rate;
    clip->frames = int64_t(mono.size());
    std::promise<std::vector<int16_t>> samples;
    std::vector<int16_t> bytes(mono.size());
    std::transform(mono.begin(), mono.end(), bytes.begin(),
                   [](float v) { return int16_t(std::lrint(std::clamp(v, -1.0f, 1.0f) * 32767)); });
    samples.set_value(std::move(bytes));
    clip->reading = samples.get_future();
    return clip;
}

Ref<AudioClip> AudioClip::FromFile(std::string name, const std::string& path)
{
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    if (!file || info.frames <= 0 || info.channels < 1 || info.channels > 2 || info.samplerate < 1000) {
        if (file) sf_close(file);
        LogError("Damaged sound: " + path);
        return {};
    }
    sf_close(file);
    auto* clip = new AudioClip;
    clip->name = std::move(name);
    clip->rate = info.samplerate;
    clip->channels = info.channels;
    clip->frames = info.frames;
    clip->file = path;
    clip->isStreamed = clip->Length() >= LongSeconds;
    clip->Read();
    return clip;
}

void AudioClip::Read()
{
    if (!isStreamed && !file.empty()) reading = std::async(std::launch::async, ReadSamples, file, channels);
}

void AudioClip::LeaveDevice()
{
    buffer = 0;
    Read();
}

} // namespace engine
