#include "combat/fight_part.h"
#include "core/text/language_mgr.h"
#include "data/materiel_config.h"
#include "data/table.h"
#include "entity/monster.h"
#include "entity/played.h"
#include "entity/scene_obj_state.h"
#include "parts/drawing_part.h"
#include "parts/pack_part.h"
#include "parts/task_part.h"
#include "script/condition_group.h"

#include <cmath>
#include <set>

namespace {

using Kind = sConditionConfig::eConditionType;

enum eText : int32_t { NotEnough = 40001, NotLearned = 5012, And = 5342 };

// Things that the director has to hold.
class CCondition_Materiel : public CCondition {
public:
    bool Judge(const sConditionConfig& config, std::string& szReason, float fCount) const override
    {
        const auto* pPack = Played::DirectorPart<CPackPart_Director>();
        const sMaterielConfig* pMateriel = MaterielOf(config);
        if (!pMateriel || !pPack)
            return false;
        if (IsEnough(config, *pPack, fCount))
            return true;
        // With what else is missing: who gets the one thing would be sent for the next.
        std::set<std::string> setName{pMateriel->szStringName};
        std::string szNames = pMateriel->szStringName;
        for (const sConditionConfig* pRow : Table<CConditionConfigLoader>().GetConditionList(config.nGroupID)) {
            const sMaterielConfig* pOther = pRow->eType == Kind::Materiel ? MaterielOf(*pRow) : nullptr;
            if (pOther && !IsEnough(*pRow, *pPack, fCount) && setName.insert(pOther->szStringName).second)
                szNames += TextOf(And) + pOther->szStringName;
        }
        szReason = TextOf(NotEnough, szNames);
        return false;
    }
    void Execute(const sConditionConfig& config, float fCount) const override
    {
        const auto data = config.bDestroy ? config.GetConfig<sConditionConfig::sConditionMateriel>() : std::nullopt;
        auto* pPack = Played::DirectorPart<CPackPart_Director>();
        if (!data || !pPack)
            return;
        const ePackType ePack = pPack->GetPackOf(data->nMaterielID, data->ePack);
        const int32_t nNeeded = Needed(*data, fCount);
        if (pPack->GetMaterielNum(ePack, data->nMaterielID) >= nNeeded)
            pPack->RemoveMateriel(ePack, data->nMaterielID, nNeeded);
    }

private:
    static const sMaterielConfig* MaterielOf(const sConditionConfig& config)
    {
        const auto data = config.GetConfig<sConditionConfig::sConditionMateriel>();
        return data ? Table<CMaterielConfigLoader>().GetConfig(data->nMaterielID, 0) : nullptr;
    }
    static bool IsEnough(const sConditionConfig& config, const CPackPart_Director& pack, float fCount)
    {
        const auto data = config.GetConfig<sConditionConfig::sConditionMateriel>();
        const ePackType ePack = pack.GetPackOf(data->nMaterielID, data->ePack);
        return pack.GetNumFor(config) >= NeededSoFar(config, pack, data->nMaterielID, ePack, fCount);
    }
    static int32_t Needed(const sConditionConfig::sConditionMateriel& data, float fCount)
    {
        return int32_t(std::ceil(float(data.nNum) * fCount));
    }
    // With what earlier rows of the group want of the same.
    static int32_t NeededSoFar(const sConditionConfig& config, const CPackPart_Director& pack, int32_t nMaterielID,
                               ePackType ePack, float fCount)
    {
        int32_t nNeeded = 0;
        for (const sConditionConfig* pRow : Table<CConditionConfigLoader>().GetConditionList(config.nGroupID)) {
            const auto row =
                pRow->eType == Kind::Materiel ? pRow->GetConfig<sConditionConfig::sConditionMateriel>() : std::nullopt;
            if (row && row->nMaterielID == nMaterielID && pack.GetPackOf(nMaterielID, row->ePack) == ePack)
                nNeeded += Needed(*row, fCount);
            if (pRow == &config)
                break;
        }
        return nNeeded;
    }
};

class CCondition_Blueprint : public CCondition {
public:
    bool Judge(const sConditionConfig& config, std::string& szReason, float) const override
    {
        const auto data = config.GetConfig<sConditionConfig::sConditionDrawing>();
        const auto* pMateriel = data ? Table<CMaterielConfigLoader>().GetConfig(data->nDrawingID, 0) : nullptr;
        const auto* pDrawing = Played::DirectorPart<CDrawingPart>();
        if (!pMateriel || !pDrawing)
            return false;
        szReason = TextOf(NotLearned, pMateriel->szStringName);
        return pDrawing->HasDrawing(data->nDrawingID);
    }
};

// Most kinds only ask whether something is so.
template <class Data, bool (*IS_SO)(const Data&)>
class CConditionThat : public CCondition {
public:
    bool Judge(const sConditionConfig& config, std::string&, float) const override
    {
        const auto data = config.GetConfig<Data>();
        return data && IS_SO(*data);
    }
};

bool IsFinished(const sConditionConfig::sConditionTask& data)
{
    const auto* pTasks = Played::DirectorPart<CTaskPart>();
    return pTasks && pTasks->IsFinishTask(data.nTaskID);
}
bool IsInState(const sConditionConfig::sConditionSceneObjState& data)
{
    return IsSceneObjIn(data.nConfigID, data.nStateID);
}
bool IsAtEnd(const sConditionConfig::sConditionSceneObjStateEnd& data)
{
    return IsSceneObjIn(data.nConfigID, SCENE_OBJ_END_STATE);
}
using CCondition_Task = CConditionThat<sConditionConfig::sConditionTask, IsFinished>;
using CCondition_SceneObjState = CConditionThat<sConditionConfig::sConditionSceneObjState, IsInState>;
using CCondition_SceneObjEndState = CConditionThat<sConditionConfig::sConditionSceneObjStateEnd, IsAtEnd>;

class CCondition_MonsterAlive : public CCondition {
public:
    bool Judge(const sConditionConfig& config, std::string& szReason, float) const override
    {
        const auto data = config.GetConfig<sConditionConfig::sConditionMonsterAlive>();
        const CMonster* pUnit = data ? CMonster::Find(data->nConfigID) : nullptr;
        const auto* pFight = pUnit ? pUnit->GetPart<CFightPart>() : nullptr;
        if (!pFight)
            return false;
        if (pFight->IsDead() != data->bAlive)
            return true;
        szReason = TextOf(config.nFailReason);
        return false;
    }
};

const CConditionKind<CCondition_Materiel> s_materiel(Kind::Materiel);
const CConditionKind<CCondition_Blueprint> s_drawing(Kind::Drawing);
const CConditionKind<CCondition_Task> s_task(Kind::Task);
const CConditionKind<CCondition_MonsterAlive> s_monsterAlive(Kind::MonsterAlive);
const CConditionKind<CCondition_SceneObjState> s_sceneObjState(Kind::SceneObjState);
const CConditionKind<CCondition_SceneObjEndState> s_sceneObjStateEnd(Kind::SceneObjStateEnd);

} // namespace
