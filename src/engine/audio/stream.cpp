#include "engine/audio/stream.h"

#include <AL/al.h>
#include <sndfile.h>

#include <algorithm>

namespace engine {

// Belongs to the thread that reads the next piece; there is never more than one.
struct SoundStream::File {
    File(const std::string& path, bool loops) : handle(sf_open(path.c_str(), SFM_READ, &info)), loops(loops) {}
    ~File() { sf_close(handle); }
    File(const File&) = delete;
    File& operator=(const File&) = delete;

    std::vector<int16_t> Read() // a second of it; nothing: the end
    {
        std::vector<int16_t> samples(size_t(info.samplerate) * size_t(info.channels));
        sf_count_t got = handle ? sf_readf_short(handle, samples.data(), info.samplerate) : 0;
        if (got <= 0 && handle && loops && sf_seek(handle, 0, SEEK_SET) == 0)
            got = sf_readf_short(handle, samples.data(), info.samplerate);
        samples.resize(size_t(std::max<sf_count_t>(got, 0) * info.channels));
        return samples;
    }

    SF_INFO info{};
    SNDFILE* handle;
    bool loops;
};

SoundStream::SoundStream(const std::string& path, const Format& format, bool loops, float fromSecond)
    : file(std::make_unique<File>(path, loops)), format(format), played(int64_t(fromSecond * float(format.rate)))
{
    if (played > 0 && file->handle) sf_seek(file->handle, std::min(played, format.frames), SEEK_SET);
    alGenBuffers(ALsizei(buffers.size()), buffers.data());
    spare.assign(buffers.begin(), buffers.end());
    ReadAhead();
}

// The piece that is just being read ends by itself: nobody waits for it.
SoundStream::~SoundStream()
{
    static std::vector<std::pair<std::unique_ptr<File>, std::future<std::vector<int16_t>>>> leaving;
    std::erase_if(leaving, [](const auto& reading) {
        return reading.second.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    });
    if (next.valid()) leaving.emplace_back(std::move(file), std::move(next));
    alDeleteBuffers(ALsizei(buffers.size()), buffers.data());
}

void SoundStream::ReadAhead() { next = std::async(std::launch::async, &File::Read, file.get()); }

SoundStream::State SoundStream::Feed(uint32_t voice)
{
    ALint done = 0, queued = 0, state = 0;
    alGetSourcei(voice, AL_SOURCE_STATE, &state);
    alGetSourcei(voice, AL_BUFFERS_PROCESSED, &done);
    for (; done > 0; --done) {
        ALuint buffer = 0;
        ALint bytes = 0;
        alSourceUnqueueBuffers(voice, 1, &buffer);
        alGetBufferi(buffer, AL_SIZE, &bytes);
        played += bytes / int(sizeof(int16_t)) / format.channels;
        spare.push_back(buffer);
    }
    while (!ended && !spare.empty() && next.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
        const std::vector<int16_t> samples = next.get();
        ended = samples.empty();
        if (ended) break;
        const ALuint buffer = spare.back();
        spare.pop_back();
        alBufferData(buffer, format.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                     ALsizei(samples.size() * sizeof(int16_t)), format.rate);
        alSourceQueueBuffers(voice, 1, &buffer);
        ReadAhead();
    }
    alGetSourcei(voice, AL_BUFFERS_QUEUED, &queued);
    if (queued == 0) return ended ? State::Ended : State::NotReadYet;
    if (state == AL_STOPPED) alSourcePlay(voice); // a long frame had left it without a next piece
    return State::Plays;
}

float SoundStream::PlayTime(uint32_t voice) const
{
    ALint inQueue = 0;
    alGetSourcei(voice, AL_SAMPLE_OFFSET, &inQueue);
    return float((played + inQueue) % std::max<int64_t>(format.frames, 1)) / float(format.rate);
}

} // namespace engine
