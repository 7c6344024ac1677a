#pragma once

// The film library, for the few files that use it: what it makes is freed by the pointer that holds it.

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <memory>

namespace engine::av {

struct Free {
    void operator()(AVCodecContext* context) const { avcodec_free_context(&context); }
    void operator()(AVFrame* frame) const { av_frame_free(&frame); }
    void operator()(AVPacket* packet) const { av_packet_free(&packet); }
    void operator()(SwsContext* context) const { sws_freeContext(context); }
    void operator()(SwrContext* context) const { swr_free(&context); }
};
template <class T>
using Held = std::unique_ptr<T, Free>;

inline Held<AVFrame> NewFrame()
{
    return Held<AVFrame>(av_frame_alloc());
}
inline Held<AVPacket> NewPacket()
{
    return Held<AVPacket>(av_packet_alloc());
}

} // namespace engine::av
