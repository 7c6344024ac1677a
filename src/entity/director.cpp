#include "entity/director.h"

#include "core/event/listen.h"
#include "core/game_config.h"
#include "core/ui/head_talk.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "data/fields/director.h"
#include "data/scene_config.h"
#include "data/table.h"
#include "engine/object/register.h"
#include "engine/object/template.h"
#include "entity/game_world.h"
#include "entity/part_needs.h"
#include "entity/player.h"
#include "entity/player_root.h"
#include "script/action_group.h"
#include "script/dialog.h"

namespace {

constexpr std::string_view PLAYER_TEMPLATE = "WorldObj_Template_Player";

const CWorldBuildStep s_step(eWorldBuild::Director, [](CGameWorld& world) {
    CDirector* pDirector = CDirector::create(sEntityDirectorBuild(0));
    if (pDirector && world.GetDBInBuild()->eDiffculty != eGameDiffculty::Null)
        pDirector->SetGameDiffculty(world.GetDBInBuild()->eDiffculty);
});

const engine::Registered<CPlayerSpawnPoint> s_spawnPoint("nID", &CPlayerSpawnPoint::nID);

const engine::Object* FindSpawnPoint(int32_t nID)
{
    const CScene* pScene = CGameWorld::ActiveScene();
    if (!pScene || !pScene->GetSceneGameObjRoot())
        return nullptr;
    for (const CPlayerSpawnPoint* pPoint : pScene->GetSceneGameObjRoot()->GetAllBelow<CPlayerSpawnPoint>()) {
        if (pPoint->nID == nID)
            return &pPoint->GetObject();
    }
    return nullptr;
}

} // namespace

bool CDirector::OnCreate(const sEntityBaseBuild&)
{
    EntitySystem().SetDirector(this);
    SetPropNum(CPropValue::Original, DirectorField_GoOutSpeed, DGameConfig::nDefaultGoOutSpeed);
    SetPropNum(CPropValue::Original, DirectorField_PackSize, DGameConfig::nDefaultDirectorPackSize);
    BindPart(WorldPart_PackPart);
    for (int32_t nPart = DirectorPart_Begin; nPart < DirectorPart_End; ++nPart)
        BindPart(nPart);

    const CGameWorld* pWorld = CGameWorld::Active();
    const sDBGameWorld* pDB = pWorld ? pWorld->GetDBInBuild() : nullptr;
    if (pDB && pDB->pDBDirector)
        return OnSetDataFromDB(&*pDB->pDBDirector);
    // A new team is the first person of the table.
    sDBDirector record;
    if (IWorldSave* pWorldSave = CEntitySystem::GetWorldSave())
        record.PropTable["EntityBaseField_DBID"] = pWorldSave->GetDBID();
    if (const auto listCharacter = Table<CCharacterConfigLoader>().GetAllConfig(); !listCharacter.empty()) {
        record.arrayTeamCharacter[0] = listCharacter.front()->nID;
        record.listCharacter.push_back(listCharacter.front()->nID);
    }
    return OnSetDataFromDB(&record);
}

void CDirector::OnRelease()
{
    EntitySystem().SetDirector(nullptr, true);
}

bool CDirector::IsFirstTime() const
{
    return GetPropNum(CPropValue::Original, EntityBaseField_FirstLogin) == 0;
}

void CDirector::SetGameDiffculty(eGameDiffculty eDiffculty)
{
    SetPropNum(CPropValue::Original, DirectorField_Diffculty, int32_t(eDiffculty));
}

eGameDiffculty CDirector::GetGameDiffculty() const
{
    return eGameDiffculty(GetPropNum(CPropValue::Original, DirectorField_Diffculty));
}

bool CDirector::Active()
{
    CreatePlayerWorldRoot();
    if (auto* pTeam = GetPart<ITeamPart>()) {
        const uint64_t uFirst = pTeam->GetTeamCharacter(0);
        if (auto* pCharacter = EntitySystem().GetEntityMgr<CCharacter>(CEntitySystem::Character, uFirst))
            pCharacter->Active();
        pTeam->SetCurrentCharacter(uFirst);
    }
    if (!CEntityUnit::Active())
        return false;
    m_heard += On<eMSG::Game_Character_Enter_Scene>(*this, &CDirector::OnEnterScene);
    m_heard += On<eMSG::Game_Director_AcceptTask>(*this, &CDirector::SaveSoon);
    m_heard += On<eMSG::Game_Director_FinishTask>(*this, &CDirector::SaveSoon);
    m_heard += CPlotCommandMgr::OnEnded.Add(*this, &CDirector::SaveSoon);
    Fire<eMSG::Game_Director_Active>();
    return true;
}

void CDirector::DisActive()
{
    Fire<eMSG::Game_Director_ShutDown>();
    CEntityUnit::DisActive();
    if (m_pGameObj)
        m_pGameObj->DestroyNow();
    m_heard.End();
    m_saveSoon.End();
}

void CDirector::CreatePlayerWorldRoot()
{
    const CGameWorld* pWorld = CGameWorld::Active();
    engine::Object* pSceneRoot = pWorld ? pWorld->GetSceneRoot() : nullptr;
    const auto pTemplate = engine::FindAsset<engine::Template>(PLAYER_TEMPLATE);
    if (m_pGameObj || !pSceneRoot || !pTemplate)
        return;
    m_pGameObj = pTemplate->Instantiate(pSceneRoot);
    m_pPlayerRoot = m_pGameObj->GetBelow<IPlayerRoot>();
}

void CDirector::Say(std::vector<sHeadTalkData> listTalkData)
{
    const CDirector* pDirector = EntitySystem().GetDirector();
    if (CUIHeadTalk* pHeadTalk = pDirector ? pDirector->GetHeadTalk() : nullptr) {
        pHeadTalk->PushContent(std::move(listTalkData));
        pHeadTalk->Play();
    }
}

CCharacter* CDirector::GetCurrentCharacter() const
{
    const auto* pTeam = GetPart<ITeamPart>();
    return pTeam ? EntitySystem().GetEntityMgr<CCharacter>(CEntitySystem::Character, pTeam->GetCurrentCharacter())
                 : nullptr;
}

CCharacter* CDirector::GetMainCharacter() const
{
    for (const auto& [uUID, pEntity] : EntitySystem().GetAllEntityMgr(CEntitySystem::Character)) {
        auto* pCharacter = static_cast<CCharacter*>(pEntity);
        if (pCharacter->IsMainCharacter())
            return pCharacter;
    }
    return nullptr;
}

// --- Arriving

void CDirector::OnEnterScene(const eMSG::sCharacter_Enter_Scene& enter)
{
    const sSceneConfig* pScene = Table<CSceneConfigLoader>().GetConfig(enter.nSceneID);
    if (!pScene)
        return;
    if (CCharacter* pCharacter = GetCurrentCharacter()) {
        if (const auto* pPoint =
                pScene->pSceneData ? pScene->pSceneData->GetPlayerSpawnPoint(enter.nPlayerSpawnID) : nullptr) {
            pCharacter->SetPlayerPos(pPoint->v2Pos, true);
            pCharacter->SetPlayerDirection(pPoint->fAngle);
        } else if (const engine::Object* pMark = FindSpawnPoint(enter.nPlayerSpawnID)) {
            pCharacter->SetPlayerPos(pMark->Position(), true);
            pCharacter->SetPlayerDirection(pMark->Rotation());
        }
    }
    if (pScene->bIsHome)
        OnBackHome();
}

void CDirector::OnBackHome()
{
    auto* pPack = GetPart<IDirectorPackPart>();
    const std::map<int32_t, int32_t> dicMoved = pPack ? pPack->StoreBag() : std::map<int32_t, int32_t>();
    auto* pTips = CUIMgr::GetInstance().GetWnd<ITakenHomeTips>(CUIDefine::UI_Game_CommonTips);
    if (pTips && !dicMoved.empty())
        pTips->PlayTips_TakeBackMateriel(dicMoved);
    SaveSoon();
}

// --- Saving by itself

// Whoever goes on begins at home. Nothing is saved before one has come there: one would never see how it all began.
void CDirector::SaveSoon()
{
    const CGameWorld* pWorld = CGameWorld::Active();
    const CScene* pHome = pWorld ? pWorld->GetHomeScene() : nullptr;
    if (pHome && pHome->IsReached())
        m_saveSoon = Every(0.1f, *this, &CDirector::SaveOnceQuiet);
}

// What a scene or a talk has begun to change is saved when it is over, with all that follows from it. Whoever leaves in the
// middle sees it again. Who has bled to death on the way home may go back to the save before.
bool CDirector::CanSave() const
{
    const CCharacter* pMain = GetMainCharacter();
    const bool bIsDead = pMain && pMain->GetPropNum(CPropValue::AfterCul, UnitField_Hp_Cur) < 1;
    return !bIsDead && !IsPlayerListening();
}

void CDirector::SaveOnceQuiet()
{
    const auto* pSave = GetPart<ISavePart>();
    if (!CanSave() || CActionFactory::IsBusy() || (pSave && pSave->IsSaving()))
        return;
    m_saveSoon.End();
    AutoSave();
}

void CDirector::AutoSave()
{
    IWorldSave* pWorldSave = CEntitySystem::GetWorldSave();
    auto* pSave = GetPart<ISavePart>();
    if (pSave && pWorldSave && pWorldSave->IsAutoSaveDB())
        pSave->AutoSave();
}

// --- What it remembers

bool CDirector::CanUseDropTypeID(int32_t nID) const
{
    return std::find(m_listDropType.begin(), m_listDropType.end(), nID) == m_listDropType.end();
}

void CDirector::RecordDropTypeID(int32_t nID)
{
    if (CanUseDropTypeID(nID))
        m_listDropType.push_back(nID);
}

void CDirector::RecordTalkBoDeng(int32_t nID)
{
    if (std::find(m_listTalkBodeng.begin(), m_listTalkBodeng.end(), nID) != m_listTalkBodeng.end())
        return;
    m_listTalkBodeng.push_back(nID);
    Fire<eMSG::Game_BoDeng_RecordTalk>();
}

void CDirector::RemoveTalkBoDeng(int32_t nID)
{
    if (std::erase(m_listTalkBodeng, nID) > 0)
        Fire<eMSG::Game_BoDeng_RemoveTalk>();
}

bool CDirector::UseDiamondInGame(int32_t nNum)
{
    CPlayer* pPlayer = EntitySystem().GetPlayer();
    if (nNum < 0 || !pPlayer || pPlayer->GetDiamondNum() < nNum)
        return false;
    return AddPropNum(CPropValue::Original, DirectorField_UseDiamond, nNum);
}

int32_t CDirector::GetUsedDiamondInGame() const
{
    return GetPropNum(CPropValue::Original, DirectorField_UseDiamond);
}

// --- Saving

bool CDirector::OnSetDataFromDB(const sDBEntityBase* pRecord)
{
    const auto* pDirector = static_cast<const sDBDirector*>(pRecord);
    if (!pDirector)
        return false;
    m_listDropType = pDirector->listDropType;
    m_listTalkBodeng = pDirector->listTalkBoDeng;
    return CSavedLevel::OnSetDataFromDB(pRecord);
}

bool CDirector::OnExportDataToDB(sDBEntityBase* pRecord)
{
    auto* pDirector = static_cast<sDBDirector*>(pRecord);
    if (!pDirector)
        return false;
    AddPropNum(CPropValue::Original, DirectorField_SaveCount, 1);
    pDirector->listDropType = m_listDropType;
    pDirector->listTalkBoDeng = m_listTalkBodeng;
    return CSavedLevel::OnExportDataToDB(pRecord);
}
