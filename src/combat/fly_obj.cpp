#include "combat/fly_obj.h"

#include "character/audio_component.h"
#include "combat/fight_part.h"
#include "combat/fight_unit.h"
#include "core/space/geometry.h"
#include "core/space/wayfen.h"
#include "data/monster_config.h"
#include "data/table.h"
#include "engine/app/time.h"
#include "engine/object/register.h"
#include "engine/object/template.h"
#include "entity/entity_system.h"
#include "entity/game_world.h"

#include <glm/trigonometric.hpp>

engine::Object* CFlyObj::Make(std::string_view szTemplate)
{
    const CScene* pScene = CGameWorld::ActiveScene();
    const auto pTemplate = pScene ? engine::FindAsset<engine::Template>(szTemplate) : nullptr;
    return pTemplate ? &pTemplate->Instantiate(pScene->GetSceneGameObjRoot()) : nullptr;
}

void CFlyObj::Create(const sFlyObjData& data)
{
    m_way = data;
    m_fRealFlyDist = data.fFlyDist;
    m_v2EndPos = data.v2SpawnPos + data.v2Dir * data.fFlyDist;
    m_v2LastPos = m_v2CurPos = data.v2SpawnPos;
    GetObject().SetPosition(data.v2SpawnPos);
    GetObject().SetRotation(glm::degrees(std::atan2(data.v2Dir.y, data.v2Dir.x)));
    if (IsStoppedByWalls())
        StopAtWall();
}

// A little before it.
void CFlyObj::StopAtWall()
{
    constexpr float GAP = 0.05f;
    const float fFree = Wayfen2D::current().ShotReach(m_way.v2SpawnPos, m_way.v2Dir, m_way.fFlyDist);
    if (fFree == m_way.fFlyDist)
        return;
    m_fRealFlyDist = std::max(0.0f, fFree - GAP);
    m_v2EndPos = m_way.v2SpawnPos + m_way.v2Dir * m_fRealFlyDist;
}

void CFlyObj::Active()
{
    m_bIsActive = true;
    OnActive();
}

void CFlyObj::OnFrame()
{
    if (!m_bIsActive)
        return;
    if (m_bAchieve)
        return AchieveEndPos();
    const float fStep = m_way.fFlySpeed * engine::time::Delta();
    m_fFlyDistanceCount += fStep;
    const bool bIsAtEnd = m_fFlyDistanceCount >= m_fRealFlyDist;
    m_v2LastPos = GetObject().Position();
    m_v2CurPos = bIsAtEnd ? m_v2EndPos : m_v2LastPos + m_way.v2Dir * fStep;
    GetObject().SetPosition(m_v2CurPos);
    m_bAchieve = bIsAtEnd;
    OnUpdate();
}

void CFlyObj::AchieveEndPos()
{
    m_bIsActive = false;
    m_way.onAchieveCallback();
    OnAchieveEndPos();
}

// --- Shots

static const sMonsterConfig* ConfigOf(const CEntityUnit& unit)
{
    return Table<CMonsterConfigLoader>().GetConfig(unit.GetConfigID());
}

bool IsWeakAgainst(const sFightData& data, const CEntityUnit& unit)
{
    const sMonsterConfig* pConfig = ConfigOf(unit);
    if (!pConfig)
        return false;
    const int32_t* pGain = pConfig->dicDefenseGainValue.Find(data.nAttackValueType);
    const int32_t nGain = std::min(pConfig->nDefenseOriginalValue, 0) + (pGain ? *pGain : 0);
    return data.nSunderArmor < pConfig->nArmor || nGain < 0;
}

bool IsImmuneTo(const sFightData& data, const CEntityUnit& unit)
{
    const sMonsterConfig* pConfig = ConfigOf(unit);
    return pConfig && pConfig->GetDefense(data.nAttackValueType) <= -100;
}

void CFlyObj_Ammo::OnActive()
{
    if (const auto* pAttacker = EntitySystem().GetEntity<CEntityUnit>(m_data.fightData.uAttackerUID))
        m_listEnemy = FindRivals(*pAttacker);
    if (auto* pAnimation = GetObject().Get<CAmmoAnimation>())
        pAnimation->PlayAnim(eAmmoAnimationState::Fly);
    if (auto* pAudio = GetObject().Get<CAudioComponent_Ammo>())
        pAudio->ExPlayAudio(pAudio->szAudio_Start);
}

void CFlyObj_Ammo::OnUpdate()
{
    for (const engine::Ref<CEntityUnit>& pEnemy : m_listEnemy) {
        if (pEnemy && Touches(*pEnemy))
            return HitUnit(*pEnemy);
    }
}

// All that it passed in this step. Most are far away, which is cheap to see.
bool CFlyObj_Ammo::Touches(const CEntityUnit& unit) const
{
    constexpr float FAR = 2;
    if (!unit.GetTransform())
        return false;
    const glm::vec2 v2Pos = unit.GetTransform()->Position();
    const glm::vec2 v2Step = m_v2CurPos - m_v2LastPos;
    const glm::vec2 v2Middle = m_v2LastPos + v2Step / 2.0f;
    if (glm::distance(v2Pos, v2Middle) > glm::length(v2Step) / 2 + FAR)
        return false;
    const auto* pFight = unit.GetPart<CFightPart>();
    if (!pFight || pFight->IsDead())
        return false;
    const float fHalfWidth = CUnitUtil::TranslateToWorld(float(m_nAttackWidth));
    if (v2Step == glm::vec2())
        return CMathUtil::Circle_Circle_Collision(v2Pos, unit.GetColliderRadius(), m_v2CurPos, fHalfWidth);
    const glm::vec2 v2Side = glm::normalize(glm::vec2(v2Step.y, -v2Step.x)) * fHalfWidth;
    return CMathUtil::Circle_Rectangle_Collision(v2Pos, unit.GetColliderRadius(), v2Middle, m_v2CurPos,
                                                 v2Middle + v2Side);
}

void CFlyObj_Ammo::HitUnit(CEntityUnit& unit)
{
    m_bHitTarget = true;
    Achieve();
    if (auto* pAudio = GetObject().Get<CAudioComponent_Ammo>(); pAudio && ConfigOf(unit))
        pAudio->ExPlayAudio(IsWeakAgainst(m_data.fightData, unit) ? pAudio->szAudio_Hit_Weak
                                                                  : pAudio->szAudio_Hit_Normal);
    unit.GetPart<CFightPart>()->Hit(m_data.fightData);
}

void CFlyObj_Ammo::OnAchieveEndPos()
{
    if (auto* pAudio = GetObject().Get<CAudioComponent_Ammo>(); pAudio && !m_bHitTarget)
        pAudio->ExPlayAudio(pAudio->szAudio_Miss);
    auto* pAnimation = GetObject().Get<CAmmoAnimation>();
    if (!pAnimation)
        return Release();
    pAnimation->PlayAnim(m_bHitTarget ? eAmmoAnimationState::Attack_Do : eAmmoAnimationState::Miss, {},
                         {*this, &CFlyObj_Ammo::Release});
}

void Register(engine::ClassOf<CFlyObj_Ammo>& c)
{
    c.Field("width", &CFlyObj_Ammo::m_nAttackWidth);
}
static const engine::Registered<CFlyObj_Ammo> s_ammo;
