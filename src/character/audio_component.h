#pragma once

#include "engine/audio/audio_source.h"

#include <map>
#include <string>

// The sounds of one kind of thing, by what it does; whoever does it plays them, from where its object is. It uses the source
// that its template has, or brings one.
//
//   <CAudioComponent_Weapon prepare="sound_weapon_axe_prepare.mp3" normal="sound_weapon_axe_normal.mp3"/>
class CAudioComponent : public engine::Component {
public:
    void OnCreated() override;
    // Once; no name is no sound.
    virtual void ExPlayAudio(std::string_view szAudioName);

protected:
    // Also when it is gone by then.
    void PlayToItsEnd(std::string_view szAudioName) const;

    engine::Ref<engine::AudioSource> m_pAudioSource;
};

// Of who is played.
class CAudioComponent_Character : public CAudioComponent {
public:
    void PlayAudio_Run() { ExPlayAudio(szAudio_Run); }
    void PlayAudio_Dead() { ExPlayAudio(szAudio_Dead); }
    // Not while the same cry is heard: a storm of quills is one.
    void Cry(const std::string& szAudioName);

    std::string szAudio_Run;
    std::string szAudio_Hit_Slight;
    std::string szAudio_Hit_Normal;
    std::string szAudio_Hit_Heavy;
    std::string szAudio_Dead;
    std::string szAudio_Attack_Fist_Miss;
    std::string szAudio_Attack_Fist_Normal;
    std::string szAudio_Attack_Fist_Weak;

private:
    std::map<std::string, double> m_dicCryEnd; // when each of them will have been heard
};

class CAudioComponent_Weapon : public CAudioComponent {
public:
    void PlayAudio_AttackPrepare() { ExPlayAudio(szAudio_Attack_Prepare); }

    std::string szAudio_Attack_Prepare;
    std::string szAudio_Attack_Miss;
    std::string szAudio_Attack_Normal;
    std::string szAudio_Attack_Weak; // it struck what hardly minds
};

// What begins with Play may be called by clips, too.
class CAudioComponent_Monster : public CAudioComponent {
public:
    void PlayAudio_Idle() { ExPlayAudio(szAudio_Idle); }
    void PlayAudio_Walk() { ExPlayAudio(szAudio_Walk); }
    void PlayAudio_Run() { ExPlayAudio(szAudio_Run); }
    void PlayAudio_Attack_Prepare() { ExPlayAudio(szAudio_Attack_Prepare); }
    void PlayAudio_Attack_Do() { ExPlayAudio(szAudio_Attack_Do); }
    void PlayAudio_Hit() { ExPlayAudio(szAudio_Hit); }
    // In place of whatever it cried at the same blow.
    void PlayAudio_Dead();
    void PlayAudio_Warning() { ExPlayAudio(szAudio_Warning); }
    void PlayAudio_Call() { ExPlayAudio(szAudio_Call); }
    void PlayAudio_Flee() { ExPlayAudio(szAudio_Flee); }

    std::string szAudio_Idle;
    std::string szAudio_Walk;
    std::string szAudio_Run;
    std::string szAudio_Attack_Prepare;
    std::string szAudio_Attack_Do;
    std::string szAudio_Hit;
    std::string szAudio_Dead;
    std::string szAudio_Warning;
    std::string szAudio_Call;
    std::string szAudio_Flee;
    std::string szMusic; // of a fight with it, in place of what is heard in others
};

// Of what flies, and is soon gone.
class CAudioComponent_Ammo : public CAudioComponent {
public:
    void OnCreated() override {}
    void ExPlayAudio(std::string_view szAudioName) override { PlayToItsEnd(szAudioName); }

    std::string szAudio_Start;
    std::string szAudio_Hit_Normal;
    std::string szAudio_Hit_Weak;
    std::string szAudio_Miss;
};
