#pragma once

#include "engine/audio/sound.h"
#include "engine/object/running.h"

namespace engine {

// Where a sound comes from. It plays its clip, and any number of one-shots mixed over it; all of them end when it is
// switched off, and what loops dies away. What is started is first heard at the end of the frame.
class AudioSource : public Component {
public:
    void SetClip(Ref<Sound> clip) { m_clip = clip; }
    Ref<Sound> Clip() const { return m_clip; }
    // 0 to 1. What loops gets there within half a second.
    void SetVolume(float volume) { m_volume = std::clamp(volume, 0.0f, 1.0f); }
    float Volume() const { return m_volume; }
    // How much of its volume is heard, from 0 to 1, whoever changes that meanwhile.
    void SetShare(float share) { m_share = share; }
    void SetLoop(bool loop) { m_loop = loop; }
    bool IsLooping() const { return m_loop; }
    // Heard fully at the listener, not at all from this distance on, and evenly less between them. 0: the same everywhere.
    void SetHearingDistance(float distance) { m_distance = distance; }
    // How loud it is for the listener, from 0 to 1.
    float Loudness() const;

    // Goes on after a pause; begins anew when it is playing already.
    void Play();
    void Pause();
    void Stop();
    void PlayOneShot(Ref<Sound> sound, float volume = 1);
    bool IsPlaying() const;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    Ref<Sound> m_clip;
    float m_volume = 1;
    float m_share = 1;
    float m_distance = 0;
    bool m_loop = false;
    bool m_play = false; // by itself, each time that it is switched on

    friend void Register(ClassOf<AudioSource>& c);
};

// Who hears the sounds of the world: the newest one that is switched on.
class AudioListener : public Listed<AudioListener> {
public:
    static AudioListener* Current();
};

} // namespace engine
