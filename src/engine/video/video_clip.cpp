/*
 * Opens a film once to learn its length, its number of pictures and its sound, and keeps the
 * packed bytes for later readers. The sound is unpacked as a whole and wrapped as a wave file in
 * memory for Sound::Load.
 */
#include "engine/video/video_clip.h"

#include "engine/video/video_reader.h"

#include <cmath>

namespace engine {

namespace {

// Lowest byte first. The type sets the width, so 16 as uint32_t becomes 16, 0, 0, 0.
template <class Number>
void Put(std::string& bytes, Number value)
{
    for (size_t i = 0; i < sizeof(value); ++i)
        bytes += char(value >> (8 * i));
}

// As a file of plain samples, which every sound can be made from.
std::string ToWave(const VideoReader::Samples& samples)
{
    constexpr uint16_t CHANNELS = 2;
    constexpr uint16_t SAMPLE = sizeof(int16_t);
    const auto length = uint32_t(samples.values.size() * SAMPLE);
    const auto rate = uint32_t(samples.rate);
    std::string bytes = "RIFF";
    // Counts what follows this field: 4 for WAVE, 24 for the format part, 8 for the data head,
    // then the samples.
    Put(bytes, 36 + length);
    bytes += "WAVEfmt ";
    Put<uint32_t>(bytes, 16);
    Put<uint16_t>(bytes, 1); // plain
    Put(bytes, CHANNELS);
    Put(bytes, rate);
    // Bytes a second: 48000 × 2 × 2 = 192000.
    Put(bytes, rate * CHANNELS * SAMPLE);
    Put<uint16_t>(bytes, CHANNELS * SAMPLE);
    Put<uint16_t>(bytes, SAMPLE * 8);
    bytes += "data";
    Put(bytes, length);
    bytes.append(reinterpret_cast<const char*>(samples.values.data()), length); // little-endian, as all machines are
    return bytes;
}

} // namespace

std::unique_ptr<VideoClip> VideoClip::Load(std::string_view name, std::string bytes)
{
    auto clip = std::make_unique<VideoClip>();
    clip->m_bytes = std::move(bytes);
    // The reader looks into m_bytes, so the bytes are moved there first.
    const auto reader = VideoReader::Open(clip->m_bytes);
    if (!reader || reader->Seconds() <= 0)
        return nullptr;
    clip->m_seconds = reader->Seconds();
    // 2 seconds at 0.04 give 50; a film too short for one still counts one.
    clip->m_frameCount = std::max(1, int(std::lround(clip->m_seconds / reader->FrameSeconds())));
    if (const VideoReader::Samples samples = reader->ReadSound(); !samples.values.empty())
        clip->m_sound = Sound::Load(name, ToWave(samples));
    return clip;
}

} // namespace engine
