#pragma once

#include "core/audio_util.h"

// Keeps the volume of its object's audio source at that of a channel of the player's settings.
class CSysAudioVolume : public engine::Component {
public:
    void SetType(eAudioType eNewType);
    eAudioType GetType() const { return eType; }
    engine::AudioSource* GetAudioSource();
    void SysVolume();

    void OnEnabled() override;
    void OnDisabled() override;

private:
    eAudioType eType = eAudioType::Music;
    engine::Ref<engine::AudioSource> m_pAudioSource;

    friend void Register(engine::ClassOf<CSysAudioVolume>& c);
};
