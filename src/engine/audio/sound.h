#pragma once

#include "engine/audio/speaker.h"
#include "engine/object/tracked.h"

#include <string>
#include <string_view>

namespace engine {

// A sound of a bundle. It may have several takes, one of which is heard each time, so that no two steps are the same. What
// is long, like music, is unpacked while it plays; the rest once, and kept.
class Sound : public Tracked {
public:
    // None when the bytes are no sound.
    static std::unique_ptr<Sound> Load(std::string_view name, std::string bytes);

    const std::string& Name() const { return m_name; }
    float Seconds() const { return m_seconds; }

private:
    friend class Mixer;

    std::unique_ptr<SpeakerVoice> Play();

    std::string m_name;
    float m_seconds = 0;
    int m_takes = 1;
    int m_last = 0;                // the take that was heard last
    SoundReader::Bytes m_bytes;    // of a long one
    SpeakerBuffer::Coming m_ready; // of the others
};

} // namespace engine
