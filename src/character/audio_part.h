#pragma once

#include "character/audio_component.h"
#include "core/event/listen.h"
#include "entity/character.h"
#include "entity/part_needs.h"

// What is heard of the character in the player's hands: its blows, by the weapon that it holds, and the music of its fights.
class CAudioPart : public CPart<CCharacter, CharacterPart_Audiopart>, public IOnScreenPart {
public:
    enum class eWeaponAudio { Miss = 0, Normal = 1, Weak = 2 };

    // None while the character isn't seen.
    CAudioComponent_Character* GetAudioComponent();
    // Bare hands have none of their own, and sound like the figure.
    void PlayWeaponAudio(eWeaponAudio eType);

    // Somebody more fights the character. With the first comes music, and with who has music of its own that one.
    void FightMusic_Begin(uint64_t uFoeUID, bool bIsFirst);
    void FightMusic_FadeIn();
    void FightMusic_FadeOut();
    // Nobody fights the character any more, or a scene holds them: then one hears the place, until they are let go.
    void FightMusic_End();
    void FightMusic_GoOn();

    void OnActiveAsCurrentCharacter() override;
    void OnShutdownAsCurrentCharacter() override;

protected:
    void OnRelease() override { OnShutdownAsCurrentCharacter(); }

private:
    void CreateFightMusic();
    engine::Object* GetPlayer() const;

    engine::Ref<CAudioComponent_Character> m_pAudioComponent;
    engine::Ref<engine::AudioSource> m_pFightMusicComponent; // none while another character is played
    bool m_bIsFightHeard = false;                            // and the place's own music isn't
    engine::Token m_enterScene;
};
