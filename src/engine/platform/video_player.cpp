#include "engine/platform/video_player.h"

#include "engine/data/log.h"
#include "engine/platform/video_parts.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <utility>

namespace engine::platform {

namespace {

constexpr int Width = VideoPlayer::Width, Height = VideoPlayer::Height;
constexpr double LeastLag = 0.05, MostLag = 0.25; // between the film's clock and its pictures
constexpr int MostSkipped = 4;
constexpr int64_t MostPixels = 4096 * 2304;

// The pictures of a film file, one after the other; after the last comes the first again.
class Reel {
public:
    explicit Reel(const std::string& name)
    {
        av_log_set_level(AV_LOG_ERROR);
        // A film may name other files and addresses as its parts: they stay closed.
        AVDictionary* options = nullptr;
        av_dict_set(&options, "protocol_whitelist", "file", 0);
        av_dict_set(&options, "format_whitelist", "mov,matroska", 0);
        const int opened = avformat_open_input(&file, name.c_str(), nullptr, &options);
        av_dict_free(&options);
        Check(opened, "The film does not open");
        Check(avformat_find_stream_info(file, nullptr), "The film does not tell what it is");
        const AVCodec* codec = nullptr;
        index = Check(av_find_best_stream(file, AVMEDIA_TYPE_VIDEO, -1, -1, &codec, 0), "There are no pictures");
        const AVStream& stream = *file->streams[index];
        decoder.reset(avcodec_alloc_context3(codec));
        Check(avcodec_parameters_to_context(decoder.get(), stream.codecpar), "The film's pictures are unknown");
        decoder->max_pixels = MostPixels;
        Check(avcodec_open2(decoder.get(), codec, nullptr), "The film's decoder does not start");
        tick = av_q2d(stream.time_base);
        const AVRational rate = av_guess_frame_rate(file, file->streams[index], nullptr);
        if (rate.num > 0 && rate.den > 0) each = av_q2d(av_inv_q(rate));
        if (const auto* matrix =
                reinterpret_cast<const int32_t*>(av_stream_get_side_data(&stream, AV_PKT_DATA_DISPLAYMATRIX, nullptr)))
            if (const double angle = av_display_rotation_get(matrix); !std::isnan(angle))
                turns = int(std::lround(-angle / 90)) & 3;
    }
    ~Reel()
    {
        sws_freeContext(colors);
        avformat_close_input(&file);
    }
    Reel(const Reel&) = delete;

    double Next() // when it is due, in seconds since the film first began
    {
        while (true) {
            const int received = avcodec_receive_frame(decoder.get(), frame.get());
            if (received >= 0) {
                const int64_t stamp = frame->best_effort_timestamp;
                if (first == AV_NOPTS_VALUE) first = stamp;
                const double sinceFirst = stamp == AV_NOPTS_VALUE ? 0 : double(stamp - first) * tick;
                return last = std::max(began + sinceFirst, std::exchange(isFresh, false) ? began : last + each / 4);
            }
            if (received == AVERROR_EOF)
                Rewind();
            else if (received != AVERROR(EAGAIN))
                Check(received, "The film's pictures are damaged");
            else
                Feed();
        }
    }

    float Aspect() const
    {
        const AVRational pixel = frame->sample_aspect_ratio;
        const float wide = float(frame->width) / float(frame->height) * (pixel.num > 0 ? float(av_q2d(pixel)) : 1);
        return turns % 2 ? 1 / wide : wide;
    }

    void Draw(std::vector<Color32>& pixels) // from the bottom
    {
        const int w = turns % 2 ? Height : Width, h = turns % 2 ? Width : Height;
        colors = sws_getCachedContext(colors, frame->width, frame->height, AVPixelFormat(frame->format), w, h,
                                      AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
        if (!colors) throw std::runtime_error("The film's colours are unknown");
        constexpr int Even = 1 << 16;
        sws_setColorspaceDetails(colors, sws_getCoefficients(frame->colorspace), frame->color_range == AVCOL_RANGE_JPEG,
                                 sws_getCoefficients(SWS_CS_DEFAULT), 1, 0, Even, Even);
        lying.resize(size_t(w * h));
        auto* to = reinterpret_cast<uint8_t*>(lying.data());
        const int stride = w * int(sizeof(Color32));
        sws_scale(colors, frame->data, frame->linesize, 0, frame->height, &to, &stride);

        // A phone films as its camera lies, and notes how far to turn the picture.
        const struct {
            int start, right, down;
        } steps[] = {{0, 1, w}, {(h - 1) * w, -w, 1}, {w * h - 1, -1, -w}, {w - 1, w, -1}}, &step = steps[turns];
        pixels.resize(size_t(Width * Height));
        for (int y = 0; y < Height; ++y)
            for (int x = 0; x < Width; ++x)
                pixels[size_t((Height - 1 - y) * Width + x)] =
                    lying[size_t(step.start + x * step.right + y * step.down)];
    }

private:
    void Feed()
    {
        if (av_read_frame(file, packet.get()) < 0) { // the end, or what is left of a torn file
            avcodec_send_packet(decoder.get(), nullptr);
            return;
        }
        if (packet->stream_index == index)
            avcodec_send_packet(decoder.get(), packet.get()); // a damaged one is left out
        av_packet_unref(packet.get());
    }

    void Rewind()
    {
        if (isFresh) throw std::runtime_error("The film has no pictures");
        began = last + each;
        isFresh = true;
        Check(av_seek_frame(file, index, first == AV_NOPTS_VALUE ? 0 : first, AVSEEK_FLAG_BACKWARD),
              "The film ends for good");
        avcodec_flush_buffers(decoder.get());
    }

    AVFormatContext* file = nullptr;
    SwsContext* colors = nullptr;
    VideoCoder decoder;
    VideoFrame frame{av_frame_alloc()};
    VideoPacket packet{av_packet_alloc()};
    std::vector<Color32> lying;
    int index = 0, turns = 0; // turns: quarters, clockwise
    double tick = 0, each = 1.0 / 30;
    int64_t first = AV_NOPTS_VALUE;
    double began = 0, last = 0; // of this round
    bool isFresh = true;        // nothing of this round was seen
};

} // namespace

struct VideoPlayer::Inside {
    // Guarded.
    mutable std::mutex mutex;
    std::condition_variable changed;
    std::vector<Color32> next;
    bool isNew = false; // nobody has taken it yet
    double due = 0, now = 0;
    float aspect = float(Width) / Height;
    State state = State::Opening;
    bool isStopping = false;

    std::thread thread;

    void Run(const std::string& file);
};

void VideoPlayer::Inside::Run(const std::string& file)
try {
    Reel reel(file);
    std::vector<Color32> pixels;
    for (int skipped = 0;;) {
        const double time = reel.Next();
        {
            const std::lock_guard lock(mutex);
            if (isStopping) return;
            if (time < now - LeastLag && ++skipped <= MostSkipped) continue; // drawing it would take time in vain
        }
        skipped = 0;
        reel.Draw(pixels);
        std::unique_lock lock(mutex);
        changed.wait(lock, [this] { return !isNew || isStopping; });
        if (isStopping) return;
        next.swap(pixels);
        isNew = true;
        due = time;
        aspect = reel.Aspect();
        state = State::Playing;
    }
} catch (const std::exception& error) {
    LogWarning(std::string("A film stops: ") + error.what());
    const std::lock_guard lock(mutex);
    state = State::Failed;
}

VideoPlayer::VideoPlayer(const std::string& file) : inside(std::make_unique<Inside>())
{
    inside->thread = std::thread([this, file] { inside->Run(file); });
}

VideoPlayer::~VideoPlayer()
{
    {
        const std::lock_guard lock(inside->mutex);
        inside->isStopping = true;
    }
    inside->changed.notify_all();
    inside->thread.join();
    if (picture) Texture::Destroy(picture);
}

VideoPlayer::State VideoPlayer::Now() const
{
    const std::lock_guard lock(inside->mutex);
    return inside->state;
}

float VideoPlayer::Aspect() const
{
    const std::lock_guard lock(inside->mutex);
    return inside->aspect;
}

Ref<Texture> VideoPlayer::Picture() const { return picture; }

void VideoPlayer::Advance(float seconds)
{
    {
        const std::lock_guard lock(inside->mutex);
        inside->now += seconds;
        if (!inside->isNew || inside->due > inside->now) return;
        inside->now = std::min(inside->now, inside->due + MostLag);
        inside->isNew = false;
        if (!picture) picture = Texture::Create(Width, Height);
        std::ranges::copy(inside->next, picture->EditRows(0, Height).begin());
    }
    inside->changed.notify_all();
}

} // namespace engine::platform
