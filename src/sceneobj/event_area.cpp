/*
 * Keeps the event areas of the world and follows the player's progress through them. Trigger zones
 * on the ground fire messages with an area's ID, and the area with that ID moves its saved state
 * from NoShow to Unknow, Show and Finish. Deaths and scene objects reaching their end make a shown
 * area check its goals again, which are read from the world and not counted. The area tells the
 * screen by messages when to show, update, hide or finish its list.
 */
#include "sceneobj/event_area.h"

#include "combat/fight_part.h"
#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "core/space/wayfen.h"
#include "data/cell.h"
#include "data/fields/event_area.h"
#include "data/materiel_config.h"
#include "data/table.h"
#include "engine/app/log.h"
#include "engine/object/register.h"
#include "entity/game_world.h"
#include "sceneobj/scene_obj.h"

using eType = sEventAreaConfig::eTargetType;

// Makes an area for each row of the table while the world is built, so that the zones can later
// find theirs by config ID.
static const CWorldBuildStep s_step(eWorldBuild::EventArea, [](CGameWorld&) {
    for (const sEventAreaConfig* pConfig : Table<CEventAreaConfigLoader>().GetAllConfig())
        CEventArea::create(sEntityAreaEventBuild(pConfig->nID));
});

// --- Goals

CEventAreaCondition::CEventAreaCondition(const sEventAreaConfig::sConditionConfig& config) : m_pConfig(&config)
{
    ParseNumber(config.szParam, m_nTargetID);
}

bool CEventAreaCondition::Is(eType eTarget, int32_t nTargetID) const
{
    // Compares just the kind and ID of the target. Whether the goal is met is for IsReach to say.
    return m_pConfig->eType == eTarget && m_nTargetID == nTargetID;
}

bool CEventAreaCondition::IsReach() const
{
    if (m_pConfig->eType == eType::KillMonster_ID) {
        const auto* pMonster = EntitySystem().FindFirst<CEntityUnit>(CEntitySystem::Monster, m_nTargetID);
        const auto* pFight = pMonster ? pMonster->GetPart<CFightPart>() : nullptr;
        // A monster that isn't found, or has no fight part, counts as not yet dead.
        return pFight && pFight->IsDead();
    }
    // Any kind other than these two ends up with no object and so is never reached. One
    // UnReachable goal thus keeps its area from finishing.
    const auto* pSceneObj = m_pConfig->eType == eType::SceneObj_End ? CSceneObj::Find(m_nTargetID) : nullptr;
    return pSceneObj && pSceneObj->IsAtEnd();
}

std::string CEventAreaCondition::GetIcon() const
{
    if (m_pConfig->eType == eType::KillMonster_ID)
        return "icon_tishi_jisha.png";
    // A bound item lends its icon. With ID 0 the table isn't asked, and the chest icon is the
    // fallback, as it is for an ID without a config.
    const sMaterielConfig* pMateriel =
        GetBindMateriel() ? Table<CMaterielConfigLoader>().GetConfig(GetBindMateriel()) : nullptr;
    return pMateriel ? pMateriel->szIcon : "icon_tishi_baoxiang.png";
}

std::string CEventAreaCondition::GetDesc() const
{
    if (m_pConfig->eType == eType::UnReachable)
        return m_pConfig->szStringDesc;
    // A goal is a single target, so its count is either 0 or 1 of 1.
    return m_pConfig->szStringDesc + (IsReach() ? "(1/1)" : "(0/1)");
}

// --- The area

CEventArea* CEventArea::create(const sEntityAreaEventBuild& build)
{
    return Make<CEventArea>(build);
}

bool CEventArea::OnCreate(const sEntityBaseBuild& build)
{
    m_pConfig = Table<CEventAreaConfigLoader>().GetConfig(build.nConfigID);
    if (!m_pConfig)
        return false;
    EntitySystem().AddEntityMgr(CEntitySystem::EventArea, GetUID(), *this);
    // The default state from the table goes into the record here, before anything below asks for
    // the state.
    Restore(*this, &sDBGameWorld::list_DBEventArea, [this](sDBEventArea& record) {
        record.PropTable["EventAreaField_State"] = int32_t(m_pConfig->eDefaultState);
    });
    EnterSave();
    for (const auto& condition : m_pConfig->listConditionConfig) {
        // Entries of type Null are left out, so they neither appear in the list nor hold up the
        // finish.
        if (condition.eType != eType::Null)
            m_listCondition.emplace_back(condition);
    }
    On<eMSG::Game_EventArea_EnterUnknow>(*this, &CEventArea::OnEnterUnknow);
    On<eMSG::Game_EventArea_EnterShow>(*this, &CEventArea::OnEnterShow);
    On<eMSG::Game_EventArea_ExitShow>(*this, &CEventArea::OnExitShow);
    On<eMSG::Game_Character_Exit_Scene>(*this, &CEventArea::HideGoals); // its ground is gone, and tells nothing
    On<eMSG::Game_Unit_Dead>(*this, &CEventArea::OnUnitDead);
    On<eMSG::Game_Sceneobj_EnterEndState>(*this, &CEventArea::OnSceneObjEnd);
    // An area restored as Show may have goals that are already met. This needs both the state and
    // the conditions, hence its place at the end.
    FinishWhenReached();
    return true;
}

CEventArea::eAreaState CEventArea::GetState() const
{
    // The saved property is the sole home of the state; there is no second copy to keep in step.
    return eAreaState(GetPropNum(CPropValue::Original, EventAreaField_State));
}

void CEventArea::SetState(eAreaState eState)
{
    SetPropNum(CPropValue::Original, EventAreaField_State, int32_t(eState));
}

void CEventArea::OnEnterUnknow(const eMSG::sEventArea_EnterUnknow& enter)
{
    // Accepted from NoShow alone, so walking through the outer zone again can't set a shown or
    // finished area back.
    if (enter.nEventAreaID == GetConfigID() && GetState() == eAreaState::NoShow)
        SetState(eAreaState::Unknow);
}

void CEventArea::OnEnterShow(const eMSG::sEventArea_EnterShow& enter)
{
    if (enter.nEventAreaID != GetConfigID())
        return;
    if (GetState() == eAreaState::Unknow) {
        SetState(eAreaState::Show);
        CClientGlobal::Instance()->GetTipsSystem().PlayCommonTips(eCommonTipType::EventArea, GetConfigID());
        // Goals may have been met before the area was discovered, for example when its monster is
        // already dead. Then it goes from Unknow through Show to Finish within this call.
        FinishWhenReached();
    }
    // The state is read anew because the call above may have finished the area, and a finished one
    // must not open its list. Resident areas get the tip but no list.
    if (GetState() != eAreaState::Show || m_pConfig->eType == sEventAreaConfig::eAreaType::Resident)
        return;
    m_bIsWorking = true;
    Fire<eMSG::Game_Input_ShowEventAreaUI>({GetConfigID()});
}

void CEventArea::OnExitShow(const eMSG::sEventArea_ExitShow& exit)
{
    if (exit.nEventAreaID == GetConfigID())
        HideGoals();
}

void CEventArea::HideGoals()
{
    // Leaving the zone and leaving the scene both end here; the exchange sends the hide message
    // once, and not at all if no list was shown.
    if (std::exchange(m_bIsWorking, false))
        Fire<eMSG::Game_Input_HideEventAreaUI>({GetConfigID()});
}

void CEventArea::OnUnitDead(const eMSG::sUnitDead& dead)
{
    OnReached(eType::KillMonster_ID, dead.nUnitConfigID);
}

void CEventArea::OnSceneObjEnd(const eMSG::sSceneobj_EnterEndState& end)
{
    OnReached(eType::SceneObj_End, end.nConfigID);
}

void CEventArea::OnReached(eType eTarget, int32_t nTargetID)
{
    // The message names the target, but the world has the last word: both the match and IsReach
    // must hold. Otherwise neither the sound nor the check for the finish follows.
    const auto isIt = [&](const auto& condition) { return condition.Is(eTarget, nTargetID) && condition.IsReach(); };
    if (GetState() != eAreaState::Show || std::ranges::none_of(m_listCondition, isIt))
        return;
    CAudioUtil::Instance().PlayEffect("sound_ui_eventfinish.mp3", nullptr, false);
    FinishWhenReached();
}

void CEventArea::FinishWhenReached()
{
    if (GetState() != eAreaState::Show || m_pConfig->eType == sEventAreaConfig::eAreaType::Resident)
        return;
    // With two goals, the first one met just updates an open list, and the second finishes the
    // area. An empty list of goals counts as met, so such an area finishes as soon as it is shown,
    // unless it is Resident.
    if (std::ranges::all_of(m_listCondition, &CEventAreaCondition::IsReach)) {
        // Cleared first, so that walking out afterwards sends no hide message for a finished area.
        m_bIsWorking = false;
        SetState(eAreaState::Finish);
        Fire<eMSG::Game_Input_FinishEventArea>({GetConfigID()});
    } else if (m_bIsWorking) {
        Fire<eMSG::Game_Input_UpdateEventAreaUI>({GetConfigID()});
    }
}

// --- Its ground: the outer part, in which one notices it, and the inner one, in which one sees what it is about

namespace {

// Turns repeated trigger calls into one enter and one exit per visit. The exit is reported only if
// the enter was accepted.
class CEventAreaZone : public engine::Component {
public:
    void OnTriggerStay(engine::Collider& collider) override
    {
        // Uses stay and not a single enter event, because OnPlayerEnter may refuse and is then
        // asked again while the player stands there.
        if (!m_bWorking && Wayfen2D::current().IsPlayerCollider(collider))
            m_bWorking = OnPlayerEnter();
    }
    void OnTriggerExit(engine::Collider& collider) override
    {
        if (Wayfen2D::current().IsPlayerCollider(collider) && std::exchange(m_bWorking, false))
            OnPlayerExit();
    }

    int32_t m_nEventAreaID = 0;

protected:
    // False when it has to be asked again.
    virtual bool OnPlayerEnter() = 0;
    virtual void OnPlayerExit() {}

private:
    bool m_bWorking = false;
};

class CEventArea_Unknow : public CEventAreaZone {
    bool OnPlayerEnter() override
    {
        Fire<eMSG::Game_EventArea_EnterUnknow>({m_nEventAreaID});
        return true;
    }
};

class CEventArea_Show : public CEventAreaZone {
    bool OnPlayerEnter() override
    {
        const auto* pArea = EntitySystem().FindFirst<CEventArea>(CEntitySystem::EventArea, m_nEventAreaID);
        // An area in NoShow would ignore the message, and an accepted visit isn't reported twice.
        // Refusing until the outer zone has made the area Unknow keeps the discovery from being
        // lost.
        const bool bKnown = pArea && pArea->GetState() != CEventArea::eAreaState::NoShow;
        if (bKnown)
            Fire<eMSG::Game_EventArea_EnterShow>({m_nEventAreaID});
        return bKnown;
    }
    void OnPlayerExit() override { Fire<eMSG::Game_EventArea_ExitShow>({m_nEventAreaID}); }
};

const engine::Registered<CEventArea_Unknow> s_unknow("m_nEventAreaID", &CEventAreaZone::m_nEventAreaID);
const engine::Registered<CEventArea_Show> s_show("m_nEventAreaID", &CEventAreaZone::m_nEventAreaID);

} // namespace
