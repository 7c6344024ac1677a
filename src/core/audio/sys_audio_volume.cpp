#include "core/audio/sys_audio_volume.h"

#include "engine/object/register.h"
#include "engine/object/routine.h"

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

void CSysAudioVolume::GoWithPlace()
{
    StopRoutines();
    if (m_bHushed)
        StartRoutine(FollowPlace());
}

engine::Routine CSysAudioVolume::FollowPlace()
{
    const auto heard = [this] {
        const float fHeard = CAudioUtil::Instance().GetHeard();
        return fHeard > 0 && !GetAudioSource()->IsLooping() ? 1 : fHeard;
    };
    for (float fHeard = heard(); fHeard < 1; fHeard = heard()) {
        GetAudioSource()->SetShare(std::pow(fHeard, 4.0f)); // the ear hears next to nothing of the first half
        co_await engine::NextFrame();
    }
    GetAudioSource()->SetShare(1);
}

void CSysAudioVolume::OnEnabled()
{
    CAudioUtil::Instance().InsertSysAudio(eType, *this);
    SysVolume();
    if (!GetAudioSource())
        return;
    GetAudioSource()->SetShare(1); // a film's own sound, say
    if (GetAudioSource()->IsLooping())
        GoWithPlace();
}

void CSysAudioVolume::OnDisabled()
{
    CAudioUtil::Instance().RemoveSysAudio(eType, *this);
}

void Register(engine::ClassOf<CSysAudioVolume>& c)
{
    c.Field("type", &CSysAudioVolume::eType);
    c.Field("loudness", &CSysAudioVolume::m_fLoudness);
    c.Field("hushed", &CSysAudioVolume::m_bHushed);
}
static const engine::Registered<CSysAudioVolume> s_registered;
