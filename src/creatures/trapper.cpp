#include "creatures/trapper.h"

#include "creatures/summon.h"

void Register(engine::ClassOf<CFlyObj_TrapCarrier>& c)
{
    c.Field("flying", &CFlyObj_TrapCarrier::m_pFlying);
    c.Field("landed", &CFlyObj_TrapCarrier::m_pLanded);
}

// It goes with whoever got up from it.
void CFlyObj_TrapCarrier::OnFrame()
{
    if (m_pLanded)
        CFlyObj::OnFrame();
    else
        Release();
}

void CFlyObj_TrapCarrier::OnDestroyed()
{
    if (m_pMonster)
        m_pMonster->Release();
}

void CFlyObj_TrapCarrier::OnAchieveEndPos()
{
    GetObject().SetRotation(0);
    m_pFlying->SetActive(false);
    m_pLanded->SetActive(true);
    const CMonsterRoot* pRoot = Summon(GetMonsterConfigID(), *m_pLanded);
    if (!pRoot)
        return Release();
    m_pMonster = pRoot->GetMonster();
}
