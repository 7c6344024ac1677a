/*
 * Packs pictures and sound into a Matroska film in memory, with VP8 for the pictures and plain
 * samples for the sound. The constructor sets up the streams and writes the head, AddFrame encodes
 * one picture and the sound that belongs to it, and Finish empties the encoders and hands over the
 * bytes. Failures reported through Check are thrown as exceptions.
 */
#include "engine/video/video_writer.h"

#include "engine/video/av.h"

#include <stdexcept>

namespace engine {

namespace {

constexpr int64_t PICTURE_BITS = 1'500'000; // a second

// The library reports errors as negative numbers; 0 and above pass.
void Check(int result, const char* what)
{
    if (result < 0)
        throw std::runtime_error(std::string("a film can't be made: ") + what);
}

} // namespace

struct VideoWriter::Parts {
    struct Stream {
        AVStream* stream = nullptr;
        av::Held<AVCodecContext> codec;
    };

    ~Parts()
    {
        // The buffer is still open only if Finish didn't get to close it, for instance after an
        // exception. The container doesn't free it, so it is closed and freed here. The streams
        // belong to the container and go with it.
        if (format && format->pb) {
            uint8_t* bytes = nullptr;
            avio_close_dyn_buf(format->pb, &bytes);
            av_free(bytes);
        }
        avformat_free_context(format);
    }

    // `setUp` fills in what this codec must know.
    template <class SetUp>
    Stream Add(AVCodecID id, SetUp setUp)
    {
        const AVCodec* encoder = avcodec_find_encoder(id);
        Check(encoder ? 0 : -1, "there is no encoder");
        Stream added{avformat_new_stream(format, nullptr), av::Held<AVCodecContext>(avcodec_alloc_context3(encoder))};
        // Size, format and time base have to be known before the encoder is opened.
        setUp(*added.codec);
        // Some containers keep the codec's header in the file's head instead of in the packets,
        // and the encoder must know this before it opens.
        if (format->oformat->flags & AVFMT_GLOBALHEADER)
            added.codec->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
        Check(avcodec_open2(added.codec.get(), encoder, nullptr), "the encoder refuses");
        // Copied after opening, since the encoder may only then have made its extra data.
        avcodec_parameters_from_context(added.stream->codecpar, added.codec.get());
        // Only a wish: writing the head may change it, which is why Encode converts the times.
        added.stream->time_base = added.codec->time_base;
        return added;
    }

    // Without a frame it gives what it still has.
    void Encode(Stream& stream, const AVFrame* frame)
    {
        Check(avcodec_send_frame(stream.codec.get(), frame), "a frame is refused");
        // A frame may give no packet or several. The loop ends when the encoder wants more input
        // or is empty.
        while (avcodec_receive_packet(stream.codec.get(), packet.get()) == 0) {
            // With a file that counts in milliseconds, picture 50 at 25 a second goes from 50 to
            // 2000.
            av_packet_rescale_ts(packet.get(), stream.codec->time_base, stream.stream->time_base);
            packet->stream_index = stream.stream->index;
            // The call takes over the packet's contents and leaves it blank for the next round.
            Check(av_interleaved_write_frame(format, packet.get()), "a frame can't be written");
        }
    }

    // All samples up to this second, so that pictures and sound stand side by side in the file.
    void WriteSoundUntil(double seconds)
    {
        const auto count = int64_t(samples.values.size() / 2);
        // Counted from the film's start, so rounding never adds up. At 48000 samples and 25
        // pictures a second, the first picture ends at 1920 and the second at 3840, and each call
        // writes 1920.
        const int64_t end = std::min(count, int64_t(seconds * samples.rate));
        // Also leaves here when there is no sound, before the missing encoder would be used.
        if (end <= samplesWritten)
            return;
        const auto frame = av::NewFrame();
        frame->format = AV_SAMPLE_FMT_S16;
        frame->ch_layout = AV_CHANNEL_LAYOUT_STEREO;
        frame->sample_rate = samples.rate;
        frame->nb_samples = int(end - samplesWritten);
        // In samples, as the sound's time base is one over its rate.
        frame->pts = samplesWritten;
        Check(av_frame_get_buffer(frame.get(), 0), "no memory");
        // Both channels lie side by side in the first plane, two values for each sample.
        std::copy_n(samples.values.begin() + samplesWritten * 2, size_t(frame->nb_samples) * 2,
                    reinterpret_cast<int16_t*>(frame->data[0]));
        Encode(sound, frame.get());
        samplesWritten = end;
    }

    AVFormatContext* format = nullptr;
    Stream picture;
    Stream sound;
    av::Held<AVPacket> packet = av::NewPacket();
    av::Held<SwsContext> converter;
    VideoReader::Samples samples;
    int64_t samplesWritten = 0;
    int64_t framesWritten = 0;
};

VideoWriter::VideoWriter(glm::ivec2 size, int framesPerSecond, const VideoReader::Samples& sound)
    : m_parts(std::make_unique<Parts>())
{
    av_log_set_level(AV_LOG_QUIET);
    // A copy, so the caller's samples needn't outlive the constructor.
    m_parts->samples = sound;
    Check(avformat_alloc_output_context2(&m_parts->format, nullptr, "matroska", nullptr), "there is no such form");
    m_parts->format->flags |= AVFMT_FLAG_BITEXACT; // the same film is the same file
    m_parts->picture = m_parts->Add(AV_CODEC_ID_VP8, [&](AVCodecContext& codec) {
        codec.width = size.x;
        codec.height = size.y;
        codec.pix_fmt = AV_PIX_FMT_YUV420P;
        codec.time_base = {1, framesPerSecond};
        codec.framerate = {framesPerSecond, 1};
        codec.bit_rate = PICTURE_BITS;
    });
    // Set before the head is written, so that the file can state its picture rate.
    m_parts->picture.stream->avg_frame_rate = {framesPerSecond, 1};
    if (!sound.values.empty()) {
        m_parts->sound = m_parts->Add(AV_CODEC_ID_PCM_S16LE, [&](AVCodecContext& codec) {
            codec.sample_fmt = AV_SAMPLE_FMT_S16;
            codec.sample_rate = sound.rate;
            codec.time_base = {1, sound.rate};
            codec.ch_layout = AV_CHANNEL_LAYOUT_STEREO;
        });
    }
    // The head needs all streams in place and somewhere to go, so this comes after the one and
    // before the other.
    Check(avio_open_dyn_buf(&m_parts->format->pb), "no memory");
    Check(avformat_write_header(m_parts->format, nullptr), "the head can't be written");
}

VideoWriter::~VideoWriter() = default;

// Expects width × height × 4 bytes with the bottom row first, the order in which
// VideoReader::ReadFrame gives them.
void VideoWriter::AddFrame(const std::vector<uint8_t>& pixels)
{
    const AVCodecContext& codec = *m_parts->picture.codec;
    const auto frame = av::NewFrame();
    frame->format = codec.pix_fmt;
    frame->width = codec.width;
    frame->height = codec.height;
    // Counted in pictures: 0, 1, 2, in units of the codec's time base.
    frame->pts = m_parts->framesWritten++;
    Check(av_frame_get_buffer(frame.get(), 0), "no memory");
    m_parts->converter.reset(sws_getCachedContext(m_parts->converter.release(), codec.width, codec.height,
                                                  AV_PIX_FMT_RGBA, codec.width, codec.height, codec.pix_fmt,
                                                  SWS_BILINEAR, nullptr, nullptr, nullptr));
    const int row = codec.width * 4;
    // Starts at the last row in memory, the top of the picture, and steps back, because the
    // encoder wants the top first.
    const uint8_t* const source[] = {pixels.data() + size_t(row) * size_t(codec.height - 1)};
    const int step[] = {-row};
    sws_scale(m_parts->converter.get(), source, step, 0, codec.height, frame->data, frame->linesize);
    m_parts->Encode(m_parts->picture, frame.get());
    // The count already includes this picture, so the sound reaches to its end. Samples after the
    // last picture's end are not written.
    m_parts->WriteSoundUntil(double(m_parts->framesWritten) * av_q2d(codec.time_base));
}

std::string VideoWriter::Finish()
{
    // Encoders may hold frames back; they must be emptied before the trailer closes the file.
    // After this no picture can be added.
    m_parts->Encode(m_parts->picture, nullptr);
    if (m_parts->sound.codec)
        m_parts->Encode(m_parts->sound, nullptr);
    av_write_trailer(m_parts->format);
    uint8_t* bytes = nullptr;
    const int size = avio_close_dyn_buf(m_parts->format->pb, &bytes);
    // Closing has freed it, and null tells the destructor to leave it alone.
    m_parts->format->pb = nullptr;
    // Copied, since the library's buffer has to go back through av_free.
    const std::string film(reinterpret_cast<char*>(bytes), size_t(size));
    av_free(bytes);
    return film;
}

} // namespace engine
