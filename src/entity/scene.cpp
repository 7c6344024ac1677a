#include "entity/scene.h"

#include "core/event/listen.h"
#include "data/activity_config.h"
#include "data/fields/scene.h"
#include "data/table.h"
#include "engine/object/template.h"
#include "entity/game_world.h"
#include "entity/part_needs.h"
#include "entity/played.h"
#include "script/action_group.h"

static const CWorldBuildStep s_step(eWorldBuild::Scene, [](CGameWorld& world) {
    for (const sSceneConfig* pConfig : Table<CSceneConfigLoader>().GetAllConfig()) {
        sEntitySceneBuild build(pConfig->nID);
        build.pGameWorld = &world;
        CScene::create(build);
    }
});

CScene* CScene::create(const sEntitySceneBuild& build)
{
    return build.pGameWorld ? Make<CScene>(build) : nullptr;
}

bool CScene::OnCreate(const sEntityBaseBuild& build)
{
    m_pConfig = Table<CSceneConfigLoader>().GetConfig(build.nConfigID);
    if (!m_pConfig)
        return false;
    static_cast<const sEntitySceneBuild&>(build).pGameWorld->InsertScene(*this);
    EntitySystem().AddEntityMgr(CEntitySystem::Scene, GetUID(), *this);
    BindPart(ScenePart_FogPart);
    Restore(*this, &sDBGameWorld::list_DBScene, [](sDBScene&) {});
    EnterSave();
    return true;
}

// The player's current character is no entity of the place.
void CScene::OnRelease()
{
    for (const auto& pEntity : std::exchange(m_listEntity, {})) {
        if (pEntity)
            pEntity->Release();
    }
    if (m_pGameObj)
        m_pGameObj->DestroyNow();
}

// --- Coming and going

bool CScene::Enter(int32_t nPlayerSpawnPointID)
{
    CGameWorld* pWorld = CGameWorld::Active();
    engine::Object* pSceneRoot = pWorld ? pWorld->GetSceneRoot() : nullptr;
    const auto pTemplate = engine::FindAsset<engine::Template>(m_pConfig->szTemplate);
    if (!pSceneRoot || !pTemplate || !CEntityBase::Active())
        return false;
    for (CEntityWorld* pEntity : GetEntities())
        pEntity->Active();
    RefreshByGameTime();
    RefreshByActivity();
    m_pGameObj = pTemplate->Instantiate(pSceneRoot); // its marks show those who are awake now
    const bool bFirstTime = !IsReached();
    if (CDirector* pDirector = Played::Director(); pDirector && bFirstTime && IsHome())
        pDirector->AutoSave(); // who leaves during the scene that begins now comes back to its beginning
    SetPropNum(CPropValue::Original, SceneField_IsReached, 1);
    for (const int32_t nAction : bFirstTime ? m_pConfig->listFirstAction : std::vector<int32_t>())
        CActionFactory::ExAction(nAction, GetUID());
    Fire<eMSG::Game_Character_Enter_Scene>({GetConfigID(), nPlayerSpawnPointID, bFirstTime});
    return true;
}

void CScene::Leave()
{
    CEntityBase::DisActive();
    for (CEntityWorld* pEntity : GetEntities()) {
        pEntity->DisActive();
        if (!pEntity->CanSaveToDB())
            pEntity->Release();
    }
    std::erase_if(m_listEntity, [](const auto& pEntity) { return !pEntity; });
    if (m_pGameObj)
        m_pGameObj->DestroyNow();
    Fire<eMSG::Game_Character_Exit_Scene>({GetConfigID()});
    Fire<eMSG::Game_Joystick_Move_Reset>();
    Fire<eMSG::Game_Joystick_Attack_Reset>();
}

// --- What grows back

void CScene::RefreshByGameTime()
{
    const auto* pClock = Played::DirectorPart<IClockPart>();
    if (!pClock)
        return;
    const int32_t nNow = pClock->GetGameMinutes();
    const int32_t nGap = m_pConfig->nRefreshSceneGap;
    if (nNow < GetPropNum(CPropValue::Original, SceneField_RefreshSceneTime) + nGap)
        return;
    for (CEntityWorld* pEntity : GetEntities())
        pEntity->RefreshByScene();
    Fire<eMSG::Game_Scene_Refresh>({GetConfigID()});
    SetPropNum(CPropValue::Original, SceneField_RefreshSceneTime, nGap == 0 ? nNow : nNow / nGap * nGap);
}

void CScene::RefreshByActivity()
{
    const CActivityConfigLoader& activity = Table<CActivityConfigLoader>();
    if (!activity.HaveActivity())
        return;
    for (CEntityWorld* pEntity : GetEntities())
        pEntity->RefreshByActivity(activity.GetActivityID());
}

// --- Questions

bool CScene::IsReached() const
{
    return GetPropNum(CPropValue::Original, SceneField_IsReached) == 1;
}

// A place is on the map from the start, once it was reached, and when the place before it was.
bool CScene::CanShowInMap() const
{
    if (m_pConfig->bIsDefaultOpen || IsReached())
        return true;
    const CGameWorld* pWorld = CGameWorld::Active();
    const CScene* pBefore = pWorld && m_pConfig->nPreSceneID != 0 ? pWorld->GetScene(m_pConfig->nPreSceneID) : nullptr;
    return pBefore && pBefore->IsReached();
}

std::vector<CEntityUnit*> CScene::GetUnitInScene() const
{
    std::vector<CEntityUnit*> listUnit = GetEntities<CEntityUnit>();
    const CGameWorld* pWorld = CGameWorld::Active();
    CCharacter* pCharacter = Played::Character();
    if (pCharacter && pWorld && pWorld->GetCurScene() == this)
        listUnit.push_back(pCharacter);
    return listUnit;
}
