#include "creatures/brood.h"

#include "creatures/summon.h"

int32_t CBrood::Count()
{
    std::erase_if(m_listMonster, [](const auto& pMonster) { return !pMonster || pMonster->IsDead(); });
    return int32_t(m_listMonster.size());
}

void CBrood::Add(int32_t nConfigID, std::string_view szTemplate, const CMonsterRoot& nest)
{
    const CMonsterRoot* pMade = Summon(nConfigID, szTemplate, nest.GetObject().Position(), nest);
    if (!pMade)
        return;
    m_listMonster.push_back(pMade->GetMonster());
    if (const int32_t nGroup = nest.GetMonster()->GetConfig().nBelongGroup) {
        pMade->GetFightPart()->InsertOberserGroup(nGroup);
        pMade->GetFightPart()->SetBelongGroup(nGroup);
    }
}
