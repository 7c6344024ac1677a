/*
 * Small reactions of the scenery, each a component of its own. Two answer to the player's collider
 * in a trigger, one to a random timer and one to the player's distance. They keep a flag or a
 * pending call so that something that holds for many frames sets off its effect once. The effects
 * are an animator trigger, a sound called for by a clip, or a click on the scene object above.
 */
#include "core/audio/audio_util.h"
#include "core/files/asset_mgr.h"
#include "core/space/geometry.h"
#include "core/space/wayfen.h"
#include "engine/anim/animator.h"
#include "engine/app/random.h"
#include "engine/audio/audio_source.h"
#include "engine/object/register.h"
#include "engine/physics/collider.h"
#include "entity/played.h"
#include "sceneobj/scene_obj_root.h"

#include <glm/geometric.hpp>

namespace {

// Looks for the animator on the object itself, not below it; without one nothing happens.
void PlayEnter(const engine::Component& host)
{
    if (auto* pAnimator = host.GetObject().Get<engine::Animator>())
        pAnimator->SetTrigger("tEnter");
}

// Moves once each time that the player walks in: grass that is brushed, a bird that flies up.
class CSceneEffectTrigger : public engine::Component {
public:
    void OnTriggerStay(engine::Collider& other) override
    {
        // Stay is reported again and again, so the flag limits the animation to one per visit.
        if (!m_bWorking && Wayfen2D::current().IsPlayerCollider(other)) {
            m_bWorking = true;
            PlayEnter(*this);
        }
    }
    void OnTriggerExit(engine::Collider& other) override
    {
        // Other colliders that leave must not clear the flag, or the animation would start again
        // while the player is still inside.
        if (Wayfen2D::current().IsPlayerCollider(other))
            m_bWorking = false;
    }

private:
    bool m_bWorking = false;
};
const engine::Registered<CSceneEffectTrigger> s_brushed;

// Moves now and then, by itself.
class CSceneEffectTrigger_Time : public engine::Component {
public:
    void OnEnabled() override { Wait(); }
    // Drops the pending call, so that nothing plays while disabled and enabling again doesn't
    // start a second chain of calls.
    void OnDisabled() override { CancelCalls(); }
    void PlayEnterAnim()
    {
        PlayEnter(*this);
        // Each run orders the next one, with a newly drawn delay.
        Wait();
    }

private:
    // The call goes by name, so this text must match the Operation registered below.
    void Wait() { CallLater("PlayEnterAnim", engine::RandomLook(m_fRandomMin, m_fRandomMax)); }

    float m_fRandomMin = 2; // seconds
    float m_fRandomMax = 10;

    friend void Register(engine::ClassOf<CSceneEffectTrigger_Time>& c)
    {
        c.Field("min", &CSceneEffectTrigger_Time::m_fRandomMin);
        c.Field("max", &CSceneEffectTrigger_Time::m_fRandomMax);
        c.Operation("PlayEnterAnim", &CSceneEffectTrigger_Time::PlayEnterAnim);
    }
};
const engine::Registered<CSceneEffectTrigger_Time> s_timer;

// Ground that uses its thing when the player comes there, once a visit.
class CSceneObjTrigger : public engine::Component {
public:
    void OnTriggerStay(engine::Collider& collider) override
    {
        auto* pRoot = GetObject().GetAbove<CSceneObjRoot>();
        if (!pRoot || m_bWorking || !Wayfen2D::current().IsPlayerCollider(collider))
            return;
        // Set before the click, so that the click can't be repeated from within. Nothing here
        // clears it: walking out and back in doesn't use the thing again as long as this component
        // lives. Without a CSceneObjRoot above, the flag stays unset.
        m_bWorking = true;
        pRoot->OnClickOperate();
    }

private:
    bool m_bWorking = false;
};
const engine::Registered<CSceneObjTrigger> s_trigger;

// A door that opens for the player who comes near, also when a scene leads her. Its clips call for the sounds.
class CSceneobjEffect_AutoDoor : public engine::Component {
public:
    void OnFrame() override
    {
        const CCharacter* pCharacter = Played::Character();
        auto* pAnimator = GetObject().GetBelow<engine::Animator>();
        if (!pCharacter || !pAnimator)
            return;
        const float fDistance = glm::distance(GetObject().Position(), pCharacter->GetPlayerPos());
        const bool bIsNear = fDistance < CUnitUtil::TranslateToWorld(m_fActiveDistance);
        // Fires on a change alone. When the player comes within range, the flag goes from false to
        // true and "Enter" is set once; further frames find it equal. The return above leaves the
        // flag untouched, so a change during that time is caught up later.
        if (std::exchange(m_bIsOpen, bIsNear) != bIsNear)
            pAnimator->SetTrigger(bIsNear ? "Enter" : "Exit");
    }

private:
    friend void Register(engine::ClassOf<CSceneobjEffect_AutoDoor>& c);

    void PlayOpenSound() { PlaySound("sound_sceneobj_door_open.mp3"); }
    void PlayCloseSound() { PlaySound("sound_sceneobj_door_close.mp3"); }
    void PlaySound(std::string_view szName)
    {
        if (auto* pSource = GetObject().GetBelow<engine::AudioSource>())
            CAudioUtil::Instance().PlayOneShot(pSource, CAssetMgr::Load<engine::Sound>(szName));
    }

    float m_fActiveDistance = 0;
    bool m_bIsOpen = false;
};
void Register(engine::ClassOf<CSceneobjEffect_AutoDoor>& c)
{
    c.Field("m_fActiveDistance", &CSceneobjEffect_AutoDoor::m_fActiveDistance);
    // The clips reach the private sound methods by these names, so they must stay the same as in
    // the clips.
    c.Operation("PlayOpenSound", &CSceneobjEffect_AutoDoor::PlayOpenSound);
    c.Operation("PlayCloseSound", &CSceneobjEffect_AutoDoor::PlayCloseSound);
}
const engine::Registered<CSceneobjEffect_AutoDoor> s_autoDoor;

} // namespace
