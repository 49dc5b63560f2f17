/*
 * Turns RGBA pictures into a compressed film and writes it to an MP4 file. The constructor opens
 * the encoder, the container and the colour conversion. `AddFrame` converts a picture into one
 * reused frame and encodes it. `Finish` empties the encoder and ends the file, so it comes once,
 * after the last picture.
 */
#include "engine/platform/video_writer.h"

#include "engine/platform/video_parts.h"

namespace engine::platform {

struct VideoWriter::Inside {
    VideoCoder encoder;
    VideoFrame frame{av_frame_alloc()};
    VideoPacket packet{av_packet_alloc()};
    AVFormatContext* file = nullptr;
    AVStream* stream = nullptr;
    SwsContext* colors = nullptr;

    // Also runs when `Open` throws halfway, as `inside` is already built by then: what was not
    // reached is still null, and these calls accept that. The file is closed before the context
    // that holds its `pb` goes.
    ~Inside()
    {
        sws_freeContext(colors);
        if (file) avio_closep(&file->pb);
        avformat_free_context(file);
    }
    void Open(const std::string& name, int width, int height, int framesPerSecond);
    void Encode(const AVFrame* picture); // none: the last ones come out
};

void VideoWriter::Inside::Open(const std::string& name, int width, int height, int framesPerSecond)
{
    av_log_set_level(AV_LOG_ERROR);
    const AVCodec* codec = avcodec_find_encoder(AV_CODEC_ID_H264);
    if (!codec) codec = avcodec_find_encoder(AV_CODEC_ID_MPEG4);
    if (!codec) throw std::runtime_error("There is no video encoder");
    Check(avformat_alloc_output_context2(&file, nullptr, "mp4", name.c_str()), "No video file");

    encoder.reset(avcodec_alloc_context3(codec));
    encoder->width = width;
    encoder->height = height;
    encoder->time_base = {1, framesPerSecond};
    encoder->framerate = {framesPerSecond, 1};
    encoder->gop_size = framesPerSecond * 2; // one can jump to every other second
    encoder->pix_fmt = AV_PIX_FMT_YUV420P;
    encoder->color_range = AVCOL_RANGE_MPEG;
    encoder->colorspace = AVCOL_SPC_SMPTE170M; // what the conversion below makes
    // A sixth of a bit for a pixel: 640 by 360 at 30 pictures a second gives 1152000 bits a
    // second.
    encoder->bit_rate = int64_t(width) * height * framesPerSecond / 6;
    // MP4 keeps the encoder's headers once, at the start of the file. The encoder must know this
    // before it is opened.
    if (file->oformat->flags & AVFMT_GLOBALHEADER) encoder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    // The result is not checked: an encoder without this option goes on with its own settings.
    av_opt_set(encoder->priv_data, "preset", "veryfast", 0);
    Check(avcodec_open2(encoder.get(), codec, nullptr), "The video encoder does not start");

    stream = avformat_new_stream(file, nullptr);
    stream->time_base = encoder->time_base;
    Check(avcodec_parameters_from_context(stream->codecpar, encoder.get()), "No video stream");
    Check(avio_open(&file->pb, name.c_str(), AVIO_FLAG_WRITE), name.c_str());
    Check(avformat_write_header(file, nullptr), "The video file does not begin");

    frame->width = width;
    frame->height = height;
    frame->format = encoder->pix_fmt;
    // Counted in pictures, as the time base is one picture long: at 30 a second, number 90 is
    // shown after 3 seconds.
    frame->pts = 0;
    Check(av_frame_get_buffer(frame.get(), 0), "No memory for the video");
    colors = sws_getContext(width, height, AV_PIX_FMT_RGBA, width, height, encoder->pix_fmt, SWS_BILINEAR, nullptr,
                            nullptr, nullptr);
}

void VideoWriter::Inside::Encode(const AVFrame* picture)
{
    Check(avcodec_send_frame(encoder.get(), picture), "The video encoder refuses a picture");
    // A picture may bring out no packet, or several. EAGAIN asks for the next picture; EOF comes
    // once the encoder has been emptied.
    while (true) {
        const int result = avcodec_receive_packet(encoder.get(), packet.get());
        if (result == AVERROR(EAGAIN) || result == AVERROR_EOF) return;
        Check(result, "The video encoder failed");
        packet->duration = 1; // else players may leave out the last picture
        // Writing the header may have changed the stream's time base. If it counts in 1/15360 of a
        // second, one picture of 1/30 lasts 512.
        av_packet_rescale_ts(packet.get(), encoder->time_base, stream->time_base);
        packet->stream_index = stream->index;
        Check(av_interleaved_write_frame(file, packet.get()), "The video cannot be written");
    }
}

VideoWriter::VideoWriter(const std::string& file, int width, int height, int framesPerSecond)
    : inside(std::make_unique<Inside>())
{
    inside->Open(file, width, height, framesPerSecond);
}

VideoWriter::~VideoWriter() = default;

void VideoWriter::AddFrame(std::span<const Color32> pixels)
{
    AVFrame& frame = *inside->frame;
    if (pixels.size() != size_t(frame.width) * size_t(frame.height))
        throw std::runtime_error("The picture has not the film's size");
    // The encoder may still hold the buffer of an earlier picture; then the frame gets another
    // one, and that picture stays as it was.
    Check(av_frame_make_writable(&frame), "No memory for the video");
    // A film's first row is the upper one: the rows are read backwards.
    const auto* last = reinterpret_cast<const uint8_t*>(&pixels[pixels.size() - size_t(frame.width)]);
    // Negative, so that each next row lies lower in memory: -2560 bytes for 640 pixels of four
    // bytes.
    const int stride = -frame.width * int(sizeof(Color32));
    sws_scale(inside->colors, &last, &stride, 0, frame.height, frame.data, frame.linesize);
    inside->Encode(&frame);
    ++frame.pts;
}

void VideoWriter::Finish()
{
    // The encoder holds pictures back; their packets must be in the file before the trailer is.
    inside->Encode(nullptr);
    Check(av_write_trailer(inside->file), "The video file does not end");
    Check(avio_closep(&inside->file->pb), "The video cannot be written");
}

} // namespace engine::platform
