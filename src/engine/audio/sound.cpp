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

struct File {
    explicit File(std::string_view all)
        : bytes{all}, handle(sf_open_virtual(&access, SFM_READ, &info, &bytes), sf_close)
    {}

    SF_VIRTUAL_IO access{Bytes::Length, Bytes::Seek, Bytes::Read, Bytes::Write, Bytes::Tell};
    SF_INFO info{};
    Bytes bytes;
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> handle;
};

std::unique_ptr<const SpeakerBuffer> Unpack(const std::string& bytes)
{
    const File file(bytes);
    const int channels = file.info.channels;
    constexpr size_t STEP = 1 << 16; // samples; the length that a file claims is not to be trusted
    std::vector<int16_t> samples;
    for (sf_count_t count = 1; count > 0;) {
        const size_t begin = samples.size();
        samples.resize(begin + STEP);
        count = sf_readf_short(file.handle.get(), samples.data() + begin, sf_count_t(STEP) / channels);
        samples.resize(begin + size_t(std::max<sf_count_t>(count, 0) * channels));
    }
    return std::make_unique<SpeakerBuffer>(samples, channels, file.info.samplerate);
}

} // namespace

std::unique_ptr<Sound> Sound::Load(std::string_view name, std::string bytes)
{
    constexpr float LONG = 3; // seconds; what is shorter is unpacked in no time, when it is first played
    auto sound = std::make_unique<Sound>();
    {
        const File file(bytes);
        if (!file.handle || file.info.channels > 2) {
            log::Warning("{} is no sound: {}", name, file.handle ? "too many channels" : sf_strerror(nullptr));
            return nullptr;
        }
        sound->m_seconds = float(file.info.frames) / float(file.info.samplerate);
    }
    sound->m_name = name;
    sound->m_buffer =
        std::async(sound->m_seconds > LONG ? std::launch::async : std::launch::deferred, Unpack, std::move(bytes));
    return sound;
}

} // namespace engine
