#pragma once

#include "engine/app/time.h"
#include "engine/audio/audio_source.h"

#include <limits>
#include <map>
#include <string>
#include <string_view>
#include <vector>

class CSysAudioVolume;

enum class eAudioType { Music = 0, Effect = 1, Plot = 2 };

// The game's sound: the player's volumes of the three channels, effects by name, fades, and the sounds of the interface.
// A source follows the volume of its channel when its object has a CSysAudioVolume.
class CAudioUtil : public engine::Tracked {
public:
    static CAudioUtil& Instance();

    // Settings, from 0 to 1. A channel that is off has the volume 0, unless its state is to be ignored.
    void SetMusicVolume(float fPercent) { SetVolume(eAudioType::Music, fPercent); }
    float GetMusicVolume(bool bIgnoreState) const { return GetVolume(eAudioType::Music, bIgnoreState); }
    void SetMusicState(bool bIsOn) { SetState(eAudioType::Music, bIsOn); }
    bool GetMusicState() const { return GetState(eAudioType::Music); }
    void SetEffectVolume(float fPercent) { SetVolume(eAudioType::Effect, fPercent); }
    float GetEffectVolume(bool bIgnoreState) const { return GetVolume(eAudioType::Effect, bIgnoreState); }
    void SetEffectState(bool bIsOn) { SetState(eAudioType::Effect, bIsOn); }
    bool GetEffectState() const { return GetState(eAudioType::Effect); }
    void SetPlotVolume(float fPercent) { SetVolume(eAudioType::Plot, fPercent); }
    float GetPlotVolume() const { return GetVolume(eAudioType::Plot); }
    float GetVolume(eAudioType eType, bool bIgnoreState = false) const;

    void InsertSysAudio(eAudioType eType, CSysAudioVolume& sysAudio);
    void RemoveSysAudio(eAudioType eType, CSysAudioVolume& sysAudio);
    // Gives every source the volume of its channel.
    void SysVolume();
    // A film hushes the music and the effects that are there. All of them go on, and may fade in or out unheard. What loops comes
    // back slowly, for the next film may follow in a moment; what begins to loop meanwhile, in the next place, comes with it.
    void Hush();
    void ComeBack() { m_fHeardSince = std::min(m_fHeardSince, engine::time::Now()); }
    // How far they are back, from 0 to 1.
    float GetHeard() const;

    void PauseMusic() { Pause(eAudioType::Music); }
    void PauseEffect() { Pause(eAudioType::Effect); }
    void PausePlot() { Pause(eAudioType::Plot); }
    void ResumeMusic() { Resume(eAudioType::Music); }
    void ResumeEffect() { Resume(eAudioType::Effect); }
    void ResumePlot() { Resume(eAudioType::Plot); }
    void FadeOutMusic(float fFadeTime, float fFadeDelay, bool bDisEnable)
    {
        FadeOut(eAudioType::Music, fFadeTime, fFadeDelay, bDisEnable);
    }
    void FadeInMusic(float fFadeTime, float fFadeDelay) { FadeIn(eAudioType::Music, fFadeTime, fFadeDelay); }
    void FadeOutEffect(float fFadeTime, float fFadeDelay, bool bDisEnable)
    {
        FadeOut(eAudioType::Effect, fFadeTime, fFadeDelay, bDisEnable);
    }
    void FadeInEffect(float fFadeTime, float fFadeDelay) { FadeIn(eAudioType::Effect, fFadeTime, fFadeDelay); }

    // Once, over whatever the source is playing.
    void PlayOneShot(engine::AudioSource* pAudioSource, engine::Ref<engine::Sound> pClip);
    // At once, or in a later frame. With a fade time the sound fades out, after the delay.
    void PlayEffect(std::string_view szAudioName, engine::Object* pParent, bool bAsync, float fFadeTime = 0,
                    float fFadeDelay = 0);
    void PlayEffect(engine::Ref<engine::Sound> pAudioClip, engine::Object* pParent, float fFadeTime = 0,
                    float fFadeDelay = 0, bool bDisEnable = false);
    // Plays until the caller destroys its object. None for a name that is not known.
    engine::AudioSource* PlayEffectLoop(std::string_view szAudioName, engine::Object* pParent);
    // Heard up to a distance; 0 stands for the usual one.
    void PlayEffectAtPoint(glm::vec2 v2Pos, std::string_view szAudioName, engine::Object* pParent, float fDistance = 0);
    void PlayUISound(std::string_view szAudioName);
    void PlayClickSound() { PlayUISound("sound_ui_clickitem.mp3"); }
    // The window that owns the source of all interface sounds announces itself here.
    void SetUISoundPlayer(engine::Callback<void(std::string_view)> play) { m_playUISound = std::move(play); }

    // A new fade ends the one that the source is in. It lives on the source, and ends with that.
    void FadeInAudio(engine::AudioSource* audioSource, float FadeTime, float fFadeDelay);
    void FadeOutAudio(engine::AudioSource* audioSource, float FadeTime, float fFadeDelay, bool bDisEnable);

private:
    void SetVolume(eAudioType eType, float fPercent);
    void SetState(eAudioType eType, bool bIsOn);
    bool GetState(eAudioType eType) const;

    // The followers of a channel that have a source.
    std::vector<CSysAudioVolume*> Followers(eAudioType eType) const;
    void Pause(eAudioType eType);
    void Resume(eAudioType eType);
    void FadeIn(eAudioType eType, float fFadeTime, float fFadeDelay);
    void FadeOut(eAudioType eType, float fFadeTime, float fFadeDelay, bool bDisEnable);

    std::map<eAudioType, std::vector<engine::Ref<CSysAudioVolume>>> m_dicSysAudio;
    double m_fHeardSince = std::numeric_limits<double>::lowest(); // in the future while they are hushed
    engine::Callback<void(std::string_view)> m_playUISound;
};
