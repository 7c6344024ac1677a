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

SpeakerVoice::SpeakerVoice(std::shared_ptr<const SpeakerBuffer> buffer, float loudness) : m_buffer(std::move(buffer))
{
    if (!m_buffer->m_id)
        return;
    alGenSources(1, &m_id);
    if (alGetError() != AL_NO_ERROR)
        m_id = 0;
    if (!m_id)
        return;
    alSourcei(m_id, AL_BUFFER, ALint(m_buffer->m_id));
    alSourcei(m_id, AL_SOURCE_RELATIVE, AL_TRUE); // always in the middle; how far it is, is in its loudness
    SetLoudness(loudness);
    alSourcePlay(m_id);
}

SpeakerVoice::~SpeakerVoice()
{
    if (m_id)
        alDeleteSources(1, &m_id);
}

void SpeakerVoice::SetLoudness(float loudness)
{
    if (m_id)
        alSourcef(m_id, AL_GAIN, loudness);
}

void SpeakerVoice::SetLoop(bool loop)
{
    if (m_id)
        alSourcei(m_id, AL_LOOPING, loop ? AL_TRUE : AL_FALSE);
}

void SpeakerVoice::SetPaused(bool paused)
{
    if (!m_id)
        return;
    ALint state = AL_STOPPED;
    alGetSourcei(m_id, AL_SOURCE_STATE, &state);
    if (paused && state == AL_PLAYING)
        alSourcePause(m_id);
    else if (!paused && state == AL_PAUSED)
        alSourcePlay(m_id);
}

} // namespace engine
