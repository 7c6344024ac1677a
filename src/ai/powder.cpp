#include "ai/powder.h"

#include "ai/monster_root.h"
#include "engine/object/register.h"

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
