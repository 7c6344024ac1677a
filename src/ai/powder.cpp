#include "ai/powder.h"

#include "ai/monster_root.h"
#include "core/space/wayfen.h"
#include "engine/object/register.h"
#include "entity/game_world.h"

#include <glm/geometric.hpp>

static const engine::Registered<CFlyObj_Powder> s_powder;

void CFlyObj_Powder::Light(const CMonsterRoot& dead)
{
    const sBehaviorTuning::sBlast& blast = dead.GetBehaviorData().Tuning().Dead_Blast;
    if (blast.nRadius == 0)
        return;
    Data data{{.v2SpawnPos = dead.GetObject().Position()}};
    data.fightData = dead.MakeFightData(blast.nAttackIndex);
    data.fR = ToWorld(blast.nRadius);
    data.fChargeTime = blast.fChargeTime;
    CFlyObj_Powder* pPowder = Launch<CFlyObj_Powder>(blast.szTemplate, data);
    if (pPowder && dead.IsPause()) // poison has no patience
        pPowder->Hold();
}

void CFlyObj_Powder::Explode()
{
    ShakeCamera(m_data.fightData.eStrength);
    LightOthers();
    CFlyObj_PenhuoguaiShell::Explode();
}

void CFlyObj_Powder::LightOthers() const
{
    const glm::vec2 v2Pos = GetObject().Position();
    const auto isLit = [&](const CMonster& monster) {
        const auto* pRoot = dynamic_cast<const CMonsterRoot*>(monster.GetMonsterRoot());
        if (!pRoot)
            return false;
        const sBehaviorTuning::sBlast& blast = pRoot->GetBehaviorData().Tuning().Dead_Blast;
        return blast.nRadius != 0 && blast.bCatches &&
               glm::distance(pRoot->GetObject().Position(), v2Pos) <= m_data.fR &&
               Wayfen2D::current().CheckLOS(v2Pos, pRoot->GetObject().Position());
    };
    std::vector<engine::Ref<CMonster>> listLit;
    for (CMonster* pMonster : CGameWorld::Active()->GetCurScene()->GetEntities<CMonster>()) {
        if (isLit(*pMonster))
            listLit.emplace_back(pMonster);
    }
    for (const engine::Ref<CMonster>& pMonster : listLit) {
        if (pMonster)
            pMonster->GetPart<CFightPart_Monster>()->DeadSelf();
    }
}
