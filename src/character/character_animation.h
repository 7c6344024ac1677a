#pragma once

#include "character/unit_root.h"
#include "data/materiel_config.h"
#include "engine/anim/animator.h"

// What a character's figure can show.
enum class eCharaterAnimationState : int32_t {
    Idle = 0,
    Run = 1,
    Operate = 2,
    Collect = 3,
    Attack_Prepare = 4,
    Attack = 5,
    Throw = 6,
    Hit = 7,
    Dead = 8,
    RunFast = 9,
    ShakeHead = 10,
};

// How the figure moves while it holds something of a kind: <info kind="knife" controller="hero_knife"/>
struct CAnimationInfo {
    sMaterielConfig::eAnimController eAnimation = sMaterielConfig::eAnimController::Null;
    engine::Ref<engine::Controller> pController;
};

// Moves the figure that the player plays, and puts into its hands what it fights with. It stands beside the animator of the
// body; what is held may have one too, and draws and looses like its holder.
class CCharacterAnimation : public engine::Component {
public:
    // A kind that the figure doesn't know is held like the one before.
    void PlayAnimation(sMaterielConfig::eAnimController eController, eCharaterAnimationState eState,
                       const std::string& szWeaponTemplate, float fSpeed, engine::Callback<void()> onEvent,
                       engine::Callback<void()> onEnd);
    void SetAnimationSpeed(float fSpeed);
    // It winces, whatever it does.
    void PlayHurt();
    // It looks the new way at once; a wide turn is seen all the same.
    void PlayTurn(float fAngle);

    void OnCreated() override;

private:
    friend void Register(engine::ClassOf<CCharacterAnimation>&);

    // What a state asks of the body's animator and of the weapon's, and where the weapon hangs meanwhile, if one is seen.
    struct sPose {
        const char* szBody;
        const char* szWeapon;
        engine::Ref<engine::Object> CCharacterAnimation::*pMount;
    };
    static const std::array<sPose, 11> POSES;

    void ChangeController(sMaterielConfig::eAnimController eController);
    bool Hold(const std::string& szWeaponTemplate, engine::Object* pMount);

    std::vector<CAnimationInfo> m_listAnimationInfo;
    engine::Ref<engine::Object> m_pIdleWeaponTransform;
    engine::Ref<engine::Object> m_pRunWeaponTransform;
    engine::Ref<engine::Object> m_pATKPrepareWeaponTransform;
    engine::Ref<engine::Object> m_pAttackWeaponTransform;

    engine::Ref<engine::Animator> m_pAnimator;
    engine::Ref<CAnimationEvent> m_pAnimationEvent;
    sMaterielConfig::eAnimController m_eController = sMaterielConfig::eAnimController::Null;
    engine::Ref<engine::Object> m_pCurWeapon;
    std::string m_szCurWeapon; // its template
};
