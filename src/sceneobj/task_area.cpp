#include "core/event/listen.h"
#include "core/space/scene_grid_mgr.h"
#include "core/space/wayfen.h"
#include "engine/object/register.h"
#include "entity/played.h"
#include "parts/task_part.h"

// What places do for tasks, and for who is near.
namespace {

// Ground that somebody has to reach for a task. It tells once that the player is there, also when he was before the task was.
struct CTaskArea_Finish : engine::Component {
    void OnStart() override
    {
        const auto* pTasks = Played::DirectorPart<CTaskPart>();
        if (pTasks && pTasks->IsFinishTask(m_nTaskID))
            GetObject().SetActive(false);
    }
    void OnTriggerStay(engine::Collider& collider) override
    {
        const auto* pTasks = Played::DirectorPart<CTaskPart>();
        if (m_bWorking || !pTasks || !pTasks->IsAcceptTask(m_nTaskID) ||
            !Wayfen2D::current().IsPlayerCollider(collider))
            return;
        m_bWorking = true;
        Fire<eMSG::Game_Task_EnterFinishArea>({m_nAreaID});
    }

    int32_t m_nTaskID = 0;
    int32_t m_nAreaID = 0;
    bool m_bWorking = false;
};
const engine::Registered<CTaskArea_Finish> s_finishArea("m_nTaskID", &CTaskArea_Finish::m_nTaskID, "m_nAreaID",
                                                        &CTaskArea_Finish::m_nAreaID);

// Things that are there while one of these tasks is under way; some also stay when all of them are done.
struct CTaskObjActivator : engine::Component {
    void OnCreated() override
    {
        OnAny<eMSG::Game_Director_AcceptTask, eMSG::Game_Director_FinishTask>(*this, &CTaskObjActivator::CheckVisible);
        CheckVisible();
    }
    void CheckVisible()
    {
        const auto* pTasks = Played::DirectorPart<CTaskPart>();
        if (m_listBindTaskID.empty() || !pTasks)
            return;
        const bool bUnderWay =
            std::ranges::any_of(m_listBindTaskID, [&](int32_t nID) { return pTasks->IsAcceptTask(nID); });
        const bool bStays =
            m_bKeep && std::ranges::all_of(m_listBindTaskID, [&](int32_t nID) { return pTasks->IsFinishTask(nID); });
        GetObject().SetActive(bUnderWay || bStays);
    }

    std::vector<int32_t> m_listBindTaskID;
    bool m_bKeep = false;
};
const engine::Registered<CTaskObjActivator> s_activator("m_listBindTaskID", &CTaskObjActivator::m_listBindTaskID,
                                                        "m_bKeep", &CTaskObjActivator::m_bKeep);

// Lets its object sleep while the player is far away.
struct CWorldObjActivator : engine::Component {
    void OnStart() override
    {
        if (GetObject().Get<CTaskObjActivator>()) // that one says when it is there
            return;
        const glm::vec2 v2Pos = GetObject().Position();
        m_v2Grid = CSceneGridMgr::WorldPos2Grid(v2Pos);
        CSceneGridMgr::Instance().InsertGameObj(*m_v2Grid, {.pGO = GetObject()});
        GetObject().SetActive(CSceneGridMgr::Instance().GetVisibleState(v2Pos));
    }
    void OnDestroyed() override
    {
        if (m_v2Grid)
            CSceneGridMgr::Instance().RemoveGameObj(*m_v2Grid, &GetObject());
    }

    std::optional<glm::ivec2> m_v2Grid;
};
const engine::Registered<CWorldObjActivator> s_worldActivator;

} // namespace
