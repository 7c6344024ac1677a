#pragma once

#include "engine/audio/sound_reader.h"

#include <future>
#include <vector>

namespace engine {

// The machine's sound device, which is opened when somebody first asks for it. Without one everything goes on silently.
bool HasSpeaker();

// Samples that lie ready in the device.
class SpeakerBuffer {
public:
    // The takes of a sound. They may still be being unpacked.
    using Coming = std::shared_future<std::vector<std::unique_ptr<const SpeakerBuffer>>>;

    // 16-bit samples of one or two channels, side by side.
    SpeakerBuffer(std::span<const int16_t> samples, int channels, int rate);
    ~SpeakerBuffer();
    SpeakerBuffer(const SpeakerBuffer&) = delete;
    SpeakerBuffer& operator=(const SpeakerBuffer&) = delete;

    unsigned Id() const { return m_id; }

private:
    unsigned m_id = 0;
};

// One sound that is being heard, until its destruction.
class SpeakerVoice {
public:
    struct How {
        float loudness;
        bool isLooping;
        bool isPaused;
        bool operator==(const How&) const = default;
    };

    virtual ~SpeakerVoice() = default;
    // Told once a frame. It begins with the first that isn't paused, or as soon as it can.
    virtual void Hear(const How& how) = 0;

    static std::unique_ptr<SpeakerVoice> Play(SpeakerBuffer::Coming takes, int take);
    // Unpacks while it plays, on a thread of its own, so that a long frame doesn't break it off.
    static std::unique_ptr<SpeakerVoice> Play(std::unique_ptr<SoundReader> reader);
};

} // namespace engine
