#pragma once

#include "engine/audio/speaker.h"
#include "engine/object/tracked.h"

#include <string>
#include <string_view>

namespace engine {

// A sound of a bundle: wav, ogg or mp3, whatever its name says. Music is unpacked in the background, so that it can begin
// in the middle of the game without holding it up.
class Sound : public Tracked {
public:
    // None when the bytes are no sound.
    static std::unique_ptr<Sound> Load(std::string_view name, std::string bytes);

    const std::string& Name() const { return m_name; }
    float Seconds() const { return m_seconds; }

private:
    friend class Mixer;

    std::string m_name;
    float m_seconds = 0;
    SpeakerBuffer::Coming m_buffer;
};

} // namespace engine
