#include "engine/audio/sound_reader.h"

#include "engine/app/log.h"

#include <sndfile.h>

#include <charconv>
#include <cstring>

namespace engine {

// A file in memory, as libsndfile reads one.
struct SoundReader::File {
    explicit File(Bytes all) : bytes(std::move(all)), handle(sf_open_virtual(&access, SFM_READ, &info, this), sf_close)
    {}

    static sf_count_t Length(void* file) { return sf_count_t(static_cast<File*>(file)->bytes->size()); }
    static sf_count_t Tell(void* file) { return static_cast<File*>(file)->at; }
    static sf_count_t Seek(sf_count_t offset, int from, void* file)
    {
        sf_count_t& at = static_cast<File*>(file)->at;
        const sf_count_t origin = from == SEEK_SET ? 0 : from == SEEK_CUR ? at : Length(file);
        return at = std::clamp<sf_count_t>(origin + offset, 0, Length(file));
    }
    static sf_count_t Read(void* to, sf_count_t count, void* file)
    {
        File& self = *static_cast<File*>(file);
        const std::string_view part = std::string_view(*self.bytes).substr(size_t(self.at), size_t(count));
        std::memcpy(to, part.data(), part.size());
        self.at += sf_count_t(part.size());
        return sf_count_t(part.size());
    }
    static sf_count_t Write(const void*, sf_count_t, void*) { return 0; }

    Bytes bytes;
    sf_count_t at = 0;
    SF_VIRTUAL_IO access{Length, Seek, Read, Write, Tell};
    SF_INFO info{};
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> handle;
};

std::unique_ptr<SoundReader> SoundReader::Open(std::string_view name, Bytes bytes)
{
    auto file = std::make_unique<File>(std::move(bytes));
    if (file->handle && file->info.channels <= 2)
        return std::unique_ptr<SoundReader>(new SoundReader(std::move(file)));
    log::Warning("{} is no sound: {}", name, file->handle ? "too many channels" : sf_strerror(nullptr));
    return nullptr;
}

SoundReader::SoundReader(std::unique_ptr<File> file)
    : m_file(std::move(file)),
      m_channels(m_file->info.channels),
      m_rate(m_file->info.samplerate),
      m_length(m_file->info.frames)
{
    const char* comment = sf_get_string(m_file->handle.get(), SF_STR_COMMENT);
    const std::string_view said = comment ? comment : "";
    if (said.ends_with(" takes"))
        std::from_chars(said.data(), said.data() + said.size(), m_takes);
    const auto gap = int64_t(TAKE_GAP * float(m_rate));
    if (m_takes > 1 && m_length / m_takes > gap)
        m_length = m_length / m_takes - gap;
    else
        m_takes = 1;
    m_left = m_length;
}

SoundReader::~SoundReader() = default;

void SoundReader::GoToTake(int take)
{
    sf_seek(m_file->handle.get(), m_file->info.frames / m_takes * take, SEEK_SET);
    m_left = m_length;
}

// What was packed small may be a little louder than full, which a whole number can't hold.
size_t SoundReader::Read(std::span<int16_t> samples)
{
    std::array<float, 4096> part;
    size_t count = 0;
    while (count < samples.size()) {
        const auto room = std::min(samples.size() - count, part.size()) / size_t(m_channels);
        const sf_count_t read =
            sf_readf_float(m_file->handle.get(), part.data(), std::min(sf_count_t(room), sf_count_t(m_left)));
        if (read <= 0)
            break;
        m_left -= read;
        for (float value : std::span(part).first(size_t(read * m_channels)))
            samples[count++] = int16_t(std::lround(std::clamp(value * 32768, -32768.0f, 32767.0f)));
    }
    return count;
}

} // namespace engine
