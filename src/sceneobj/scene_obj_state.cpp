#include "sceneobj/scene_obj_state.h"

#include "character/character_state_base.h"
#include "core/event/listen.h"
#include "data/fields/scene_obj.h"
#include "data/table.h"
#include "engine/app/log.h"
#include "entity/part_needs.h"
#include "entity/played.h"
#include "sceneobj/scene_obj.h"
#include "sceneobj/scene_obj_root.h"
#include "script/action_group.h"

#include <glm/geometric.hpp>

// --- Making them

std::map<eSceneObjState, CSceneObjStateCreater::Maker>& CSceneObjStateCreater::Makers()
{
    static std::map<eSceneObjState, Maker> makers;
    return makers;
}

std::unique_ptr<CSceneObjState_Base> CSceneObjStateCreater::Create(CSceneObj& master, int32_t nConfigID)
{
    const auto* pConfig = Table<CSceneObjStateConfigLoader>().GetConfig(nConfigID);
    if (!pConfig) {
        engine::log::Error("CSceneObjStateFactory CSceneObjStateFactory nConfigID错误 = {}", nConfigID);
        return nullptr;
    }
    const auto found = Makers().find(pConfig->eClass);
    if (found == Makers().end()) {
        engine::log::Error("CSceneObjStateFactory CSceneObjStateFactory create = null,id = {}", nConfigID);
        return nullptr;
    }
    auto pState = found->second();
    pState->Create(master, *pConfig);
    return pState;
}

void CSceneObjState_Base::Create(CSceneObj& master, const sSceneObjStateConfig& config)
{
    m_pMaster = &master;
    m_pConfig = &config;
    if (!OnCreate())
        engine::log::Error("{} OnCreate error {}", engine::ReadableName(typeid(*this)), config.nID);
}

// --- From state to state

void CSceneObjState_Base::Trigger(CCharacter* pInitiator)
{
    m_pInitiator = pInitiator;
    ExTrigger();
}

void CSceneObjState_Base::ActiveState(CCharacter* pInitiator)
{
    m_pInitiator = pInitiator;
    if (!IsCurrent())
        Enter();
}

bool CSceneObjState_Base::IsCurrent() const
{
    return !IsGone() && m_pMaster->GetCurStateID() == GetID();
}

// What its actions do may lead the thing on, or end the world.
void CSceneObjState_Base::Enter()
{
    m_bFirstTimeEnter = true;
    m_pMaster->SetPropNum(CPropValue::Original, SceneObjField_StateID, GetID());
    for (const int32_t nGroupID : m_pConfig->listStartAction)
        CActionFactory::ExAction(nGroupID, m_pMaster->GetUID());
    if (!IsCurrent())
        return;
    m_pMaster->UpdateView();
    if (m_pConfig->nID != 0)
        Fire<eMSG::Game_Sceneobj_EnterTargetState>({m_pMaster->GetConfigID(), m_pConfig->nID});
    OnEnter();
}

void CSceneObjState_Base::ExTrigger()
{
    if (!IsCurrent()) {
        Enter();
        if (!IsCurrent())
            return;
    }
    if (m_pConfig->bNeedFront && IsBehind()) {
        if (!m_pConfig->szStringUnOperate.empty())
            CDirector::Say({{m_pConfig->szStringUnOperate, 0, 3}});
        return;
    }
    if (m_pConfig->eOperation == eSceneObjOperation::Null || m_pConfig->fOperateTime == 0)
        return OnKeep();
    // Who isn't there can't work on it.
    auto* pStates = m_pInitiator ? m_pInitiator->GetPart<CCharacterStates>() : nullptr;
    if (!pStates)
        return;
    const engine::Callback<void()> onEnd(*this, &CSceneObjState_Base::ExKeep);
    if (m_pConfig->eOperation == eSceneObjOperation::Collect)
        pStates->SetCurState(sCollectData{m_pConfig->fOperateTime, GetWayToSign(), onEnd});
    else if (m_pConfig->eOperation == eSceneObjOperation::Operate)
        pStates->SetCurState(sOperateData{m_pConfig->fOperateTime, GetWayToSign(), onEnd});
}

// A door or a train has its middle elsewhere.
glm::vec2 CSceneObjState_Base::GetWayToSign() const
{
    const CSceneObjRoot* pRoot = m_pMaster->GetGameObjRoot();
    const COperatePointView* pSign = pRoot ? pRoot->GetPointView() : nullptr;
    return pSign ? pSign->GetObject().Position() - m_pInitiator->GetPlayerPos() : glm::vec2(0);
}

void CSceneObjState_Base::ExKeep()
{
    if (IsCurrent())
        OnKeep();
}

// The front of a thing is where it points.
bool CSceneObjState_Base::IsBehind() const
{
    const engine::Object* pThing = m_pMaster->GetTransform();
    if (!pThing || !m_pInitiator)
        return false;
    const glm::vec2 v2Front = pThing->WorldMatrix().Direction({1, 0});
    return glm::dot(v2Front, m_pInitiator->GetPlayerPos() - pThing->Position()) <= 0;
}

void CSceneObjState_Base::Exit()
{
    if (!IsCurrent())
        return;
    if (m_bExiting) {
        engine::log::Error("scene object {} goes in circles at its state {}", m_pMaster->GetConfigID(), GetID());
        return;
    }
    m_bExiting = true;
    for (const int32_t nGroupID : m_pConfig->listEndAction)
        CActionFactory::ExAction(nGroupID, m_pMaster->GetUID());
    Record(sSceneObjStateConfig::eRecordType::Succ);
    if (IsCurrent()) {
        OnExit();
        m_pMaster->SetPropNum(CPropValue::Original, SceneObjField_StateID, 0);
        m_pMaster->GotoNextState(m_pInitiator.Get(), GetID());
    }
    m_bExiting = false;
}

void CSceneObjState_Base::ExitFail()
{
    if (IsCurrent() && std::exchange(m_bFirstTimeEnter, false))
        Record(sSceneObjStateConfig::eRecordType::Fail);
}

void CSceneObjState_Base::Record(sSceneObjStateConfig::eRecordType eRecord) const
{
    CClientGlobal* pGlobal = CClientGlobal::Instance();
    if (pGlobal && m_pConfig->eRecord == eRecord && m_pConfig->nRecordEventID != 0)
        pGlobal->GetTipsSystem().PlayCommonTips(eCommonTipType::Event, m_pConfig->nRecordEventID);
}

// --- How it looks

const std::string& CSceneObjState_Base::GetScenePic() const
{
    return m_pConfig->szScenePic.empty() ? m_pMaster->GetConfig().szScenePic : m_pConfig->szScenePic;
}

const std::string& CSceneObjState_Base::GetUIPic() const
{
    return m_pConfig->szUIPic.empty() ? m_pMaster->GetConfig().szUIPic : m_pConfig->szUIPic;
}

// --- The ends of every chain

static const CSceneObjStateKind<CSceneObjState_Start> s_start(eSceneObjState::Start);
static const CSceneObjStateKind<CSceneObjState_End> s_end(eSceneObjState::End);

void CSceneObjState_End::OnEnter()
{
    if (const auto* pClock = Played::DirectorPart<IClockPart>())
        Master().SetPropNum(CPropValue::Original, WorldField_DeadTime, pClock->GetGameMinutes());
    Fire<eMSG::Game_Sceneobj_EnterEndState>({Master().GetConfigID()});
}
