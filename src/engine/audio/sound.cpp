#include "engine/audio/sound.h"

#include "engine/app/log.h"

#include <sndfile.h>

#include <cstring>

namespace engine {

namespace {

// A file in memory, as libsndfile reads one.
struct Bytes {
    std::string_view all;
    sf_count_t at = 0;

    static sf_count_t Length(void* file) { return sf_count_t(static_cast<Bytes*>(file)->all.size()); }
    static sf_count_t Tell(void* file) { return static_cast<Bytes*>(file)->at; }
    static sf_count_t Seek(sf_count_t offset, int from, void* file)
    {
        Bytes& bytes = *static_cast<Bytes*>(file);
        const sf_count_t origin = from == SEEK_SET ? 0 : from == SEEK_CUR ? bytes.at : Length(file);
        return bytes.at = std::clamp<sf_count_t>(origin + offset, 0, Length(file));
    }
    static sf_count_t Read(void* to, sf_count_t count, void* file)
    {
        Bytes& bytes = *static_cast<Bytes*>(file);
        const std::string_view part = bytes.all.substr(size_t(bytes.at), size_t(count));
        std::memcpy(to, part.data(), part.size());
        bytes.at += sf_count_t(part.size());
        return sf_count_t(part.size());
    }
    static sf_count_t Write(const void*, sf_count_t, void*) { return 0; }
};

std::vector<int16_t> ReadSamples(SNDFILE* file, int channels)
{
    constexpr size_t STEP = 1 << 16; // samples; the length that a file claims is not to be trusted
    std::vector<int16_t> samples;
    for (sf_count_t count = 1; count > 0;) {
        const size_t begin = samples.size();
        samples.resize(begin + STEP);
        count = sf_readf_short(file, samples.data() + begin, sf_count_t(STEP) / channels);
        samples.resize(begin + size_t(std::max<sf_count_t>(count, 0) * channels));
    }
    return samples;
}

} // namespace

std::unique_ptr<Sound> Sound::Load(std::string_view name, std::string bytes)
{
    SF_VIRTUAL_IO access{Bytes::Length, Bytes::Seek, Bytes::Read, Bytes::Write, Bytes::Tell};
    SF_INFO info{};
    Bytes memory{bytes};
    const std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file(sf_open_virtual(&access, SFM_READ, &info, &memory), sf_close);
    if (!file || info.channels > 2 || info.samplerate <= 0) {
        log::Warning("{} is no sound: {}", name, file ? "too many channels" : sf_strerror(nullptr));
        return nullptr;
    }
    const std::vector<int16_t> samples = ReadSamples(file.get(), info.channels);

    auto sound = std::make_unique<Sound>();
    sound->m_name = name;
    sound->m_seconds = float(samples.size()) / float(info.channels) / float(info.samplerate);
    sound->m_buffer = std::make_shared<SpeakerBuffer>(samples, info.channels, info.samplerate);
    return sound;
}

} // namespace engine
