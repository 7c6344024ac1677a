#include "plots/alive.h"

#include "ai/monster_root.h"

void SetAliveState(int32_t nConfigID, eMonsterAliveState eState)
{
    CMonster* pMonster = CMonster::Find(nConfigID);
    if (!pMonster || pMonster->GetCurAliveStateEnum() == eState)
        return;
    for (int i = 0; pMonster->GetCurAliveStateEnum() != eState && i < int(eMonsterAliveState::End); ++i)
        pMonster->GetCurAliveState()->Exit();
    auto* pRoot = dynamic_cast<CMonsterRoot*>(pMonster->GetMonsterRoot());
    if (pRoot && eState == eMonsterAliveState::Dead) {
        pRoot->ShutDown();
        pRoot->GetFightPart()->RemoveCurTarget();
        pRoot->ActiveByAliveState(); // nobody is seen there any more
    }
}
