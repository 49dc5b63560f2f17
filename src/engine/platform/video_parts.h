#pragma once

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/display.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

#include <memory>
#include <stdexcept>
#include <string>

// What reading and writing films share.
namespace engine::platform {

template <auto Free>
struct Freed {
    template <class T>
    void operator()(T* thing) const
    {
        Free(&thing);
    }
};
using VideoCoder = std::unique_ptr<AVCodecContext, Freed<avcodec_free_context>>;
using VideoFrame = std::unique_ptr<AVFrame, Freed<av_frame_free>>;
using VideoPacket = std::unique_ptr<AVPacket, Freed<av_packet_free>>;

inline int Check(int result, const char* what)
{
    if (result >= 0) return result;
    char reason[AV_ERROR_MAX_STRING_SIZE] = {};
    av_strerror(result, reason, sizeof reason);
    throw std::runtime_error(std::string(what) + ": " + reason);
}

} // namespace engine::platform
