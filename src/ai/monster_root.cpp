#include "ai/monster_root.h"

#include "ai/machine.h"
#include "ai/powder.h"
#include "ai/warning_state.h"
#include "character/fly_hp.h"
#include "character/particle.h"
#include "combat/figure_place.h"
#include "combat/fly_obj.h"
#include "combat/monster_information.h"
#include "core/text/language_mgr.h"
#include "core/ui/head_talk.h"
#include "data/camp_config.h"
#include "data/fields/monster.h"
#include "data/table.h"
#include "engine/app/log.h"
#include "engine/app/random.h"
#include "engine/app/time.h"
#include "engine/physics/collider.h"
#include "engine/tween/tween_to.h"
#include "entity/game_world.h"
#include "entity/played.h"
#include "script/dialog.h"

#include <glm/geometric.hpp>

// --- Running

void CMonsterRoot::Create()
{
    m_pAnimation = GetObject().GetBelow<CMonsterAnimation>();
    m_pAgent = GetObject().GetOrAdd<WayfenAgent>();
    m_pBehaviorData = GetObject().GetBelow<CMonsterBehaviorData>();
    if (!m_pBehaviorData) {
        engine::log::Error("怪物身上没有挂载Data数据组件，请检查，config id = {}", GetConfigID());
        m_pBehaviorData = GetObject().Add<CMonsterBehaviorData>();
    }
    RigidbodyChangeToNormalMass();
    CMachine machine(*this);
    CreateFSMState(machine);
    if (m_pBehaviorData->Tuning().Create_bAddHPToMax && GetMonster() && !GetMonster()->IsDead())
        AddHPToMax();
    m_holding += On<eMSG::Game_Fight_Pause>(*this, &CMonsterRoot::PauseFight);
    m_holding += On<eMSG::Game_Fight_Resume>(*this, &CMonsterRoot::ResumeFight);
}

void CMonsterRoot::Active()
{
    if (m_bIsActive || IsPause() || IsHide())
        return;
    m_bIsActive = true;
    EnableColliders(true);
    if (m_pAnimation)
        m_pAnimation->ResumeAnimation();
    if (m_pCurState)
        m_pCurState->Active();
    if (!m_bIsActive) // it fell asleep
        return;
    for (const auto& pTransition : m_listAnyStateTransition)
        pTransition->Active();
}

void CMonsterRoot::ShutDown()
{
    if (!std::exchange(m_bIsActive, false))
        return;
    if (m_pCurState)
        m_pCurState->ShutDown();
    for (const auto& pTransition : m_listAnyStateTransition)
        pTransition->ShutDown();
    engine::KillTweens(GetObject());
    m_pAgent->Stop();
    if (m_pAnimation)
        m_pAnimation->StopAnimation();
    StopRoutines();
}

// Often from inside one of its own states: nothing is freed before the object is.
void CMonsterRoot::Release()
{
    if (!GetEntity())
        return;
    if (!IsGone()) // else there is nothing left to move
        ShutDown();
    for (const auto& pTransition : m_listAnyStateTransition)
        pTransition->ShutDown();
    for (const auto& [nID, pState] : m_dicMonsterState)
        pState->Release();
    for (const auto& pState : m_listRemovedState)
        pState->Release();
    m_holding.End();
    m_pCurState = nullptr;
    AttachEntity(nullptr);
}

void CMonsterRoot::ActiveByAliveState()
{
    const CMonster* pMonster = GetMonster();
    const auto eState = pMonster ? pMonster->GetCurAliveStateEnum() : eMonsterAliveState::Dead;
    ShowInWorld(eState != eMonsterAliveState::Dead && !IsHide());
    if (eState == eMonsterAliveState::Dead)
        return;
    Active();
    for (const auto& pTransition : m_listAnyStateTransition) {
        if (m_bIsActive)
            pTransition->Tick();
    }
    if (eState == eMonsterAliveState::DeadBody)
        EnableColliders(false);
}

void CMonsterRoot::RespawnMonsterRoot()
{
    ShutDown();
    m_pCurState = m_pInitState;
    m_fLastFightTime = 0;
    PlayIdle();
    ActiveByAliveState();
}

void CMonsterRoot::Pause(eHold eWho)
{
    m_setHold.set(size_t(eWho));
    const CFightPart* pFight = GetFightPart();
    if (!pFight || !pFight->IsDead()) // or else whose death begins a scene would stand there until it is over
        ShutDown();
}

void CMonsterRoot::Resume(eHold eWho)
{
    m_setHold.reset(size_t(eWho));
    if (!IsPause() && !IsHide())
        ActiveByAliveState();
}

void CMonsterRoot::Hide()
{
    ++m_nHideLock;
    ShowInWorld(false);
}

void CMonsterRoot::Show()
{
    m_nHideLock = std::max(0, m_nHideLock - 1);
    if (!IsHide())
        ShowInWorld(true);
}

void CMonsterRoot::Sleep()
{
    ShutDown();
}

// Also while it is held, and then nobody is to see who is dead and gone.
void CMonsterRoot::WakeUp()
{
    if (IsHide() || !GetMonster() || GetMonster()->GetCurAliveStateEnum() == eMonsterAliveState::Dead)
        ShowInWorld(false);
    else if (!IsPause())
        ActiveByAliveState();
}

void CMonsterRoot::ShowInWorld(bool bShow)
{
    if (engine::Object* pWorldRoot = GetWorldRoot())
        pWorldRoot->SetActive(bShow);
}

// --- Its machine

CMonsterStateBase& CMonsterRoot::AddState(int32_t nStateID, int32_t nExitStateID,
                                          std::unique_ptr<CMonsterStateBase> pState)
{
    const auto [added, bNew] = m_dicMonsterState.try_emplace(nStateID, std::move(pState));
    CMonsterStateBase& state = *added->second;
    if (!bNew)
        engine::log::Error("重复添加怪物状态，怪物id = {}，状态id = {}", GetConfigID(), nStateID);
    else
        state.Create(*this, nStateID, nExitStateID);
    if (!m_pInitState)
        m_pCurState = m_pInitState = &state;
    return state;
}

// Maybe from inside one of its own calls: it isn't freed before the object is.
void CMonsterRoot::RemoveState(int32_t nStateID)
{
    if (auto removed = m_dicMonsterState.extract(nStateID))
        m_listRemovedState.push_back(std::move(removed.mapped()));
}

void CMonsterRoot::AddAnyStateTransition(std::unique_ptr<CTransitionBase> pTransition)
{
    m_listAnyStateTransition.push_back(std::move(pTransition));
}

CMonsterStateBase* CMonsterRoot::GetState(int32_t nStateID) const
{
    const auto found = m_dicMonsterState.find(nStateID);
    return found == m_dicMonsterState.end() ? nullptr : found->second.get();
}

// A state may go on to the next one while it begins.
void CMonsterRoot::SetCurState(int32_t nStateID)
{
    const CMonsterStateBase* pBefore = m_pCurState;
    SetCurStateWithoutActive(nStateID);
    if (m_bIsActive && m_pCurState != pBefore)
        m_pCurState->Active();
}

void CMonsterRoot::SetCurStateWithoutActive(int32_t nStateID)
{
    CMonsterStateBase* pNext = GetState(nStateID);
    if (!pNext || pNext == m_pCurState || !GetEntity())
        return;
    if (CMonsterStateBase* pBefore = std::exchange(m_pCurState, pNext); pBefore && m_bIsActive)
        pBefore->BreakOff();
}

bool CMonsterRoot::RemoveCurState(CMonsterStateBase& state)
{
    if (m_pCurState != &state)
        return false;
    m_pCurState = nullptr;
    if (m_bIsActive)
        state.ShutDown();
    return true;
}

bool CMonsterRoot::CanReceiveDamageWithCurState() const
{
    return !m_pCurState || m_pCurState->CanReceiveDamage();
}

// --- Who it is

int32_t CMonsterRoot::GetConfigID() const
{
    return GetEntity() ? GetEntity()->GetConfigID() : 0;
}

CFightPart_Monster* CMonsterRoot::GetFightPart() const
{
    return GetEntity() ? GetEntity()->GetPart<CFightPart_Monster>() : nullptr;
}

engine::Object* CMonsterRoot::GetCurTarget() const
{
    const CFightPart* pFight = GetFightPart();
    const CEntityUnit* pTarget = pFight && pFight->HasTarget() ? FindUnitInScene(pFight->GetCurTarget()) : nullptr;
    const auto* pTargetFight = pTarget ? pTarget->GetPart<CFightPart>() : nullptr;
    return pTarget && !(pTargetFight && pTargetFight->IsDead()) ? pTarget->GetTransform() : nullptr;
}

// The oldest first; the player's character comes last.
bool CMonsterRoot::FindTarget(bool bMustSee)
{
    const CScene* pScene = CGameWorld::ActiveScene();
    CFightPart* pFight = GetFightPart();
    const sCampConfig* pCamp = pFight ? Table<CCampConfigLoader>().GetConfig(GetMonster()->GetCamp()) : nullptr;
    if (!pScene || !pCamp)
        return false;
    const glm::vec2 v2Eye = GetObject().Position();
    const float fSight = ToWorld(m_pBehaviorData->Tuning().Dist_FindTarget);
    const auto isEnemy = [&](const CEntityUnit* pUnit) {
        const engine::Object* pTransform = pUnit->GetTransform();
        const auto* pOther = pUnit->GetPart<CFightPart>();
        return pUnit != GetEntity() && pTransform && pCamp->IsRival(pUnit->GetCamp()) &&
               !(pOther && pOther->IsDead()) && glm::distance(v2Eye, pTransform->Position()) <= fSight &&
               (!bMustSee || Wayfen2D::current().CheckLOS(v2Eye, pTransform->Position()));
    };
    const std::vector<CEntityUnit*> listUnit = pScene->GetUnitInScene();
    const auto found = std::ranges::find_if(listUnit, isEnemy);
    if (found == listUnit.end())
        pFight->RemoveCurTarget();
    else
        pFight->SetCurTarget((*found)->GetUID());
    return found != listUnit.end();
}

void CMonsterRoot::GiveUp()
{
    const auto isQuit = [](const auto& state) { return dynamic_cast<CMonsterState_QuitFight*>(state.second.get()); };
    const auto found = std::ranges::find_if(m_dicMonsterState, isQuit);
    m_fLastFightTime = 0;
    SetCurState(found == m_dicMonsterState.end() ? m_pInitState->GetStateID() : found->first);
}

int32_t CMonsterRoot::GetHPPercent() const
{
    const CFightPart* pFight = GetFightPart();
    return pFight && pFight->GetMaxHP() > 0 ? int32_t(float(pFight->GetCurHP()) / float(pFight->GetMaxHP()) * 100)
                                            : 100;
}

int32_t CMonsterRoot::GetAttackPower(int32_t nID) const
{
    return nID >= 1 && nID <= 3 && GetEntity()
               ? GetEntity()->GetPropNum(CPropValue::AfterCul, MonsterField_AttackPower_1 + nID - 1)
               : 0;
}

namespace {

// One of a column's three.
template <class T>
T OfAttack(const CMonster* pMonster, int32_t nID, T sMonsterConfig::*first, T sMonsterConfig::*second,
           T sMonsterConfig::*third)
{
    if (!pMonster || nID < 1 || nID > 3)
        return {};
    return pMonster->GetConfig().*(nID == 1 ? first : nID == 2 ? second : third);
}

} // namespace

int32_t CMonsterRoot::GetAttackType(int32_t nID) const
{
    using M = sMonsterConfig;
    return OfAttack(GetMonster(), nID, &M::nAttackType_1, &M::nAttackType_2, &M::nAttackType_3);
}

int32_t CMonsterRoot::GetReduceEndurance(int32_t nID) const
{
    using M = sMonsterConfig;
    return OfAttack(GetMonster(), nID, &M::nReduceEndurance_1, &M::nReduceEndurance_2, &M::nReduceEndurance_3);
}

eFightStrength CMonsterRoot::GetAttackStrength(int32_t nID) const
{
    using M = sMonsterConfig;
    return OfAttack(GetMonster(), nID, &M::eStrength_1, &M::eStrength_2, &M::eStrength_3);
}

sFightData CMonsterRoot::MakeFightData(int32_t nID) const
{
    return {.uAttackerUID = GetUID(),
            .nAttackValue = GetAttackPower(nID),
            .nAttackValueType = GetAttackType(nID),
            .nReduceEndurance = GetReduceEndurance(nID),
            .eStrength = GetAttackStrength(nID)};
}

float CMonsterRoot::GetWalkSpeed() const
{
    return GetSpeed(UnitField_MoveSpeed_Slow);
}

float CMonsterRoot::GetRunSpeed() const
{
    return GetSpeed(UnitField_MoveSpeed_Fast);
}

float CMonsterRoot::GetSpeed(int32_t nField) const
{
    return GetEntity() ? ToWorld(GetEntity()->GetPropNum(CPropValue::AfterCul, nField)) : 0;
}

void CMonsterRoot::PlayAnim(eMonsterAnimationState eState, float fSpeed, engine::Callback<void()> eventCallback,
                            engine::Callback<void()> endCallback)
{
    if (m_pAnimation)
        m_pAnimation->PlayAnim(eState, fSpeed, std::move(eventCallback), std::move(endCallback));
}

// --- Its body

void CMonsterRoot::OnHit(const sFightData& data)
{
    m_fLastFightTime = engine::time::Now();
    const sBehaviorTuning& tuning = m_pBehaviorData->Tuning();
    if (CParticleBase* pBlood = CParticleMgr::Instance().GetParticle(tuning.szTemplate_BloodEffect)) {
        pBlood->Create(GetObject().Position(), data.v2AttackDir);
        pBlood->Active();
    }
    if (m_pAnimation)
        m_pAnimation->PlayHurt();
    if (auto* pFigure = GetObject().Get<CFigurePlace>())
        pFigure->Hold(CMonsterAnimation::HURT_STOP);
    MoveBack(data.v2AttackDir, ToWorld(tuning.Dist_HitMove), false);
}

void CMonsterRoot::OnDead(const sFightData* pData)
{
    // Not with its clip: that shows, too, who has lain there for long.
    if (auto* pVoice = GetObject().GetBelow<CAudioComponent_Monster>())
        pVoice->PlayAudio_Dead();
    FallSilent();
    EnableColliders(false);
    engine::KillTweens(GetObject());
    CFlyObj_Powder::Light(*this);
    if (pData)
        MoveBack(pData->v2AttackDir, ToWorld(m_pBehaviorData->Tuning().Dist_DeadMove), true);
    if (IsPause())
        LetFall();
}

// Fire and poison don't wait for the end of a scene. It takes up nothing that it did before.
void CMonsterRoot::LetFall()
{
    if (std::exchange(m_bIsActive, true))
        return;
    if (m_pAnimation)
        m_pAnimation->ResumeAnimation();
    for (const auto& pTransition : m_listAnyStateTransition)
        pTransition->Active();
}

void CMonsterRoot::OnAddHP(int32_t nValue)
{
    CUIFlyHP::Show({.v2StartPos = GetObject().Position(),
                    .eDir = CUIFlyHP::eFlyDir::Up,
                    .eView = CUIFlyHP::eViewType::Health,
                    .szText = fmt::format("{}", nValue)});
}

// What hardly went in shows as such, and what can't hurt it at all as a word.
void CMonsterRoot::OnReduceHP(int32_t nValue, const sFightData* pData)
{
    constexpr int32_t TEXT_IMMUNE = 4501;
    CUIFlyHP::sFlyData fly{.v2StartPos = GetObject().Position(), .szText = fmt::format("{}", nValue)};
    fly.bBigText = !pData;
    if (const auto* pPlate = GetObject().Get<CUIMonsterInformation>())
        fly.fBeside *= pPlate->fSize;
    if (pData && GetMonster()) {
        const bool bWeak = IsWeakAgainst(*pData, *GetMonster());
        fly.eDir = pData->v2AttackDir.x >= 0 ? CUIFlyHP::eFlyDir::Right : CUIFlyHP::eFlyDir::Left;
        fly.eView = bWeak ? CUIFlyHP::eViewType::Weak : CUIFlyHP::eViewType::Reduce;
        fly.bIsCrit = !bWeak && pData->bIsCrit;
        if (IsImmuneTo(*pData, *GetMonster()))
            fly.szText = TextOf(TEXT_IMMUNE);
    }
    CUIFlyHP::Show(fly);
}

void CMonsterRoot::AddHPToMax()
{
    if (CFightPart* pFight = GetFightPart())
        pFight->FillHP();
}

// Nobody talks into a conversation.
void CMonsterRoot::Say(const std::vector<int32_t>& listText, float fKeepTime) const
{
    CUIHeadTalk* pHeadTalk = GetMonster() ? GetMonster()->GetHeadTalk() : nullptr;
    if (!pHeadTalk || listText.empty() || IsPlayerListening())
        return;
    pHeadTalk->Murmur({.szText = TextOf(PickTalk(listText, pHeadTalk)), .fKeepTime = fKeepTime});
}

bool CMonsterRoot::SayInTurn(const std::vector<int32_t>& listText) const
{
    static size_t s_nSaid = 0; // by all together: neighbours who share their lines don't repeat each other
    CUIHeadTalk* pHeadTalk = GetMonster() ? GetMonster()->GetHeadTalk() : nullptr;
    if (!pHeadTalk || listText.empty() || IsPlayerListening() || !pHeadTalk->IsItsTurn())
        return false;
    pHeadTalk->Murmur({.szText = TextOf(listText[s_nSaid++ % listText.size()])});
    return true;
}

void CMonsterRoot::FallSilent() const
{
    CUIHeadTalk* pHeadTalk = GetMonster() ? GetMonster()->GetHeadTalk() : nullptr;
    if (pHeadTalk && pHeadTalk->IsMurmuring())
        pHeadTalk->FallSilent();
}

void CMonsterRoot::LookTo(glm::vec2 v2Dir)
{
    if (v2Dir != glm::vec2(0))
        GetObject().SetRotation(glm::degrees(std::atan2(v2Dir.y, v2Dir.x)));
}

// A second blow doesn't push who is still thrown back by the first.
void CMonsterRoot::MoveBack(glm::vec2 v2Dir, float fDist, bool bRotate)
{
    constexpr float TIME = 0.2f;
    if (engine::IsTweening(GetObject()))
        return;
    if (bRotate)
        LookTo(-v2Dir);
    engine::TweenTo(GetObject(), engine::TweenKind::Position, FreePoint(v2Dir, fDist), TIME)
        .With(engine::Ease::OutQuad);
}

glm::vec2 CMonsterRoot::FreePoint(glm::vec2 v2Dir, float fDist) const
{
    constexpr float GAP = 0.02f;
    const glm::vec2 v2From = GetObject().Position();
    const float fFree = Wayfen2D::current().DistanceToWall(v2From, v2Dir, fDist);
    if (fFree < fDist)
        fDist = std::max(0.0f, fFree - GAP - (GetMonster() ? GetMonster()->GetColliderRadius() : 0));
    return v2From + v2Dir * fDist;
}

void CMonsterRoot::EnableColliders(bool bEnable)
{
    for (const auto& pComponent : GetObject().Components()) {
        if (auto* pCollider = dynamic_cast<engine::Collider*>(pComponent.get()))
            pCollider->SetEnabled(bEnable);
    }
}

void CMonsterRoot::SetMass(float fMass)
{
    if (auto* pBody = GetObject().Get<engine::Body>())
        pBody->SetMass(fMass);
}

// --- What the player does with it

void CMonsterRoot::OnClickOperate()
{
    CCharacter* pCharacter = Played::Character();
    if (GetMonster() && pCharacter)
        GetMonster()->TriggerCurAliveState(pCharacter);
}

bool CMonsterRoot::CanOperatePickUp() const
{
    const CMonster* pMonster = GetMonster();
    return pMonster && pMonster->GetCurAliveStateEnum() == eMonsterAliveState::DeadBody &&
           !(pMonster->GetConfig().listDropRandom.empty() && pMonster->GetConfig().listDropType.empty());
}
