#pragma once

#include "engine/core/math.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

#include <string>
#include <vector>

// A video file as a player sees it.
struct Film {
    int width = 0, height = 0, pictures = 0;
    double seconds = 0;
    std::vector<engine::Color32> lastPicture; // from the top

    engine::Color32 At(int x, int y) const { return lastPicture[size_t(y * width + x)]; }
};

inline Film ReadFilm(const std::string& name)
{
    Film film;
    AVFormatContext* file = nullptr;
    if (avformat_open_input(&file, name.c_str(), nullptr, nullptr) < 0) return film;
    avformat_find_stream_info(file, nullptr);
    const AVStream& stream = *file->streams[0];
    AVCodecContext* decoder = avcodec_alloc_context3(avcodec_find_decoder(stream.codecpar->codec_id));
    avcodec_parameters_to_context(decoder, stream.codecpar);
    avcodec_open2(decoder, nullptr, nullptr);
    AVFrame* frame = av_frame_alloc();
    AVPacket* packet = av_packet_alloc();
    const auto takePictures = [&] {
        while (avcodec_receive_frame(decoder, frame) >= 0) {
            ++film.pictures;
            film.width = frame->width;
            film.height = frame->height;
            film.lastPicture.resize(size_t(frame->width * frame->height));
            SwsContext* colors =
                sws_getContext(frame->width, frame->height, AVPixelFormat(frame->format), frame->width, frame->height,
                               AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
            uint8_t* to = &film.lastPicture[0].r;
            const int stride = frame->width * 4;
            sws_scale(colors, frame->data, frame->linesize, 0, frame->height, &to, &stride);
            sws_freeContext(colors);
        }
    };
    while (av_read_frame(file, packet) >= 0) {
        avcodec_send_packet(decoder, packet);
        av_packet_unref(packet);
        takePictures();
    }
    avcodec_send_packet(decoder, nullptr);
    takePictures();
    film.seconds = double(file->duration) / AV_TIME_BASE;
    av_packet_free(&packet);
    av_frame_free(&frame);
    avcodec_free_context(&decoder);
    avformat_close_input(&file);
    return film;
}
