#pragma once

#include "engine/audio/audio_source.h"
#include "engine/object/callback.h"

#include <glm/vec2.hpp>

#include <deque>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// A sound that began, for tests and scripts to read.
struct PlayedSound {
    std::string sound;
    std::string object;
    glm::vec2 position;
    float loudness; // as the listener heard it begin
    int frame;
};

// All sounds under way. They keep time by the frames, so that tests needn't wait for them.
class Mixer {
public:
    static Mixer& Get();

    // The last 200, oldest first.
    const std::deque<PlayedSound>& Played() const { return m_played; }
    void ForgetPlayed() { m_played.clear(); }

private:
    friend class AudioSource;

    struct Voice {
        Ref<AudioSource> source; // none once it was stopped
        Ref<Sound> sound;
        float volume;
        bool isOneShot;
        bool isPaused = false;
        float position = 0;                    // seconds
        std::unique_ptr<SpeakerVoice> heard{}; // none before the end of the frame in which it was started
        SpeakerVoice::How how{};               // it was heard last
    };

    Mixer();

    void Start(AudioSource& source, Ref<Sound> sound, float volume, bool isOneShot);
    // Also the paused clip of a source.
    Voice* FindClip(const AudioSource& source);
    void SetPaused(const AudioSource& source, bool paused);
    void Stop(const AudioSource& source);

    void Step();
    static void Hear(Voice& voice, SpeakerVoice::How how);
    bool IsEcho(const Voice& voice) const;
    void Begin(Voice& voice, float loudness);
    static bool IsLooping(const Voice& voice);
    static bool HasEnded(const Voice& voice, float tail = 0);

    std::vector<Voice> m_voices;
    std::deque<PlayedSound> m_played;
    Tracked m_owner;
    Token m_step;
};

} // namespace engine
