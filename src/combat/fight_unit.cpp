#include "combat/fight_unit.h"

#include "combat/fight_part.h"
#include "core/space/geometry.h"
#include "core/space/wayfen.h"
#include "data/camp_config.h"
#include "data/table.h"
#include "entity/entity_system.h"
#include "entity/game_world.h"
#include "entity/scene.h"

#include <glm/geometric.hpp>

namespace {

bool CanBeHit(const CEntityUnit& unit)
{
    const auto* pFight = unit.GetPart<CFightPart>();
    return pFight && !pFight->IsDead() && unit.GetTransform();
}

} // namespace

CFightUnit::Targets FindRivals(const CEntityUnit& unit)
{
    CFightUnit::Targets listRival;
    const CScene* pScene = CGameWorld::ActiveScene();
    const sCampConfig* pCamp = Table<CCampConfigLoader>().GetConfig(unit.GetCamp());
    if (!pScene || !pCamp)
        return listRival;
    for (CEntityUnit* pOther : pScene->GetUnitInScene()) {
        if (pOther != &unit && pCamp->IsRival(pOther->GetCamp()) && CanBeHit(*pOther))
            listRival.emplace_back(pOther);
    }
    return listRival;
}

CFightUnit::Targets CFightUnit::SearchTargetInArea() const
{
    const auto* pAttacker = dynamic_cast<CEntityUnit*>(EntitySystem().GetEntity(m_fightData.uAttackerUID));
    if (!pAttacker)
        return {};
    Targets listTarget = FindRivals(*pAttacker);
    std::erase_if(listTarget, [this](const engine::Ref<CEntityUnit>& pUnit) {
        const glm::vec2 v2Pos = pUnit->GetTransform()->Position();
        return !Touches(v2Pos, pUnit->GetColliderRadius()) || !Wayfen2D::current().CheckLOS(m_v2SpawnPos, v2Pos);
    });
    return listTarget;
}

bool CFightUnit::Touches(glm::vec2 v2Center, float fR) const
{
    if (const auto* pCircle = std::get_if<sFightUnitShape_Circle>(&m_shape))
        return CMathUtil::Circle_Circle_Collision(v2Center, fR, pCircle->v2CircleCenter, pCircle->fR);
    if (const auto* pBox = std::get_if<sFightUnitShape_Rectangle>(&m_shape))
        return CMathUtil::Circle_Rectangle_Collision(v2Center, fR, pBox->v2RectangleCenter, pBox->v2RectangleTopCenter,
                                                     pBox->v2RectangleRightCenter);
    const auto& sector = std::get<sFightUnitShape_Sector>(m_shape);
    return CMathUtil::Circle_Sector_Collision(v2Center, fR, sector.v2SectorCenter, sector.v2SectorLookAt,
                                              sector.fAngle);
}

// A blow may change everything: whoever is still to be hit may be gone by then.
void CFightUnit::ExAttack(const Targets& listTarget) const
{
    sFightData data = m_fightData;
    for (const engine::Ref<CEntityUnit>& pTarget : listTarget) {
        if (!pTarget || !CanBeHit(*pTarget))
            continue;
        data.v2AttackDir = engine::Normalized(pTarget->GetTransform()->Position() - m_v2SpawnPos);
        pTarget->GetPart<CFightPart>()->Hit(data);
    }
}

void CFightUnit::ExAddBuff() const
{
    for (const engine::Ref<CEntityUnit>& pTarget : SearchTargetInArea()) {
        if (pTarget && CanBeHit(*pTarget))
            pTarget->GetPart<CFightPart>()->AddBuff(m_fightData);
    }
}
