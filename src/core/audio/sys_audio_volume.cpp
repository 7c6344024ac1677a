#include "core/audio/sys_audio_volume.h"

#include "engine/object/register.h"

static engine::WordList<eAudioType> Words(eAudioType)
{
    return {{"music", eAudioType::Music}, {"effect", eAudioType::Effect}, {"plot", eAudioType::Plot}};
}

void CSysAudioVolume::SetType(eAudioType eNewType)
{
    const bool bRunning = IsRunning();
    if (bRunning)
        OnDisabled();
    eType = eNewType;
    if (bRunning)
        OnEnabled();
}

engine::AudioSource* CSysAudioVolume::GetAudioSource()
{
    if (!m_pAudioSource)
        m_pAudioSource = GetObject().Get<engine::AudioSource>();
    return m_pAudioSource.Get();
}

void CSysAudioVolume::SysVolume()
{
    if (engine::AudioSource* pAudioSource = GetAudioSource())
        pAudioSource->SetVolume(GetVolume());
}

void CSysAudioVolume::OnEnabled()
{
    CAudioUtil::Instance().InsertSysAudio(eType, *this);
    SysVolume();
}

void CSysAudioVolume::OnDisabled()
{
    CAudioUtil::Instance().RemoveSysAudio(eType, *this);
}

void Register(engine::ClassOf<CSysAudioVolume>& c)
{
    c.Field("type", &CSysAudioVolume::eType);
    c.Field("loudness", &CSysAudioVolume::m_fLoudness);
}
static const engine::Registered<CSysAudioVolume> s_registered;
