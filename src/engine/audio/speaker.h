#pragma once

#include <cstdint>
#include <future>
#include <memory>
#include <span>

namespace engine {

// What a sound is made of, as the machine's sound device takes it. The device is opened with the first one; without a
// device everything goes on silently.
class SpeakerBuffer {
public:
    // One that is still being unpacked, perhaps.
    using Coming = std::shared_future<std::unique_ptr<const SpeakerBuffer>>;

    // 16-bit samples of one or two channels, side by side.
    SpeakerBuffer(std::span<const int16_t> samples, int channels, int rate);
    ~SpeakerBuffer();
    SpeakerBuffer(const SpeakerBuffer&) = delete;
    SpeakerBuffer& operator=(const SpeakerBuffer&) = delete;

private:
    friend class SpeakerVoice;

    unsigned m_id = 0;
};

// One sound that is being heard, until its destruction.
class SpeakerVoice {
public:
    struct How {
        float loudness;
        bool isLooping;
        bool isPaused;
    };

    explicit SpeakerVoice(SpeakerBuffer::Coming buffer) : m_buffer(std::move(buffer)) {}
    ~SpeakerVoice();
    SpeakerVoice(const SpeakerVoice&) = delete;
    SpeakerVoice& operator=(const SpeakerVoice&) = delete;

    // Told once a frame. It begins as soon as the buffer is there.
    void Hear(const How& how);

private:
    void Begin();

    SpeakerBuffer::Coming m_buffer;
    bool m_hasBegun = false;
    unsigned m_id = 0; // 0: the device has no voice left for it
};

} // namespace engine
