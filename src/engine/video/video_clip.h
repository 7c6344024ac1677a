#pragma once

#include "engine/audio/sound.h"

namespace engine {

// A film of a bundle.
class VideoClip : public Tracked {
public:
    // None when the bytes are no film.
    static std::unique_ptr<VideoClip> Load(std::string_view name, std::string bytes);

    const std::string& Bytes() const { return m_bytes; }
    float Seconds() const { return m_seconds; }
    int FrameCount() const { return m_frameCount; }
    Sound* GetSound() const { return m_sound.get(); } // none if it is silent

private:
    std::string m_bytes;
    float m_seconds = 0;
    int m_frameCount = 0;
    std::unique_ptr<Sound> m_sound;
};

} // namespace engine
