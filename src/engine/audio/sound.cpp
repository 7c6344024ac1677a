#include "engine/audio/sound.h"

#include "engine/app/random.h"

namespace engine {

namespace {

constexpr float LONG = 10;   // seconds
constexpr float SHORT = 0.5; // what is unpacked in no time, when it is first played

std::vector<std::unique_ptr<const SpeakerBuffer>> Unpack(SoundReader& reader)
{
    constexpr size_t STEP = 1 << 15; // samples; the length that a file claims is not to be trusted
    std::vector<std::unique_ptr<const SpeakerBuffer>> takes;
    for (int take = 0; take < reader.Takes(); ++take) {
        reader.GoToTake(take);
        std::vector<int16_t> samples;
        for (size_t count = STEP; count == STEP;) {
            const size_t begin = samples.size();
            samples.resize(begin + STEP);
            count = reader.Read(std::span(samples).subspan(begin));
            samples.resize(begin + count);
        }
        takes.push_back(std::make_unique<SpeakerBuffer>(samples, reader.Channels(), reader.Rate()));
    }
    return takes;
}

} // namespace

std::unique_ptr<Sound> Sound::Load(std::string_view name, std::string bytes)
{
    auto shared = std::make_shared<const std::string>(std::move(bytes));
    std::unique_ptr<SoundReader> reader = SoundReader::Open(name, shared);
    if (!reader)
        return nullptr;
    auto sound = std::make_unique<Sound>();
    sound->m_name = name;
    sound->m_seconds = reader->Seconds();
    sound->m_takes = reader->Takes();
    if (sound->m_seconds > LONG) {
        sound->m_bytes = std::move(shared);
        return sound;
    }
    const bool isShort = sound->m_seconds * float(sound->m_takes) < SHORT;
    sound->m_ready =
        std::async(isShort ? std::launch::deferred : std::launch::async,
                   [reader = std::move(reader)]() mutable { return Unpack(*std::exchange(reader, nullptr)); });
    return sound;
}

std::unique_ptr<SpeakerVoice> Sound::Play()
{
    if (m_bytes)
        return SpeakerVoice::Play(SoundReader::Open(m_name, m_bytes));
    if (m_takes > 1)
        m_last = (m_last + RandomLook(1, m_takes)) % m_takes; // never the same twice
    return SpeakerVoice::Play(m_ready, m_last);
}

} // namespace engine
