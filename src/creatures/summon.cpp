#include "creatures/summon.h"

#include "combat/fly_obj.h"
#include "entity/game_world.h"

// While they are let go, one after the other, nobody is held any more who comes just then.
static void HoldWithAll(CMonsterRoot& root, const CScene& scene)
{
    const CMonsterRoot* pHeld = nullptr;
    for (const CMonster* pOther : scene.GetEntities<CMonster>()) {
        const auto* pOtherRoot = dynamic_cast<const CMonsterRoot*>(pOther->GetMonsterRoot());
        if (!pOtherRoot || pOtherRoot == &root)
            continue;
        if (!pOtherRoot->IsPause())
            return;
        pHeld = pOtherRoot;
    }
    if (pHeld)
        root.HoldLike(*pHeld);
}

CMonsterRoot* Summon(int32_t nConfigID, engine::Object& figure, const sPartrolData* pPartrol)
{
    auto* pRoot = figure.GetBelow<CMonsterRoot>();
    sEntityMonsterBuild build(nConfigID);
    build.bSaveToDB = false;
    build.pScene = CGameWorld::ActiveScene();
    CMonster* pMonster = pRoot && build.pScene ? CMonster::create(build) : nullptr;
    if (!pMonster)
        return nullptr;
    pMonster->Active();
    pMonster->BindGameObj(&figure);
    pMonster->BindMonsterRoot(pRoot);
    pRoot->AttachEntity(pMonster);
    auto* pData = pRoot->GetObject().GetBelow<CMonsterBehaviorData>();
    if (pData && pPartrol)
        pData->partrol = *pPartrol;
    pRoot->Create();
    HoldWithAll(*pRoot, *build.pScene);
    return pRoot;
}

CMonsterRoot* Summon(int32_t nConfigID, std::string_view szTemplate, glm::vec2 v2Pos, const sPartrolData& partrol)
{
    engine::Object* pFigure = CFlyObj::Make(szTemplate);
    if (!pFigure)
        return nullptr;
    pFigure->SetPosition(v2Pos);
    CMonsterRoot* pRoot = Summon(nConfigID, *pFigure, &partrol);
    if (!pRoot)
        pFigure->Destroy();
    return pRoot;
}

CMonsterRoot* Summon(int32_t nConfigID, std::string_view szTemplate, glm::vec2 v2Pos, const CMonsterRoot& summoner)
{
    return Summon(nConfigID, szTemplate, v2Pos, PartrolRound(summoner));
}

sPartrolData PartrolRound(const CMonsterRoot& summoner)
{
    sPartrolData partrol = summoner.GetBehaviorData().partrol;
    partrol.eType = ePartrolType::Area;
    partrol.bLookAt = false;
    partrol.v2QuitFightPos = summoner.GetObject().Position();
    return partrol;
}
