#include "entity/game_world.h"

#include "core/platform/account_util.h"
#include "core/platform/attribution.h"
#include "core/ui/ui_mgr.h"
#include "data/furniture_config.h"
#include "data/table.h"
#include "data/world_config.h"
#include "engine/app/log.h"
#include "engine/app/time.h"
#include "entity/director.h"
#include "entity/materiel.h"
#include "entity/played.h"
#include "entity/scene.h"
#include "entity/world_update.h"
#include "script/action_group.h"
#include "script/plot.h"

namespace {

constexpr int32_t HOME_SPAWN_POINT = 999; // of every return
constexpr int32_t FOREST = 4;

template <class Record>
void RecordDBIDs(IWorldSave& save, const std::vector<Record>& listRecord)
{
    for (const Record& record : listRecord)
        save.RecordDBID(record.nDBID);
}

// Those of a kind that are saved, each as its record.
template <class Record, class Test>
void ExportKind(CEntitySystem::eEntityMgrType eKind, std::vector<Record>& listRecord, Test test)
{
    for (const auto& [nKey, pEntity] : EntitySystem().GetAllEntityMgr(eKind)) {
        if (pEntity->CanSaveToDB() && test(*pEntity))
            pEntity->OnExportDataToDB(&listRecord.emplace_back());
    }
}

template <class Record>
void ExportKind(CEntitySystem::eEntityMgrType eKind, std::vector<Record>& listRecord)
{
    ExportKind(eKind, listRecord, [](const CEntityBase&) { return true; });
}

} // namespace

CGameWorld* CGameWorld::Active()
{
    const CClientGlobal* pGlobal = CClientGlobal::Instance();
    const CGameWorldSystem* pSystem = pGlobal ? pGlobal->GetGameWorldSystem() : nullptr;
    return pSystem ? dynamic_cast<CGameWorld*>(pSystem->GetCurActiveWorld()) : nullptr;
}

CScene* CGameWorld::ActiveScene()
{
    const CGameWorld* pWorld = Active();
    return pWorld ? pWorld->GetCurScene() : nullptr;
}

std::array<CGameWorld::BuildStep, size_t(eWorldBuild::End)>& CGameWorld::BuildSteps()
{
    static std::array<BuildStep, size_t(eWorldBuild::End)> steps{};
    return steps;
}

// --- Building

bool CGameWorld::OnActive(bool bReBuild, eGameDiffculty eDiffculty)
{
    IWorldSave* pWorldSave = CEntitySystem::GetWorldSave();
    if (pWorldSave)
        pWorldSave->ResetDBID();
    m_fSavedTime = engine::time::Now();
    const auto pDB = bReBuild || !pWorldSave || NeedRebuild() ? MakeNewDB(eDiffculty) : pWorldSave->Load();
    if (!pDB)
        return false;
    if (pDB->list_DBScene.size() > 0 && !pDB->pDBDirector) {
        engine::log::Error("CGameWorld OnActive error : the save has no director");
        return false; // a new one would take the place of all that the player had
    }
    CreateGameWorld(*pDB);
    return EnterGameWorld();
}

// Only when there is no save, or when another player's was really read.
bool CGameWorld::NeedRebuild()
{
    IWorldSave& save = *CEntitySystem::GetWorldSave();
    if (!save.IsDBExist())
        return true;
    const auto nUserID = save.GetUserIDFromDB();
    return nUserID && *nUserID != CAccountUtil::user_id();
}

std::unique_ptr<sDBGameWorld> CGameWorld::MakeNewDB(eGameDiffculty eDiffculty)
{
    auto pDB = std::make_unique<sDBGameWorld>();
    pDB->nVerson = sDBGameWorld::VERSON_CUR;
    pDB->eDiffculty = eDiffculty;
    for (const sFurnitureConfig* pConfig : Table<CFurnitureConfigLoader>().GetAllConfig()) {
        sDBFurniture& furniture = pDB->list_DBFurniture.emplace_back();
        furniture.nConfigID = furniture.PropTable["EntityBaseField_ConfigID"] = pConfig->nID;
        furniture.PropTable["FurnitureField_BelongScene"] = pConfig->nBelongScene;
        if (IWorldSave* pWorldSave = CEntitySystem::GetWorldSave())
            furniture.nDBID = furniture.PropTable["EntityBaseField_DBID"] = pWorldSave->GetDBID();
    }
    return pDB;
}

void CGameWorld::CreateGameWorld(sDBGameWorld& db)
{
    if (IWorldSave* pWorldSave = CEntitySystem::GetWorldSave()) {
        RecordDBIDs(*pWorldSave, db.list_DBMateriel);
        RecordDBIDs(*pWorldSave, db.list_DBScene);
        RecordDBIDs(*pWorldSave, db.list_DBFurniture);
        RecordDBIDs(*pWorldSave, db.list_DBSceneObj);
        RecordDBIDs(*pWorldSave, db.list_DBMonster);
        RecordDBIDs(*pWorldSave, db.list_DBCharacter);
        RecordDBIDs(*pWorldSave, db.list_DBNpc);
        RecordDBIDs(*pWorldSave, db.list_DBEventArea);
        if (db.pDBDirector)
            pWorldSave->RecordDBID(db.pDBDirector->nDBID);
        UpdateVersion(db, *pWorldSave);
    }
    m_pDBInBuild = &db;
    for (const BuildStep step : BuildSteps()) {
        if (step)
            step(*this);
    }
    m_pDBInBuild = nullptr;
}

bool CGameWorld::EnterGameWorld()
{
    CDirector* pDirector = EntitySystem().GetDirector();
    if (!pDirector)
        return false;
    const bool bFirstTime = pDirector->IsFirstTime();
    if (!pDirector->Active())
        return false;
    if (!bFirstTime) {
        CScene* pHome = GetHomeScene();
        return pHome && LaunchScene(*pHome, HOME_SPAWN_POINT);
    }
    const sWorldConfig* pConfig = Table<CWorldConfigLoader>().GetConfig(m_nWorldID);
    CScene* pFirst = pConfig ? GetScene(pConfig->nFirstTimeScene) : nullptr;
    return pFirst && LaunchScene(*pFirst, pFirst->GetConfig().nSpawnPointID);
}

// --- Places

CScene* CGameWorld::GetScene(int32_t nConfigID) const
{
    for (const auto& pScene : m_listScene) {
        if (pScene && pScene->GetConfigID() == nConfigID)
            return pScene.Get();
    }
    return nullptr;
}

CScene* CGameWorld::GetHomeScene() const
{
    for (const auto& pScene : m_listScene) {
        if (pScene && pScene->IsHome())
            return pScene.Get();
    }
    return nullptr;
}

engine::Object* CGameWorld::GetSceneRoot() const
{
    engine::Object* pSceneRoot = engine::Object::FindRoot("SceneRoot");
    if (!pSceneRoot)
        engine::log::Error("CScene场景根节点SceneRoot没有找到");
    return pSceneRoot;
}

bool CGameWorld::GoToScene(int32_t nSceneID, int32_t nPlayerSpawnPointID)
{
    CScene* pGoal = GetScene(nSceneID);
    if (!pGoal) {
        engine::log::Error("CGameWorld GoToScene error : there is no scene {}", nSceneID);
        return false;
    }
    CScene* pFrom = GetCurScene();
    CCharacter* pCharacter = Played::Character();
    const glm::vec2 v2From = pCharacter ? pCharacter->GetPlayerPos() : glm::vec2();
    CActionFactory::HurryAll(); // who is left in the middle of a sentence has said it
    ShutDownCurScene();
    if (LaunchScene(*pGoal, nPlayerSpawnPointID))
        return true;
    if (pFrom && LaunchScene(*pFrom, 0) && pCharacter)
        pCharacter->SetPlayerPos(v2From, true);
    return false;
}

bool CGameWorld::LaunchScene(CScene& scene, int32_t nPlayerSpawnPointID)
{
    if (scene.GetConfigID() == FOREST)
        CAttribution::SendOnce("to_forest");
    m_pCurScene = scene;
    if (scene.Enter(nPlayerSpawnPointID))
        return true;
    engine::log::Error("CGameWorld LaunchScene error : scene {} can't be entered", scene.GetConfigID());
    m_pCurScene = nullptr;
    return false;
}

void CGameWorld::ShutDownCurScene()
{
    if (CScene* pScene = GetCurScene()) {
        pScene->Leave();
        CUIMgr::GetInstance().HideOpened(); // elsewhere they would drop, pay and empty what isn't there
    }
    m_pCurScene = nullptr;
}

// --- Leaving

// The account's player stays.
void CGameWorld::OnShutDown()
{
    ShutDownCurScene();
    CPlotCommandMgr::Leave();
    CDirector* pDirector = EntitySystem().GetDirector();
    if (CCharacter* pCharacter = pDirector ? pDirector->GetCurrentCharacter() : nullptr)
        pCharacter->ShutdownAsCurrentCharacter();
    using Mgr = CEntitySystem;
    for (const Mgr::eEntityMgrType eKind : {Mgr::Scene, Mgr::Character, Mgr::Furniture, Mgr::SceneObj, Mgr::Materiel,
                                            Mgr::NPC, Mgr::Monster, Mgr::EventArea})
        EntitySystem().ReleaseKind(eKind);
    if (pDirector) {
        pDirector->DisActive();
        pDirector->Release();
    }
    m_listScene.clear();
}

// --- Saving

void CGameWorld::Save(engine::Callback<void(bool)> onSaved)
{
    IWorldSave* pWorldSave = CEntitySystem::GetWorldSave();
    if (m_bSaving || !pWorldSave)
        return onSaved(false);
    m_bSaving = true;
    m_onSaved = std::move(onSaved);
    m_fExportTime = engine::time::Now();
    CActionFactory::HurryAll();
    pWorldSave->Save(Export(), {*this, &CGameWorld::OnSaved});
}

void CGameWorld::OnSaved(bool bSucc)
{
    m_bSaving = false;
    if (bSucc)
        m_fSavedTime = m_fExportTime;
    std::exchange(m_onSaved, nullptr)(bSucc);
}

bool CGameWorld::SaveNow()
{
    IWorldSave* pWorldSave = CEntitySystem::GetWorldSave();
    CActionFactory::HurryAll(); // a scene may come of it
    return pWorldSave && EntitySystem().GetDirector()->CanSave() && pWorldSave->SaveNow(Export());
}

float CGameWorld::GetUnsavedSeconds() const
{
    return float(engine::time::Now() - m_fSavedTime);
}

std::unique_ptr<sDBGameWorld> CGameWorld::Export() const
{
    auto pDB = std::make_unique<sDBGameWorld>();
    pDB->nVerson = sDBGameWorld::VERSON_CUR;
    // A stack that was used up is gone.
    ExportKind(CEntitySystem::Materiel, pDB->list_DBMateriel,
               [](const CEntityBase& materiel) { return static_cast<const CMateriel&>(materiel).GetNum() > 0; });
    ExportKind(CEntitySystem::Scene, pDB->list_DBScene);
    ExportKind(CEntitySystem::Furniture, pDB->list_DBFurniture);
    ExportKind(CEntitySystem::SceneObj, pDB->list_DBSceneObj);
    ExportKind(CEntitySystem::Monster, pDB->list_DBMonster,
               [](const CEntityBase& monster) { return monster.GetEntityType() != eEntityType::NPC; });
    if (CDirector* pDirector = EntitySystem().GetDirector())
        pDirector->OnExportDataToDB(&pDB->pDBDirector.emplace());
    ExportKind(CEntitySystem::Character, pDB->list_DBCharacter);
    ExportKind(CEntitySystem::NPC, pDB->list_DBNpc);
    ExportKind(CEntitySystem::EventArea, pDB->list_DBEventArea);
    return pDB;
}
