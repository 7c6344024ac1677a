#include "core/audio/audio_util.h"

#include "core/audio/sys_audio_volume.h"
#include "core/game_config.h"
#include "engine/app/posted.h"
#include "engine/app/preferences.h"
#include "engine/app/time.h"
#include "engine/asset/assets.h"
#include "engine/object/routine.h"

using engine::AudioSource;
using engine::Object;
using engine::Ref;
using engine::Sound;

namespace {

// The keys under which a channel's settings are stored. Without a switch a channel is always on.
struct sChannel {
    std::string_view szVolume;
    std::string_view szToggle;
};
const sChannel& Channel(eAudioType eType)
{
    static constexpr sChannel CHANNELS[] = {
        {"MusicVolume", "MusicToggle"}, {"EffectVolume", "EffectToggle"}, {"PlotVolume", ""}};
    return CHANNELS[size_t(eType)];
}

AudioSource& MakeSource(std::string_view szName, Object* pParent, Ref<Sound> pClip, bool bLoops = false)
{
    Object& object = Object::Make(szName, pParent);
    AudioSource& source = object.Add<AudioSource>();
    source.SetLoop(bLoops);
    object.Add<CSysAudioVolume>().SetType(eAudioType::Effect);
    source.SetClip(pClip);
    return source;
}

float VolumeFor(const AudioSource& source)
{
    const CSysAudioVolume* pFollower = source.GetObject().Get<CSysAudioVolume>();
    return pFollower ? pFollower->GetVolume() : CAudioUtil::Instance().GetVolume(eAudioType::Effect);
}

engine::Routine FadeInSource(Ref<AudioSource> pSource, float FadeTime, float fFadeDelay)
{
    pSource->SetVolume(0); // now: it may have been in the middle of a fade-out
    if (fFadeDelay != 0)
        co_await engine::Seconds(fFadeDelay);
    if (!pSource)
        co_return;
    const float startVolume = VolumeFor(*pSource);
    pSource->SetVolume(0); // SysVolume may have turned it up meanwhile
    pSource->Play();
    while (pSource && pSource->IsEnabled()) {
        const float fTarget = VolumeFor(*pSource); // the player may change it meanwhile
        const float fStep = FadeTime != 0 ? startVolume * engine::time::Delta() / FadeTime : fTarget;
        pSource->SetVolume(std::min(pSource->Volume() + fStep, fTarget));
        if (pSource->Volume() >= fTarget)
            co_return;
        co_await engine::NextFrame();
    }
}

engine::Routine FadeOutSource(Ref<AudioSource> pSource, float FadeTime, float fFadeDelay, bool bDisEnable)
{
    if (fFadeDelay != 0)
        co_await engine::Seconds(fFadeDelay);
    const float startVolume = pSource ? pSource->Volume() : 0;
    float fVolume = startVolume; // SysVolume may turn the source up meanwhile
    while (pSource && fVolume > 0) {
        fVolume -= FadeTime != 0 ? startVolume * engine::time::Delta() / FadeTime : startVolume;
        pSource->SetVolume(std::min(fVolume, VolumeFor(*pSource)));
        co_await engine::NextFrame();
    }
    if (!pSource)
        co_return;
    pSource->Stop();
    pSource->SetVolume(startVolume);
    if (bDisEnable)
        pSource->SetEnabled(false);
}

} // namespace

CAudioUtil& CAudioUtil::Instance()
{
    static CAudioUtil _Instance;
    return _Instance;
}

// --- Settings. What was never set is on, at full volume, and is stored so.

float CAudioUtil::GetVolume(eAudioType eType, bool bIgnoreState) const
{
    if (eType < eAudioType::Music || eType > eAudioType::Plot || (!bIgnoreState && !GetState(eType)))
        return 0;
    constexpr float FIRST_VOLUME = 1;
    const std::string_view szKey = Channel(eType).szVolume;
    if (!engine::preferences::Has(szKey))
        engine::preferences::SetFloat(szKey, FIRST_VOLUME);
    return engine::preferences::GetFloat(szKey, FIRST_VOLUME);
}

bool CAudioUtil::GetState(eAudioType eType) const
{
    const std::string_view szKey = Channel(eType).szToggle;
    if (szKey.empty())
        return true;
    if (!engine::preferences::Has(szKey))
        engine::preferences::SetInt(szKey, 1);
    return engine::preferences::GetInt(szKey, 1) == 1;
}

void CAudioUtil::SetVolume(eAudioType eType, float fPercent)
{
    engine::preferences::SetFloat(Channel(eType).szVolume, fPercent);
    SysVolume();
}

void CAudioUtil::SetState(eAudioType eType, bool bIsOn)
{
    engine::preferences::SetInt(Channel(eType).szToggle, bIsOn);
    SysVolume();
}

// --- Sources that follow them

void CAudioUtil::InsertSysAudio(eAudioType eType, CSysAudioVolume& sysAudio)
{
    auto& list = m_dicSysAudio[eType];
    if (std::find(list.begin(), list.end(), &sysAudio) == list.end())
        list.emplace_back(sysAudio);
}

void CAudioUtil::RemoveSysAudio(eAudioType eType, CSysAudioVolume& sysAudio)
{
    std::erase_if(m_dicSysAudio[eType], [&](const auto& one) { return !one || one == &sysAudio; });
}

void CAudioUtil::SysVolume()
{
    for (const auto& [eType, list] : m_dicSysAudio) {
        for (CSysAudioVolume* pSysAudio : Followers(eType))
            pSysAudio->SysVolume();
    }
}

void CAudioUtil::Hush()
{
    m_fHeardSince = std::numeric_limits<double>::max();
    for (const eAudioType eType : {eAudioType::Music, eAudioType::Effect}) {
        for (CSysAudioVolume* pSysAudio : Followers(eType))
            pSysAudio->GoWithPlace();
    }
}

float CAudioUtil::GetHeard() const
{
    constexpr double SLOWLY = 4; // seconds
    return float(std::clamp((engine::time::Now() - m_fHeardSince) / SLOWLY, 0.0, 1.0));
}

std::vector<CSysAudioVolume*> CAudioUtil::Followers(eAudioType eType) const
{
    std::vector<CSysAudioVolume*> followers;
    const auto found = m_dicSysAudio.find(eType);
    if (found == m_dicSysAudio.end())
        return followers;
    for (const auto& pSysAudio : found->second) {
        if (pSysAudio && pSysAudio->GetAudioSource())
            followers.push_back(pSysAudio.Get());
    }
    return followers;
}

void CAudioUtil::Pause(eAudioType eType)
{
    for (CSysAudioVolume* pSysAudio : Followers(eType))
        pSysAudio->GetAudioSource()->Pause();
}

void CAudioUtil::Resume(eAudioType eType)
{
    for (CSysAudioVolume* pSysAudio : Followers(eType)) {
        pSysAudio->GetAudioSource()->StopRoutines(); // a fade-out under way would silence it again
        pSysAudio->SysVolume();
        pSysAudio->GetAudioSource()->Play();
    }
}

void CAudioUtil::FadeIn(eAudioType eType, float fFadeTime, float fFadeDelay)
{
    for (CSysAudioVolume* pSysAudio : Followers(eType))
        FadeInAudio(pSysAudio->GetAudioSource(), fFadeTime, fFadeDelay);
}

void CAudioUtil::FadeOut(eAudioType eType, float fFadeTime, float fFadeDelay, bool bDisEnable)
{
    for (CSysAudioVolume* pSysAudio : Followers(eType))
        FadeOutAudio(pSysAudio->GetAudioSource(), fFadeTime, fFadeDelay, bDisEnable);
}

void CAudioUtil::FadeInAudio(AudioSource* audioSource, float FadeTime, float fFadeDelay)
{
    if (!audioSource)
        return;
    audioSource->StopRoutines();
    audioSource->StartRoutine(FadeInSource(audioSource, FadeTime, fFadeDelay));
}

void CAudioUtil::FadeOutAudio(AudioSource* audioSource, float FadeTime, float fFadeDelay, bool bDisEnable)
{
    if (!audioSource)
        return;
    audioSource->StopRoutines();
    audioSource->StartRoutine(FadeOutSource(audioSource, FadeTime, fFadeDelay, bDisEnable));
}

// --- Playing

void CAudioUtil::PlayOneShot(AudioSource* pAudioSource, Ref<Sound> pClip)
{
    if (pAudioSource)
        pAudioSource->PlayOneShot(pClip, GetEffectVolume(false));
}

void CAudioUtil::PlayEffect(std::string_view szAudioName, Object* pParent, bool bAsync, float fFadeTime,
                            float fFadeDelay)
{
    if (!bAsync)
        return PlayEffect(engine::FindAsset<Sound>(szAudioName), pParent, fFadeTime, fFadeDelay);
    engine::Post([=, this, szName = std::string(szAudioName), pPlace = Ref<Object>(pParent)] {
        PlayEffect(engine::FindAsset<Sound>(szName), pPlace.Get(), fFadeTime, fFadeDelay);
    });
}

void CAudioUtil::PlayEffect(Ref<Sound> pAudioClip, Object* pParent, float fFadeTime, float fFadeDelay, bool bDisEnable)
{
    if (!pAudioClip)
        return;
    AudioSource& source = MakeSource("one shot audio", pParent, pAudioClip);
    source.Play();
    if (fFadeTime != 0)
        FadeOutAudio(&source, fFadeTime, fFadeDelay, bDisEnable);
    source.GetObject().DestroyAfter(pAudioClip->Seconds());
}

AudioSource* CAudioUtil::PlayEffectLoop(std::string_view szAudioName, Object* pParent)
{
    if (!engine::Assets::Has("Sound", szAudioName))
        return nullptr;
    AudioSource& source = MakeSource("loop audio", pParent, engine::FindAsset<Sound>(szAudioName), true);
    source.Play();
    return &source;
}

void CAudioUtil::PlayEffectAtPoint(glm::vec2 v2Pos, std::string_view szAudioName, Object* pParent, float fDistance)
{
    const Ref<Sound> pClip = engine::FindAsset<Sound>(szAudioName);
    if (!pClip)
        return;
    AudioSource& source = MakeSource("one shot audio", pParent, pClip);
    source.GetObject().SetPosition(v2Pos);
    source.SetHearingDistance(fDistance != 0 ? fDistance : DGameConfig::nSound3DDistance);
    source.Play();
    source.GetObject().DestroyAfter(pClip->Seconds());
}

void CAudioUtil::PlayUISound(std::string_view szAudioName)
{
    m_playUISound(szAudioName);
}
