/*
 * Describes the monster and NPC tables column by column and joins the second to the first. Both
 * constructors call Describe for the shared columns, and the NPC one then adds its own. Once the
 * NPC table is read, OnTableRead passes its rows to the monster loader, which takes in those whose
 * ids it lacks. OrganizeConnectConfig fetches spawn positions from the scenes' data, so that data
 * has to be there before it runs.
 */
#include "data/monster_config.h"

#include "data/columns.h"
#include "data/game_data_center.h"
#include "data/scene_config.h"

namespace {

using M = sMonsterConfig;

// The columns that monsters and NPCs share.
template <class R>
void Describe(const ColumnsOf<R>& column, std::string_view szDefenseError)
{
    // The members are named through sMonsterConfig. A pointer to a member of a base also works on
    // a derived class, so the same lines serve sNpcConfig rows.
    column("Id", &M::nID);
    column("Type", &M::nType);
    column.Text("Name", &M::nStringName, &M::szStringName);
    column.Text("Desc", &M::nStringDesc, &M::szStringDesc);
    column("HP", &M::nHP);
    column("WalkSpeed", &M::nWalkSpeed);
    column("RunSpeed", &M::nRunSpeed);
    column("AttackValue_1", &M::nAttackValue_1);
    column("AttackType_1", &M::nAttackType_1);
    column("ReduceEndurance_1", &M::nReduceEndurance_1);
    column("AttackStrength_1", &M::eStrength_1);
    column("AttackValue_2", &M::nAttackValue_2);
    column("AttackType_2", &M::nAttackType_2);
    column("ReduceEndurance_2", &M::nReduceEndurance_2);
    column("AttackStrength_2", &M::eStrength_2);
    column("AttackValue_3", &M::nAttackValue_3);
    column("AttackType_3", &M::nAttackType_3);
    column("ReduceEndurance_3", &M::nReduceEndurance_3);
    column("AttackStrength_3", &M::eStrength_3);
    column("BelongScene", &M::nBelongScene, eGameConfigType::Scene);
    column("Drop_Random", &M::listDropRandom, eGameConfigType::DropRandom);
    column("Drop_Type", &M::listDropType, eGameConfigType::DropType);
    column("DefenseOrginalValue", &M::nDefenseOriginalValue);
    // An entry that isn't one is told and left out.
    column("DefenseGainValue", "key=value joined by |", [szDefenseError](R& row, CCell& cell) {
        // "1=-20|3=50" stores -20 under 1 and 50 under 3. With nDefenseOriginalValue 10,
        // GetDefense(1) then gives -10 and GetDefense(2) stays at 10. A key named twice keeps its
        // last value, because Set overwrites. A key or value that isn't a number gives false
        // instead of being skipped.
        return EachPart(cell.szText, '|', [&](std::string_view szPart) {
            const auto pair = SplitPair(szPart);
            int32_t nType = 0;
            int32_t nValue = 0;
            if (!pair)
                cell.Tell(fmt::format("{}{}", szDefenseError, cell.Key()));
            else if (!ParseNumber(pair->first, nType) || !ParseNumber(pair->second, nValue))
                return false;
            else
                row.dicDefenseGainValue.Set(nType, nValue);
            return true;
        });
    });
    column("Armor", &M::nArmor);
    column("Camp", &M::nCamp, eGameConfigType::Camp);
    column("BelongGroup", &M::nBelongGroup);
    column("ObserveGroup", &M::listOberserGroup);
    column("DeadAction", &M::listDeadAction, eGameConfigType::Action);
    column("StayDeadBody", &M::bStayDeadBody);
    column("AliveTrigger", &M::listAliveTrigger, eGameConfigType::AliveTrigger);
    column("DefaultDead", &M::bDefaultDead);
    column("DynamicRespawn", &M::bDynamicRespawn);
    column.Range("TalkArray_Walk", &M::listTalk_Walk, eContent::Text);
    column.Range("TalkArray_Talk", &M::listTalk_Talk, eContent::Text);
    column.Range("TalkArray_Warning", &M::listTalk_Warning, eContent::Text);
    column.Range("TalkArray_Attack", &M::listTalk_Attack, eContent::Text);
    column.Range("TalkArray_Flee", &M::listTalk_Flee, eContent::Text);
    column.Range("TalkArray_Follow", &M::listTalk_Follow, eContent::Text);
    column.Range("TalkArray_QuitFight", &M::listTalk_QuitFight, eContent::Text);
}

} // namespace

CMonsterConfigLoader::CMonsterConfigLoader()
    : CConfigTable({.szName = "Monster.csv", .szRowError = "怪物配置表配置出错，id = "})
{
    // The reader of DefenseGainValue keeps a view of this text, not a copy, so it must outlive the
    // constructor, as a literal does.
    Describe(ColumnsOf<sMonsterConfig>(m_listColumn), "怪物表 DefenseValue出错:");
}

std::vector<const sMonsterConfig*> CMonsterConfigLoader::GetGroupConfig(int32_t nGroupID) const
{
    // 0 is the default of nBelongGroup and means no group. Without the first test, asking for
    // group 0 would return every ungrouped row as if they fought together.
    return Select([&](const sMonsterConfig& row) { return nGroupID != 0 && row.nBelongGroup == nGroupID; });
}

void CMonsterConfigLoader::InsertConfig(std::span<sNpcConfig* const> listNpc)
{
    for (sNpcConfig* pNpc : listNpc) {
        // The test only finds ids that are already in this table, so the monsters' own rows have
        // to be in before the NPCs come.
        if (PlaceOf(pNpc->nID) == NONE)
            Put(pNpc->nID, *pNpc);
    }
}

void CMonsterConfigLoader::OrganizeConnectConfig()
{
    const auto* pSceneLoader = Source().dataCenter.Get<CSceneConfigLoader>();
    for (sMonsterConfig* pMonster : m_listConfig) {
        const sSceneConfig* pScene = pSceneLoader->GetConfig(pMonster->nBelongScene);
        // A missing scene, a scene without data and a monster that the data doesn't list all end
        // in null here, and v2SpawnPos keeps its value, (0, 0) by default.
        if (const auto* pData =
                pScene && pScene->pSceneData ? pScene->pSceneData->GetMonsterData(pMonster->nID) : nullptr)
            pMonster->v2SpawnPos = pData->v2Pos;
    }
}

CNpcConfigLoader::CNpcConfigLoader()
    : CConfigTable({.szName = "NPC.csv",
                    .szRowError = "NPC配置表配置错误，id = ",
                    .szNotFound = "CNPCConfigLoader sNpcConfig = null,id=",
                    .bSkipZero = true})
{
    using R = sNpcConfig;
    const ColumnsOf<R> column(m_listColumn);
    Describe(column, "npc表 DefenseValue出错:");
    column("Icon_Head", &R::szIcon_Head, eContent::Sprite);
    column("Icon_HeadBody", &R::szIcon_HeadBody, eContent::Sprite);
    column("ShowInSmallmap", &R::bShowInSmallmap);
    column("CanShowTalk", &R::bCanShowTalk);
}

void CNpcConfigLoader::OnTableRead()
{
    // The monster loader must be in the data center by now, since the result is used at once.
    Source().dataCenter.Get<CMonsterConfigLoader>()->InsertConfig(m_listConfig);
}

static const RegisteredLoader<CMonsterConfigLoader> s_monster;
static const RegisteredLoader<CNpcConfigLoader> s_npc;
