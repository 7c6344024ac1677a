#pragma once

#include "core/audio/audio_util.h"

// Keeps the volume of its object's audio source at that of a channel of the player's settings.
class CSysAudioVolume : public engine::Component {
public:
    void SetType(eAudioType eNewType);
    engine::AudioSource* GetAudioSource();
    // What the source should have now.
    float GetVolume() const { return m_fLoudness * CAudioUtil::Instance().GetVolume(eType); }
    void SysVolume();

    // Is heard no more than its place, which a film hushes.
    void GoWithPlace();

    void OnEnabled() override;
    void OnDisabled() override;

private:
    engine::Routine FollowPlace();

    eAudioType eType = eAudioType::Music;
    float m_fLoudness = 1; // a share of the channel's volume
    bool m_bHushed = true; // by films
    engine::Ref<engine::AudioSource> m_pAudioSource;

    friend void Register(engine::ClassOf<CSysAudioVolume>& c);
};
