#include "sceneobj/scene_obj.h"

#include "data/fields/scene_obj.h"
#include "data/table.h"
#include "entity/game_world.h"
#include "entity/part_needs.h"
#include "parts/pack_part.h"
#include "sceneobj/scene_obj_root.h"

static const CWorldBuildStep s_step(eWorldBuild::SceneObj, [](CGameWorld& world) {
    for (const sSceneObjConfig* pConfig : Table<CSceneObjConfigLoader>().GetAllConfig()) {
        sEntitySceneObjBuild build(pConfig->nID);
        build.pScene = world.GetScene(pConfig->nBelongScene);
        CSceneObj::create(build);
    }
});

CSceneObj* CSceneObj::create(const sEntitySceneObjBuild& build)
{
    return Make<CSceneObj>(build);
}

CSceneObj* CSceneObj::Find(int32_t nConfigID)
{
    return EntitySystem().FindFirst<CSceneObj>(CEntitySystem::SceneObj, nConfigID);
}

bool CSceneObj::OnCreate(const sEntityBaseBuild& build)
{
    static const sSceneObjStateConfig START{.eClass = eSceneObjState::Start}, END{.eClass = eSceneObjState::End};
    m_pConfig = Table<CSceneObjConfigLoader>().GetConfig(build.nConfigID);
    if (!m_pConfig)
        return false;
    CEntityWorld::OnCreate(build);
    EntitySystem().AddEntityMgr(CEntitySystem::SceneObj, GetUID(), *this);
    for (const int32_t nPart :
         {int32_t(WorldPart_PackPart), int32_t(SceneObjPart_TaskVisiblePart), int32_t(SceneObjPart_ActivityPart)})
        BindPart(nPart);
    Restore(*this, &sDBGameWorld::list_DBSceneObj, [](sDBSceneObj&) {});
    EnterSave();

    m_listState.push_back(std::make_unique<CSceneObjState_Start>());
    m_listState.back()->Create(*this, START);
    for (const int32_t nStateID : m_pConfig->listState) {
        if (auto pState = CSceneObjStateCreater::Create(*this, nStateID))
            m_listState.push_back(std::move(pState));
    }
    m_listState.push_back(std::make_unique<CSceneObjState_End>());
    m_listState.back()->Create(*this, END);
    return true;
}

// It may be released by what one of its states does, so they stay in memory as long as it does.
void CSceneObj::OnRelease()
{
    for (const auto& pState : m_listState)
        pState->Release();
    ReleaseRoot();
}

bool CSceneObj::OnSetDataFromDB(const sDBEntityBase* pRecord)
{
    if (!CSavedLevel::OnSetDataFromDB(pRecord))
        return false;
    if (!IsAtEnd()) // from then on the same field holds the time of its end
        GetPart<CPackPart>()
            ->GetContainer(eContainerType::SceneObj)
            ->SetGridSize(GetPropNum(CPropValue::Original, SceneObjField_ContainerSize));
    return true;
}

void CSceneObj::DisActive()
{
    CSavedLevel::DisActive();
    ReleaseRoot();
}

void CSceneObj::ReleaseRoot()
{
    if (m_pGameObjRoot)
        m_pGameObjRoot->Release();
    m_pGameObjRoot = nullptr;
}

// --- Along the chain

int32_t CSceneObj::GetCurStateID() const
{
    return GetPropNum(CPropValue::Original, SceneObjField_StateID);
}

CSceneObjState_Base* CSceneObj::FindState(int32_t nStateID) const
{
    const auto found = std::ranges::find(m_listState, nStateID, &CSceneObjState_Base::GetID);
    return found == m_listState.end() ? nullptr : found->get();
}

CSceneObjState_Base* CSceneObj::GetStateAfter(int32_t nStateID) const
{
    const auto found = std::ranges::find(m_listState, nStateID, &CSceneObjState_Base::GetID);
    return found == m_listState.end() || found + 1 == m_listState.end() ? nullptr : found[1].get();
}

void CSceneObj::Trigger(CCharacter* pInitiator)
{
    if (CSceneObjState_Base* pState = GetCurState())
        pState->Trigger(pInitiator);
}

void CSceneObj::ForceGoToEndState()
{
    if (!m_listState.empty())
        m_listState.back()->Trigger(nullptr);
}

void CSceneObj::GotoNextState(CCharacter* pInitiator, int32_t nStateID)
{
    if (CSceneObjState_Base* pNext = GetStateAfter(nStateID))
        pNext->Trigger(pInitiator);
}

void CSceneObj::GotoNextStateWithoutTrigger(CCharacter* pInitiator, int32_t nStateID)
{
    if (CSceneObjState_Base* pNext = GetStateAfter(nStateID))
        pNext->ActiveState(pInitiator);
}

void CSceneObj::GotoStartState(CCharacter* pInitiator)
{
    if (!m_listState.empty())
        m_listState.front()->ActiveState(pInitiator);
}

bool CSceneObj::NextStateIsEndState(int32_t nStateID) const
{
    return FindState(nStateID) && !GetStateAfter(nStateID);
}

// --- What grows back

void CSceneObj::RefreshByScene()
{
    if (m_pConfig->bRespawnByScene && IsAtEnd())
        GotoStartState();
}

// Once an activity.
void CSceneObj::RefreshByActivity(int32_t nActivityID)
{
    const int32_t nDone = GetPropNum(CPropValue::Original, SceneObjField_ActivityID);
    if (!m_pConfig->bRespawnByActivity || m_pConfig->nActivityID != nActivityID || nDone == nActivityID)
        return;
    SetPropNum(CPropValue::Original, SceneObjField_ActivityID, nActivityID);
    GotoStartState();
}

// --- How it looks

void CSceneObj::BindGameObjRoot(CSceneObjRoot* pRoot)
{
    m_pGameObjRoot = pRoot;
}

void CSceneObj::UpdateView() const
{
    if (m_pGameObjRoot)
        m_pGameObjRoot->UpdateView();
}

bool CSceneObj::GetVisible() const
{
    const auto listPart = GetParts<IVisiblePart>();
    return std::ranges::all_of(listPart, [](const IVisiblePart* pPart) { return pPart->GetVisible(); });
}

void CSceneObj::CheckVisible()
{
    if (!m_pGameObjRoot)
        return;
    if (!GetVisible())
        return m_pGameObjRoot->Hide();
    m_pGameObjRoot->Show();
    m_pGameObjRoot->UpdateView();
}

engine::Object* CSceneObj::GetTransform() const
{
    return m_pGameObjRoot ? &m_pGameObjRoot->GetObject() : nullptr;
}
