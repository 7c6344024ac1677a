#pragma once

#include "character/character_animation.h"
#include "character/character_foot_animation.h"
#include "entity/character.h"
#include "entity/part_needs.h"

// Lets the player's figure do what the character does, with what the character has in hand. There is one figure, whoever of
// the team it shows: it does nothing for those who aren't in the player's hands.
class CViewPart_Character : public CPart<CCharacter, WorldPart_ViewPart>, public IViewPart {
public:
    using IViewPart::SLOT;

    // The callbacks hear the moment in which the clip acts, and its end. Whatever is played after it takes their place.
    void PlayAnim(eCharaterAnimationState eState, engine::Callback<void()> onEvent = {},
                  engine::Callback<void()> onEnd = {});
    // Until the next clip.
    void SetAnimationSpeed(float fSpeed);
    // Its blow met somebody: the picture stands still for a moment, while everything goes on.
    void HoldPicture(float fSeconds);
    // It was struck.
    void PlayHurt();
    void UpdateAnimation() override;
    // The figure has turned by so many degrees; its parts come after.
    void PlayTurn(float fAngle);

    // Feet that walk one way while the body aims another.
    void ShowFoot();
    void HideFoot();
    void MoveFoot(glm::vec2 v2Dir, eEntityUnitField eSpeed); // shows them
    void StopFoot();

private:
    template <class Animation>
    Animation* Bind(engine::Ref<Animation>& bound) const;
    float GetSpeed(eCharaterAnimationState eState) const;
    bool IsDead() const;

    eCharaterAnimationState m_eCurState = eCharaterAnimationState::Idle;
    sMaterielConfig::eAnimController m_eCurController = sMaterielConfig::eAnimController::Null;
    std::string m_szWeaponTemplate;
    engine::Ref<CCharacterAnimation> m_pCharacterAnimation; // of the figure that there is now
    engine::Ref<CCharacterFootAnimation> m_pCharacterFootAnimation;
};
