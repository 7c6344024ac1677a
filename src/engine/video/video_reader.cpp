/*
 * Unpacks a film held in memory with the FFmpeg libraries. Source hands them the bytes like a
 * file, and Parts owns the container and a decoder for each of the two streams. ReadFrame and
 * ReadSound draw on the same container through Parts::Read, which drops the other stream's
 * packets, so they can't take turns without a rewind.
 */
#include "engine/video/video_reader.h"

#include "engine/video/av.h"

#include <algorithm>
#include <cstring>

namespace engine {

namespace {

constexpr int BUFFER = 1 << 16;

// The bytes as the library reads a file.
struct Source {
    std::string_view bytes;
    int64_t position = 0;

    // Gives what is left if that is less than asked: with 100 bytes left, 100, and then the end
    // code, since the library expects no 0 here.
    static int Read(void* opaque, uint8_t* target, int size)
    {
        Source& source = *static_cast<Source*>(opaque);
        const auto left = int64_t(source.bytes.size()) - source.position;
        // Compared in 64 bits, so a film of more than 2 GB doesn't overflow the int.
        const int count = int(std::min<int64_t>(size, left));
        if (count <= 0)
            return AVERROR_EOF;
        std::memcpy(target, source.bytes.data() + source.position, size_t(count));
        source.position += count;
        return count;
    }
    static int64_t Seek(void* opaque, int64_t offset, int whence)
    {
        Source& source = *static_cast<Source*>(opaque);
        const auto size = int64_t(source.bytes.size());
        // This asks for the length and must not move the position.
        if (whence == AVSEEK_SIZE)
            return size;
        const int64_t from = whence == SEEK_CUR ? source.position : whence == SEEK_END ? size : 0;
        // Standing exactly at the end is allowed; the next Read then reports it.
        if (from + offset < 0 || from + offset > size)
            return -1;
        return source.position = from + offset;
    }
};

} // namespace

struct VideoReader::Parts {
    // One kind of what the film holds, on its way out.
    struct Stream {
        int index = -1;
        av::Held<AVCodecContext> codec;
    };

    ~Parts()
    {
        // The container reads through io, so it is closed first. It doesn't free an io that was
        // given to it, so the buffer and the io are freed here. The buffer is taken from io
        // because the library may have swapped it. After a failed Open, format is null, which the
        // call accepts.
        avformat_close_input(&format);
        if (io)
            av_freep(&io->buffer);
        avio_context_free(&io);
    }

    bool Open()
    {
        // The library keeps the address of source, so Parts has to stay where it is; the reader
        // holds it by pointer.
        io = avio_alloc_context(static_cast<uint8_t*>(av_malloc(BUFFER)), BUFFER, 0, &source, &Source::Read, nullptr,
                                &Source::Seek);
        format = avformat_alloc_context();
        // Set before opening, so that the library reads through Source and opens no file itself.
        format->pb = io;
        if (avformat_open_input(&format, "", nullptr, nullptr) < 0 || avformat_find_stream_info(format, nullptr) < 0)
            return false;
        picture = OpenStream(AVMEDIA_TYPE_VIDEO);
        sound = OpenStream(AVMEDIA_TYPE_AUDIO);
        // Sound may be missing, a picture stream may not.
        return picture.codec && picture.codec->width > 0 && picture.codec->height > 0;
    }

    Stream OpenStream(AVMediaType type)
    {
        const AVCodec* decoder = nullptr;
        const int index = av_find_best_stream(format, type, -1, -1, &decoder, 0);
        if (index < 0 || !decoder)
            return {};
        Stream stream{index, av::Held<AVCodecContext>(avcodec_alloc_context3(decoder))};
        // The decoder needs the stream's size, format and extra data before it is opened.
        avcodec_parameters_to_context(stream.codec.get(), format->streams[index]->codecpar);
        if (avcodec_open2(stream.codec.get(), decoder, nullptr) < 0)
            return {};
        return stream;
    }

    // The next frame of a stream; what belongs to the others is passed over.
    bool Read(Stream& stream)
    {
        while (true) {
            // One packet may give no frame or several, so the decoder is asked first and fed only
            // when it wants more. At the end an empty packet makes it hand out its remaining
            // frames; then it reports the end, which is not EAGAIN, and the loop stops.
            const int received = avcodec_receive_frame(stream.codec.get(), frame.get());
            if (received != AVERROR(EAGAIN))
                return received == 0;
            const int read = av_read_frame(format, packet.get());
            if (read < 0)
                avcodec_send_packet(stream.codec.get(), nullptr); // it gives what it still has
            else if (packet->stream_index == stream.index)
                avcodec_send_packet(stream.codec.get(), packet.get());
            // Each read fills the packet with a new reference, so the old one is let go, whether
            // it was used or not.
            av_packet_unref(packet.get());
        }
    }

    void Rewind(Stream& stream)
    {
        // Stream -1 means the time is in the library's own units; backward takes a key frame at or
        // before 0.
        av_seek_frame(format, -1, 0, AVSEEK_FLAG_BACKWARD);
        // Drops frames from the old place and lets a decoder that has reached its end take packets
        // again.
        avcodec_flush_buffers(stream.codec.get());
    }

    Source source;
    AVIOContext* io = nullptr;
    AVFormatContext* format = nullptr;
    Stream picture;
    Stream sound;
    // Shared by both streams and overwritten by each Read, so its contents must be used before the
    // next one.
    av::Held<AVFrame> frame = av::NewFrame();
    av::Held<AVPacket> packet = av::NewPacket();
    av::Held<SwsContext> scaler;
};

VideoReader::VideoReader(std::unique_ptr<Parts> parts) : m_parts(std::move(parts)) {}
VideoReader::~VideoReader() = default;

std::unique_ptr<VideoReader> VideoReader::Open(std::string_view bytes)
{
    av_log_set_level(AV_LOG_QUIET);
    auto parts = std::make_unique<Parts>();
    parts->source.bytes = bytes;
    if (!parts->Open())
        return nullptr;
    return std::unique_ptr<VideoReader>(new VideoReader(std::move(parts)));
}

glm::ivec2 VideoReader::Size() const
{
    return {m_parts->picture.codec->width, m_parts->picture.codec->height};
}

float VideoReader::Seconds() const
{
    // Microseconds: 12500000 gives 12.5. An unknown length is a large negative number and becomes
    // 0.
    return std::max<float>(0, float(m_parts->format->duration) / AV_TIME_BASE);
}

float VideoReader::FrameSeconds() const
{
    const AVRational rate = m_parts->format->streams[m_parts->picture.index]->avg_frame_rate;
    // The rate is turned over: 30000/1001 pictures a second give about 0.0334 seconds each.
    return rate.num > 0 ? float(rate.den) / float(rate.num) : 1 / 25.0f;
}

bool VideoReader::ReadFrame(std::vector<uint8_t>& pixels)
{
    if (!m_parts->Read(m_parts->picture))
        return false;
    const AVFrame& frame = *m_parts->frame;
    const glm::ivec2 size = Size();
    // The call reuses the old scaler or frees it and makes another, so ownership is released
    // first; otherwise it could be freed twice.
    m_parts->scaler.reset(sws_getCachedContext(m_parts->scaler.release(), frame.width, frame.height,
                                               AVPixelFormat(frame.format), size.x, size.y, AV_PIX_FMT_RGBA,
                                               SWS_BILINEAR, nullptr, nullptr, nullptr));
    if (!m_parts->scaler)
        return false;
    const int row = size.x * 4;
    pixels.resize(size_t(row) * size_t(size.y));
    // The library writes the top row first, and a negative step puts it last. For 4 by 3 pixels a
    // row is 16 bytes: writing starts at byte 32, then 16, then 0.
    uint8_t* const target[] = {pixels.data() + size_t(row) * size_t(size.y - 1)}; // from the top row down
    const int step[] = {-row};
    sws_scale(m_parts->scaler.get(), frame.data, frame.linesize, 0, frame.height, target, step);
    return true;
}

void VideoReader::Rewind()
{
    m_parts->Rewind(m_parts->picture);
}

VideoReader::Samples VideoReader::ReadSound()
{
    // Reads from where the container stands, so the film has to be at its start for the whole
    // sound.
    Parts::Stream& sound = m_parts->sound;
    if (!sound.codec)
        return {};
    Samples samples{{}, sound.codec->sample_rate};
    AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
    SwrContext* converter = nullptr;
    swr_alloc_set_opts2(&converter, &stereo, AV_SAMPLE_FMT_S16, samples.rate, &sound.codec->ch_layout,
                        sound.codec->sample_fmt, samples.rate, 0, nullptr);
    const av::Held<SwrContext> held(converter);
    if (!converter || swr_init(converter) < 0)
        return {};
    while (m_parts->Read(sound)) {
        const AVFrame& frame = *m_parts->frame;
        const size_t begin = samples.values.size();
        // The rate stays the same, so each frame gives as many samples as it has, times two
        // channels: 1024 become 2048 values. The target is taken after growing, which may move the
        // storage.
        samples.values.resize(begin + size_t(frame.nb_samples) * 2);
        auto* target = reinterpret_cast<uint8_t*>(samples.values.data() + begin);
        swr_convert(converter, &target, frame.nb_samples, const_cast<const uint8_t**>(frame.extended_data),
                    frame.nb_samples);
    }
    // Each call also clears its own decoder, so pictures and sound both begin anew.
    m_parts->Rewind(sound);
    Rewind();
    return samples;
}

} // namespace engine
