#include "combat/place_obj.h"

#include "combat/fight_part.h"
#include "combat/fight_unit.h"
#include "core/space/geometry.h"
#include "data/camp_config.h"
#include "data/table.h"
#include "engine/app/random.h"
#include "engine/app/time.h"
#include "engine/object/register.h"
#include "engine/physics/collider.h"

static const engine::Registered<CPlaceObj_Collider_Once> s_once;
static const engine::Registered<CPlaceObj_Collider_KeepCount> s_keepCount;
static const engine::Registered<CPlaceObj_Collider_KeepTime> s_keepTime;
static const engine::Registered<CPlaceObj_Explode> s_explode;
static const engine::Registered<CFlyObj_PlaceObj> s_thrown;

CPlaceObjBase* CPlaceObjBase::Create(engine::Object& object, const sPlaceData& data)
{
    using enum sMaterielConfig::ePlaceObjKeepType;
    if (!data.pEntityPlace || !data.pConfig || !object.Get<CPlaceobjAnimation>())
        return nullptr;
    CPlaceObjBase* pMade = nullptr;
    switch (data.pConfig->eTrapType) {
    case Collider_Once: pMade = &object.Add<CPlaceObj_Collider_Once>(); break;
    case Collider_Keep_Count: pMade = &object.Add<CPlaceObj_Collider_KeepCount>(); break;
    case Collider_Keep_Time: pMade = &object.Add<CPlaceObj_Collider_KeepTime>(); break;
    case Explode: pMade = &object.Add<CPlaceObj_Explode>(); break;
    default: return nullptr;
    }
    pMade->m_pCurData = data;
    On<eMSG::Game_Fight_Pause>(*pMade, &CPlaceObjBase::Pause);
    On<eMSG::Game_Fight_Resume>(*pMade, &CPlaceObjBase::Resume);
    return pMade;
}

void CPlaceObjBase::Active()
{
    m_bActiveFlag = true;
    SwitchOn("Set");
    OnActive();
}

void CPlaceObjBase::SwitchOn(std::string_view szChild) const
{
    engine::Object* pChild = GetObject().Find(szChild, engine::Need::Optional);
    if (!pChild)
        return;
    pChild->SetActive(false);
    pChild->SetActive(true);
}

void CPlaceObjBase::Play(ePlaceobjAnimationState eState, engine::Callback<void()> eventCallback,
                         engine::Callback<void()> endCallback)
{
    GetObject().Get<CPlaceobjAnimation>()->PlayAnim(eState, std::move(eventCallback), std::move(endCallback));
}

void CPlaceObjBase::Die()
{
    m_bActiveFlag = false;
    Play(ePlaceobjAnimationState::Dead, {}, {*this, &CPlaceObjBase::Release});
}

void CPlaceObjBase::Pause()
{
    m_bPauseFlag = true;
    GetObject().Get<CPlaceobjAnimation>()->StopAnimation();
}

void CPlaceObjBase::Resume()
{
    m_bPauseFlag = false;
    GetObject().Get<CPlaceobjAnimation>()->ResumeAnimation();
    if (m_bActiveFlag)
        OnResume();
}

sFightData CPlaceObjBase::MakeFightData() const
{
    const sMaterielConfig& config = *m_pCurData.pConfig;
    return {.uAttackerUID = m_pCurData.pEntityPlace ? m_pCurData.pEntityPlace->GetUID() : 0,
            .nAttackValue = engine::Random(config.nAttackPowerMin, config.nAttackPowerMax + 1),
            .nAttackValueType = config.nAttackValueType,
            .listBuff = RollBuffs(config.dicAttackBuff)};
}

// --- Those who feel who stands in them

// Somebody has two colliders; the one that feels counts.
static CEntityUnit* UnitOf(const engine::Collider& other)
{
    const auto* pRoot = other.IsTrigger() ? other.GetObject().Get<CUnitRoot>() : nullptr;
    return pRoot ? dynamic_cast<CEntityUnit*>(pRoot->GetEntity()) : nullptr;
}

void CPlaceObj_Collider_Base::OnTriggerStay(engine::Collider& other)
{
    CEntityUnit* pUnit = IsActive() && m_pCurData.pEntityPlace ? UnitOf(other) : nullptr;
    if (!pUnit || std::ranges::count(m_listEntitys, pUnit) > 0)
        return;
    const sCampConfig* pCamp = Table<CCampConfigLoader>().GetConfig(m_pCurData.pEntityPlace->GetCamp());
    if (!pCamp || !pCamp->IsRival(pUnit->GetCamp()))
        return;
    m_listEntitys.emplace_back(pUnit);
    OnEnter();
}

void CPlaceObj_Collider_Base::OnTriggerExit(engine::Collider& other)
{
    if (const CEntityUnit* pUnit = UnitOf(other))
        std::erase_if(m_listEntitys, [pUnit](const auto& pInside) { return pInside == pUnit; });
}

// A blow may change everything: who is in it, and whether there is a place at all.
bool CPlaceObj_Collider_Base::ExAttack()
{
    if (!IsActive() || IsPause())
        return false;
    const engine::Ref<CPlaceObj_Collider_Base> pSelf(this);
    bool bHasStruck = false;
    for (const engine::Ref<CEntityUnit>& pTarget : std::vector(m_listEntitys)) {
        auto* pFight = pTarget && pTarget->GetTransform() ? pTarget->GetPart<CFightPart>() : nullptr;
        if (!pFight || pFight->IsDead())
            continue;
        sFightData data = MakeFightData();
        data.nSunderArmor = m_pCurData.pConfig->nSunderArmor;
        data.v2AttackDir = engine::Normalized(pTarget->GetTransform()->Position() - GetObject().Position());
        if (data.nAttackValue != 0)
            pFight->Hit(data);
        else
            pFight->AddBuff(data);
        bHasStruck = true;
        if (!pSelf)
            return true;
    }
    ShakeCamera(m_pCurData.pConfig->eStrength_Full);
    return bHasStruck;
}

void CPlaceObj_Collider_Once::OnEnter()
{
    if (!m_bHasStruck)
        PlayAttack(&CPlaceObj_Collider_Once::Die);
}

void CPlaceObj_Collider_Once::Strike()
{
    m_bHasStruck = true;
    ExAttack();
}

void CPlaceObj_Collider_TimeBase::OnFrame()
{
    if (!IsActive() || IsPause())
        return;
    m_fTimeCount_Gap += engine::time::Delta();
    if (m_fTimeCount_Gap < m_pCurData.pConfig->fPlaceObjKeepGap)
        return;
    m_fTimeCount_Gap -= m_pCurData.pConfig->fPlaceObjKeepGap;
    OnTimeGapReach();
}

void CPlaceObj_Collider_KeepCount::Strike()
{
    const engine::Ref<CPlaceObj_Collider_KeepCount> pSelf(this);
    if (!ExAttack() || !pSelf)
        return;
    ++m_nAttackCount;
    SwitchOn("Caught");
}

void CPlaceObj_Collider_KeepCount::OnAttackEnd()
{
    if (m_nAttackCount < int32_t(m_pCurData.pConfig->fPlaceObjKeepValue))
        Play(ePlaceobjAnimationState::Idle);
    else
        Die();
}

// Its time runs on while the fight pauses. The last blow comes with its end, though that is a frame late by rounding.
void CPlaceObj_Collider_KeepTime::OnFrame()
{
    if (!IsActive())
        return;
    m_fTimeCount_End += engine::time::Delta();
    if (m_fTimeCount_End < m_pCurData.pConfig->fPlaceObjKeepValue + 1.5f * engine::time::STEP)
        CPlaceObj_Collider_TimeBase::OnFrame();
    else if (!m_bPlayingAttack)
        Die();
}

void CPlaceObj_Collider_KeepTime::OnTimeGapReach()
{
    m_bPlayingAttack = true;
    PlayAttack(&CPlaceObj_Collider_KeepTime::OnAttackEnd);
}

void CPlaceObj_Collider_KeepTime::OnAttackEnd()
{
    m_bPlayingAttack = false;
    Play(ePlaceobjAnimationState::Idle);
}

// --- Explosives

void CPlaceObj_Explode::OnActive()
{
    if (!IsPause() && !m_bHasStruck)
        PlayAttack(&CPlaceObj_Explode::Die);
}

bool CPlaceObj_Explode::ExAttack()
{
    m_bHasStruck = true;
    const glm::vec2 v2Pos = GetObject().Position();
    const float fR = CUnitUtil::TranslateToWorld(float(m_pCurData.pConfig->nAttackRange));
    const eFightStrength eStrength = m_pCurData.pConfig->eStrength_Full;
    CFightUnit{v2Pos, MakeFightData(), sFightUnitShape_Circle{v2Pos, fR}}.ExAttack();
    ShakeCamera(eStrength);
    return true;
}

// --- Thrown

void CFlyObj_PlaceObj::OnActive()
{
    m_pPlaceObj = CPlaceObjBase::Create(GetObject(), m_data.place);
    if (!m_pPlaceObj)
        return Release();
    GetObject().Get<CPlaceobjAnimation>()->PlayAnim(ePlaceobjAnimationState::Fly);
}

void CFlyObj_PlaceObj::OnAchieveEndPos()
{
    GetObject().Get<CPlaceobjAnimation>()->PlayAnim(ePlaceobjAnimationState::Fly_Do, {},
                                                    {*m_pPlaceObj, &CPlaceObjBase::Active});
}
