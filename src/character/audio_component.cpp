#include "character/audio_component.h"

#include "core/audio/audio_util.h"
#include "core/files/asset_mgr.h"
#include "core/game_config.h"
#include "engine/app/time.h"
#include "engine/object/register.h"
#include "entity/game_world.h"

void CAudioComponent::OnCreated()
{
    m_pAudioSource = GetObject().GetBelow<engine::AudioSource>();
    if (!m_pAudioSource)
        m_pAudioSource = GetObject().Add<engine::AudioSource>();
    m_pAudioSource->SetHearingDistance(DGameConfig::nSound3DDistance);
}

void CAudioComponent::ExPlayAudio(std::string_view szAudioName)
{
    if (!szAudioName.empty())
        CAudioUtil::Instance().PlayOneShot(m_pAudioSource.Get(), CAssetMgr::Load<engine::Sound>(szAudioName));
}

void CAudioComponent::PlayToItsEnd(std::string_view szAudioName) const
{
    const CScene* pScene = CGameWorld::ActiveScene();
    if (!szAudioName.empty() && pScene && pScene->GetSceneGameObjRoot())
        CAudioUtil::Instance().PlayEffectAtPoint(GetObject().Position(), szAudioName, pScene->GetSceneGameObjRoot());
}

void CAudioComponent_Character::Cry(const std::string& szAudioName)
{
    constexpr float BREATH = 0.4f; // seconds
    if (szAudioName.empty() || engine::time::Now() < m_dicCryEnd[szAudioName])
        return;
    const auto* pCry = CAssetMgr::Load<engine::Sound>(szAudioName);
    m_dicCryEnd[szAudioName] = engine::time::Now() + std::max(BREATH, pCry ? pCry->Seconds() : 0);
    ExPlayAudio(szAudioName);
}

void CAudioComponent_Monster::PlayAudio_Dead()
{
    if (m_pAudioSource)
        m_pAudioSource->Stop();
    PlayToItsEnd(szAudio_Dead); // some bodies don't stay that long
}

void Register(engine::ClassOf<CAudioComponent_Character>& c)
{
    using C = CAudioComponent_Character;
    c.Field("run", &C::szAudio_Run);
    c.Field("slight", &C::szAudio_Hit_Slight);
    c.Field("hit", &C::szAudio_Hit_Normal);
    c.Field("heavy", &C::szAudio_Hit_Heavy);
    c.Field("dead", &C::szAudio_Dead);
    c.Field("fistMiss", &C::szAudio_Attack_Fist_Miss);
    c.Field("fistNormal", &C::szAudio_Attack_Fist_Normal);
    c.Field("fistWeak", &C::szAudio_Attack_Fist_Weak);
    c.Operation("PlayAudio_Run", &C::PlayAudio_Run);
    c.Operation("PlayAudio_Dead", &C::PlayAudio_Dead);
}

void Register(engine::ClassOf<CAudioComponent_Weapon>& c)
{
    using C = CAudioComponent_Weapon;
    c.Field("prepare", &C::szAudio_Attack_Prepare);
    c.Field("miss", &C::szAudio_Attack_Miss);
    c.Field("normal", &C::szAudio_Attack_Normal);
    c.Field("weak", &C::szAudio_Attack_Weak);
    c.Operation("PlayAudio_AttackPrepare", &C::PlayAudio_AttackPrepare);
}

void Register(engine::ClassOf<CAudioComponent_Monster>& c)
{
    using C = CAudioComponent_Monster;
    c.Field("idle", &C::szAudio_Idle);
    c.Field("walk", &C::szAudio_Walk);
    c.Field("run", &C::szAudio_Run);
    c.Field("prepare", &C::szAudio_Attack_Prepare);
    c.Field("attack", &C::szAudio_Attack_Do);
    c.Field("hit", &C::szAudio_Hit);
    c.Field("dead", &C::szAudio_Dead);
    c.Field("warning", &C::szAudio_Warning);
    c.Field("call", &C::szAudio_Call);
    c.Field("flee", &C::szAudio_Flee);
    c.Field("music", &C::szMusic);
    c.Operation("PlayAudio_Idle", &C::PlayAudio_Idle);
    c.Operation("PlayAudio_Walk", &C::PlayAudio_Walk);
    c.Operation("PlayAudio_Run", &C::PlayAudio_Run);
    c.Operation("PlayAudio_Attack_Prepare", &C::PlayAudio_Attack_Prepare);
    c.Operation("PlayAudio_Attack_Do", &C::PlayAudio_Attack_Do);
    c.Operation("PlayAudio_Hit", &C::PlayAudio_Hit);
    c.Operation("PlayAudio_Dead", &C::PlayAudio_Dead);
    c.Operation("PlayAudio_Warning", &C::PlayAudio_Warning);
    c.Operation("PlayAudio_Call", &C::PlayAudio_Call);
    c.Operation("PlayAudio_Flee", &C::PlayAudio_Flee);
}

void Register(engine::ClassOf<CAudioComponent_Ammo>& c)
{
    using C = CAudioComponent_Ammo;
    c.Field("start", &C::szAudio_Start);
    c.Field("normal", &C::szAudio_Hit_Normal);
    c.Field("weak", &C::szAudio_Hit_Weak);
    c.Field("miss", &C::szAudio_Miss);
}

static const engine::Registered<CAudioComponent_Character> s_character;
static const engine::Registered<CAudioComponent_Weapon> s_weapon;
static const engine::Registered<CAudioComponent_Monster> s_monster;
static const engine::Registered<CAudioComponent_Ammo> s_ammo;
