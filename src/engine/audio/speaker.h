#pragma once

#include <cstdint>
#include <memory>
#include <span>

namespace engine {

// What a sound is made of, as the machine's sound device takes it. The device is opened with the first one; without a
// device everything goes on silently.
class SpeakerBuffer {
public:
    // 16-bit samples of one or two channels, side by side.
    SpeakerBuffer(std::span<const int16_t> samples, int channels, int rate);
    ~SpeakerBuffer();
    SpeakerBuffer(const SpeakerBuffer&) = delete;
    SpeakerBuffer& operator=(const SpeakerBuffer&) = delete;

private:
    friend class SpeakerVoice;

    unsigned m_id = 0;
};

// One sound that is being heard, from its construction to its destruction.
class SpeakerVoice {
public:
    SpeakerVoice(std::shared_ptr<const SpeakerBuffer> buffer, float loudness);
    ~SpeakerVoice();
    SpeakerVoice(const SpeakerVoice&) = delete;
    SpeakerVoice& operator=(const SpeakerVoice&) = delete;

    void SetLoudness(float loudness);
    void SetLoop(bool loop);
    void SetPaused(bool paused);

private:
    std::shared_ptr<const SpeakerBuffer> m_buffer;
    unsigned m_id = 0; // 0: the device has no voice left for it
};

} // namespace engine
