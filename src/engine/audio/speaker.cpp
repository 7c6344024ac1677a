#include "engine/audio/speaker.h"

#include "engine/app/log.h"

#include <AL/al.h>
#include <AL/alc.h>

#include <atomic>
#include <condition_variable>
#include <thread>

namespace engine {

namespace {

class Device {
public:
    static bool IsOpen()
    {
        static const Device device;
        return device.m_context != nullptr;
    }

private:
    Device() : m_device(alcOpenDevice(nullptr), alcCloseDevice)
    {
        m_context = {m_device ? alcCreateContext(m_device.get(), nullptr) : nullptr, alcDestroyContext};
        if (!m_context || !alcMakeContextCurrent(m_context.get())) {
            m_context = nullptr;
            log::Warning("there is no sound device; the game plays silently");
        }
    }
    ~Device() { alcMakeContextCurrent(nullptr); }

    std::unique_ptr<ALCdevice, ALCboolean (*)(ALCdevice*)> m_device;
    std::unique_ptr<ALCcontext, void (*)(ALCcontext*)> m_context{nullptr, alcDestroyContext};
};

ALint Get(ALuint source, ALenum what)
{
    ALint value = 0;
    alGetSourcei(source, what, &value);
    return value;
}

// What the device plays a sound with.
class Source {
public:
    Source()
    {
        if (!Device::IsOpen())
            return;
        alGenSources(1, &m_id);
        if (alGetError() != AL_NO_ERROR)
            m_id = 0; // it has none left
        if (m_id)
            alSourcei(m_id, AL_SOURCE_RELATIVE, AL_TRUE); // always in the middle; how far it is, is in its loudness
    }
    ~Source()
    {
        if (m_id)
            alDeleteSources(1, &m_id);
    }
    Source(const Source&) = delete;
    Source& operator=(const Source&) = delete;

    ALuint Id() const { return m_id; }

    void Hear(const SpeakerVoice::How& how) const
    {
        alSourcef(m_id, AL_GAIN, how.loudness);
        const ALint state = Get(m_id, AL_SOURCE_STATE);
        if (how.isPaused && state == AL_PLAYING)
            alSourcePause(m_id);
        else if (!how.isPaused && state == AL_PAUSED)
            alSourcePlay(m_id);
    }

private:
    ALuint m_id = 0;
};

class BufferVoice : public SpeakerVoice {
public:
    BufferVoice(SpeakerBuffer::Coming takes, int take) : m_takes(std::move(takes)), m_take(size_t(take)) {}

    void Hear(const How& how) override
    {
        const bool isNew = !m_source;
        if (isNew && (how.isPaused || m_takes.wait_for(std::chrono::seconds(0)) == std::future_status::timeout))
            return;
        if (isNew)
            m_source.emplace();
        if (!m_source->Id() || (!isNew && how == m_heard)) // the speaker is slow to answer
            return;
        m_heard = how;
        alSourcei(m_source->Id(), AL_LOOPING, how.isLooping ? AL_TRUE : AL_FALSE);
        m_source->Hear(how);
        if (isNew && m_take < m_takes.get().size()) {
            alSourcei(m_source->Id(), AL_BUFFER, ALint(m_takes.get()[m_take]->Id()));
            alSourcePlay(m_source->Id());
        }
    }

private:
    SpeakerBuffer::Coming m_takes; // outlives the source that plays from it
    size_t m_take;
    std::optional<Source> m_source;
    How m_heard{};
};

class StreamVoice : public SpeakerVoice {
public:
    explicit StreamVoice(std::unique_ptr<SoundReader> reader) : m_reader(std::move(reader)) {}

    void Hear(const How& how) override
    {
        m_isLooping = how.isLooping;
        m_loudness = how.loudness;
        if (!m_thread.joinable() && !how.isPaused)
            m_thread = std::jthread([this](std::stop_token stop) { Run(std::move(stop)); });
        if (const Source* source = m_source)
            source->Hear(how);
    }

private:
    static constexpr int PARTS = 4;
    static constexpr float PART = 0.5f; // seconds

    void Run(std::stop_token stop)
    {
        const Source source;
        if (!source.Id())
            return;
        std::array<ALuint, PARTS> buffers{};
        alGenBuffers(PARTS, buffers.data());
        alSourcef(source.Id(), AL_GAIN, m_loudness);
        bool isPlaying = false;
        for (ALuint buffer : buffers)
            isPlaying |= Add(source, buffer);
        if (isPlaying)
            alSourcePlay(source.Id());
        m_source = &source;
        std::mutex mutex;
        std::condition_variable_any pause;
        std::unique_lock lock(mutex);
        while (
            !pause.wait_for(lock, stop, std::chrono::duration<float>(PART / 4), [&] { return stop.stop_requested(); }))
            Refill(source);
        alSourceStop(source.Id());
        alSourcei(source.Id(), AL_BUFFER, 0);
        alDeleteBuffers(PARTS, buffers.data());
    }

    void Refill(const Source& source)
    {
        bool isMore = false;
        for (ALint played = Get(source.Id(), AL_BUFFERS_PROCESSED); played > 0; --played) {
            ALuint buffer = 0;
            alSourceUnqueueBuffers(source.Id(), 1, &buffer);
            isMore |= Add(source, buffer);
        }
        if (isMore && Get(source.Id(), AL_SOURCE_STATE) == AL_STOPPED) // it ran dry
            alSourcePlay(source.Id());
    }

    // False when there is nothing left to play.
    bool Add(const Source& source, ALuint buffer)
    {
        std::vector<int16_t> samples(size_t(PART * float(m_reader->Rate())) * size_t(m_reader->Channels()));
        size_t count = m_reader->Read(samples);
        while (count < samples.size() && m_isLooping) {
            m_reader->GoToTake(0);
            const size_t more = m_reader->Read(std::span(samples).subspan(count));
            if (more == 0)
                break;
            count += more;
        }
        if (count == 0)
            return false;
        alBufferData(buffer, m_reader->Channels() == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                     ALsizei(count * sizeof(int16_t)), m_reader->Rate());
        alSourceQueueBuffers(source.Id(), 1, &buffer);
        return true;
    }

    std::unique_ptr<SoundReader> m_reader; // the thread's
    std::atomic<bool> m_isLooping = false;
    std::atomic<float> m_loudness = 0;
    std::atomic<const Source*> m_source = nullptr; // the thread's, too; it is there until the thread ends
    std::jthread m_thread;
};

} // namespace

bool HasSpeaker()
{
    return Device::IsOpen();
}

SpeakerBuffer::SpeakerBuffer(std::span<const int16_t> samples, int channels, int rate)
{
    if (!Device::IsOpen())
        return;
    alGenBuffers(1, &m_id);
    alBufferData(m_id, channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                 ALsizei(samples.size_bytes()), rate);
}

SpeakerBuffer::~SpeakerBuffer()
{
    if (m_id)
        alDeleteBuffers(1, &m_id);
}

std::unique_ptr<SpeakerVoice> SpeakerVoice::Play(SpeakerBuffer::Coming takes, int take)
{
    return std::make_unique<BufferVoice>(std::move(takes), take);
}

std::unique_ptr<SpeakerVoice> SpeakerVoice::Play(std::unique_ptr<SoundReader> reader)
{
    return std::make_unique<StreamVoice>(std::move(reader));
}

} // namespace engine
