#include "engine/audio/speaker.h"

#include "engine/app/log.h"

#include <AL/al.h>
#include <AL/alc.h>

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

} // namespace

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

SpeakerVoice::~SpeakerVoice()
{
    if (m_id)
        alDeleteSources(1, &m_id);
}

void SpeakerVoice::Begin()
{
    m_hasBegun = true;
    const unsigned buffer = m_buffer.get()->m_id;
    if (!buffer)
        return;
    alGenSources(1, &m_id);
    if (alGetError() != AL_NO_ERROR)
        m_id = 0;
    if (!m_id)
        return;
    alSourcei(m_id, AL_BUFFER, ALint(buffer));
    alSourcei(m_id, AL_SOURCE_RELATIVE, AL_TRUE); // always in the middle; how far it is, is in its loudness
    alSourcePlay(m_id);
}

void SpeakerVoice::Hear(const How& how)
{
    if (!m_hasBegun && !how.isPaused && m_buffer.wait_for(std::chrono::seconds(0)) != std::future_status::timeout)
        Begin();
    if (!m_id)
        return;
    alSourcef(m_id, AL_GAIN, how.loudness);
    alSourcei(m_id, AL_LOOPING, how.isLooping ? AL_TRUE : AL_FALSE);
    ALint state = AL_STOPPED;
    alGetSourcei(m_id, AL_SOURCE_STATE, &state);
    if (how.isPaused && state == AL_PLAYING)
        alSourcePause(m_id);
    else if (!how.isPaused && state == AL_PAUSED)
        alSourcePlay(m_id);
}

} // namespace engine
