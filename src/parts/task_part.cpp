/*
 * Takes the tasks of the table from offered to accepted to finished. A request checks the
 * conditions, a talk or plot may play, and only its callback runs the actions, changes the lists
 * and fires the event; finishing then requests the next tasks. Apart from its triggers and two
 * flags for a start or end under way, a CTask keeps no progress: accepted ids, finished ids and
 * counts live in CTaskPart, which loads and saves them. Triggers count only after Active, called
 * on accepting and again for accepted tasks when the part becomes active.
 */
#include "parts/task_part.h"

#include "core/event/listen.h"
#include "core/text/language_mgr.h"
#include "data/table.h"
#include "entity/played.h"
#include "parts/window_data.h"
#include "script/action_group.h"
#include "script/condition_group.h"
#include "script/dialog.h"
#include "script/plot.h"

namespace {

const CPartMaker<CTaskPart> s_maker{eEntityType::Director};

enum eText : int32_t { HandIn = 3081 };

bool Has(const std::vector<int32_t>& list, int32_t nID)
{
    return std::ranges::find(list, nID) != list.end();
}

void DoForMainCharacter(int32_t nActionGroup)
{
    // Without a main character the action group still runs, with 0 as the character.
    const CCharacter* pMain = Played::MainCharacter();
    CActionFactory::ExAction(nActionGroup, pMain ? pMain->GetUID() : 0);
}

// A talk, or else a plot, and then the rest; at once where there is neither.
void PlayBefore(int32_t nDialog, int32_t nPlotGroup, engine::Callback<void()> then)
{
    // Play gets a copy of the callback, not a moved one, because it is still needed here when Play
    // returns false.
    if (nDialog != 0)
        PlayDialog(nDialog, std::move(then));
    else if (!CPlotCommandMgr::Play(nPlotGroup, then))
        then();
}

} // namespace

// --- A task

CTask::CTask(CTaskPart& owner, const sTaskConfig& config) : m_owner(owner), m_config(config)
{
    // A trigger that can't be made is left out, and the task goes on without that goal.
    for (const int32_t nTriggerID : config.listTrigger) {
        if (auto pTrigger = CTaskTrigger::GetTrigger(*this, nTriggerID))
            m_listTrigger.push_back(std::move(pTrigger));
    }
}

bool CTask::IsAccept() const
{
    return m_owner.IsAcceptTask(m_config.nID);
}

bool CTask::IsFinish() const
{
    return m_owner.IsFinishTask(m_config.nID);
}

bool CTask::KnowsBetter() const
{
    // What was found may be used up by then.
    const bool bIsDone = !m_listTrigger.empty() && IsConditionTrigger();
    // With nLaterCondition 0 the short text stays, even when all goals are reached. The empty
    // trigger list is ruled out above because IsConditionTrigger is true for it, which would show
    // the later text from the beginning.
    return m_config.nLaterCondition != 0 && (bIsDone || CConditionGroup::Judge(m_config.nLaterCondition));
}

bool CTask::IsConditionShow() const
{
    return !IsAccept() && !IsFinish() &&
           std::ranges::all_of(m_config.listPreTask, [&](int32_t nID) { return m_owner.IsFinishTask(nID); }) &&
           CConditionGroup::Judge(m_config.nShowCondition);
}

bool CTask::IsConditionAccept() const
{
    return CConditionGroup::Judge(m_config.nAcceptCondition);
}

bool CTask::IsConditionFinish() const
{
    return IsAccept() && CConditionGroup::Judge(m_config.nFinishCondition);
}

bool CTask::IsConditionTrigger() const
{
    // True for a task without triggers; such a task hangs on its finish condition alone.
    return std::ranges::all_of(m_listTrigger, [](const auto& pTrigger) { return pTrigger->IsReach(); });
}

sTaskConfig::eTaskState CTask::GetTaskState() const
{
    using State = sTaskConfig::eTaskState;
    // Finished is asked first, so an id that stood in both lists would count as finished.
    if (IsFinish())
        return State::Finished;
    if (IsAccept())
        return CanFinishTask() ? State::CanFinish : State::Accept;
    // CanAccept rests on the show condition alone. CanAcceptTask asks the accept condition as
    // well, so a task in this state may still be refused.
    return IsConditionShow() ? State::CanAccept : State::NoShow;
}

void CTask::Active()
{
    for (const auto& pTrigger : m_listTrigger)
        pTrigger->Active();
}

void CTask::OnLogin()
{
    DoForMainCharacter(m_config.nLoginAction);
}

// --- Accepting

void CTask::ReqAcceptTask()
{
    if (CanAcceptTask())
        AcceptTask();
}

void CTask::AcceptTask()
{
    // The exchange sets the flag and gives back its old value, so a second call during the talk
    // ends here. It stands last so that an accepted or finished task doesn't leave the flag set.
    if (IsAccept() || IsFinish() || std::exchange(m_bAccepting, true))
        return;
    PlayBefore(m_config.nAcceptDialog, m_config.nAcceptPlotGroup, {*this, &CTask::ExAccept});
}

void CTask::ExAccept()
{
    DoForMainCharacter(m_config.nAcceptAction);
    Active();
    // Recorded before the event is fired, so that whoever hears it already finds the task
    // accepted.
    m_owner.RecordAccept(m_config.nID);
    m_bAccepting = false;
    Fire<eMSG::Game_Director_AcceptTask>({m_config.nID});
    if (m_config.bShowAcceptTips)
        CClientGlobal::Instance()->GetTipsSystem().PlayCommonTips(eCommonTipType::TaskAccept, m_config.nID);
    // Only accepted tasks are looked at: if the followed group has none left, the new task's group
    // takes its place. A main task needs no entry.
    if (m_config.eType != sTaskConfig::eTaskType::Main && !m_owner.HaveTaskTracking())
        m_owner.AddTrackTask(m_config.nID);
    // The goals may have been reached before the task was accepted, and then no further step would
    // ask for the end. Only tasks that nobody takes back are finished this way.
    if (m_config.bTriggerNext && m_config.listFinishData.empty() && IsConditionFinish())
        ReqFinishTask();
}

// --- Finishing

void CTask::OnTrigger()
{
    // May be asked at every step, since ReqFinishTask does nothing until all triggers are reached.
    if (m_config.bTriggerNext)
        ReqFinishTask();
    Fire<eMSG::Game_Director_RefreshTask>();
}

void CTask::ReqFinishTask()
{
    if (!IsConditionTrigger() || m_bFinishing)
        return;
    // The finish condition isn't judged here: the window gets it, along with FinishTask as the
    // callback. Without a window it is judged below.
    if (m_config.bShowFinishConditionWnd && m_config.nFinishCondition != 0) {
        ShowWndHere(
            sConditionComData{
                m_config.nFinishCondition, TextOf(HandIn), m_config.szStringDesc, {*this, &CTask::FinishTask}},
            CUIDefine::UI_Game_Condition_Com);
    } else if (IsConditionFinish()) {
        FinishTask();
    }
}

void CTask::FinishTask()
{
    // Acceptance isn't asked, so a forced finish also goes through for a task that was never
    // accepted.
    if (IsFinish() || std::exchange(m_bFinishing, true))
        return;
    PlayBefore(m_config.nFinishDialog, m_config.nFinishPlotGroup, {*this, &CTask::ExFinishTask});
}

void CTask::ExFinishTask()
{
    DoForMainCharacter(m_config.nFinishAction);
    // The saved counts go back to 0, so a loop task that is accepted again starts from nothing.
    for (const auto& pTrigger : m_listTrigger) {
        pTrigger->ShutDown();
        pTrigger->Recycle();
    }
    m_owner.RecordFinish(*this);
    m_bFinishing = false;
    Fire<eMSG::Game_Director_FinishTask>({m_config.nID});
    if (m_config.bShowFinishTips)
        CClientGlobal::Instance()->GetTipsSystem().PlayCommonTips(eCommonTipType::TaskFinish, m_config.nID);
    // This has to follow RecordFinish: a next task that lists this one in listPreTask would
    // otherwise be refused. These are requests without force, so one with other open conditions
    // isn't accepted now.
    for (const int32_t nNextTask : m_config.listNextTask)
        m_owner.AcceptTask(nNextTask);
}

// --- All tasks

bool CTaskPart::OnCreate()
{
    // Each row gets its CTask, accepted or not. The triggers exist from here on but don't listen
    // until Active.
    for (const sTaskConfig* pConfig : Table<CTaskConfigLoader>().GetAllConfig())
        m_dicTask[pConfig->nID] = std::make_unique<CTask>(*this, *pConfig);
    return true;
}

bool CTaskPart::Active()
{
    // Walks a copy, so the loop holds even if a login action changes m_listAccept.
    for (const int32_t nTaskID : std::vector(m_listAccept)) {
        if (CTask* pTask = GetTask(nTaskID)) {
            pTask->Active();
            pTask->OnLogin();
        }
    }
    m_goOn = On<eMSG::Game_Character_Enter_Scene>(*this, &CTaskPart::GoOn);
    return true;
}

// Whoever left, or saved in older versions, while somebody talked about the end of one task or the beginning of the next hears
// it again: nobody else would hand out the task, or take it back.
void CTaskPart::GoOn()
{
    // Ends the listening at the first scene entered, so later changes of scene don't ask again.
    m_goOn.End();
    // A copy again: ReqFinishTask may finish a task at once, which erases it from m_listAccept.
    // Tasks without triggers are passed over, as only their finish condition would hold the
    // request back.
    for (const int32_t nTaskID : std::vector(m_listAccept)) {
        CTask* pTask = GetTask(nTaskID);
        if (pTask && pTask->GetConfig().bTriggerNext && !pTask->GetTriggerList().empty())
            pTask->ReqFinishTask();
    }
    for (const int32_t nTaskID : std::vector(m_listFinish)) {
        const CTask* pTask = GetTask(nTaskID);
        // An id the table has lost gives an empty list. Next tasks already accepted or finished
        // are refused by CanAcceptTask, but a loop task never enters m_listFinish and would be
        // handed out anew at each login, so it is left out.
        for (const int32_t nNextTask : pTask ? pTask->GetConfig().listNextTask : std::vector<int32_t>()) {
            if (const CTask* pNext = GetTask(nNextTask);
                pNext && pNext->GetConfig().eType != sTaskConfig::eTaskType::Loop)
                AcceptTask(nNextTask);
        }
    }
}

CTask* CTaskPart::GetTask(int32_t nTaskID) const
{
    const auto found = m_dicTask.find(nTaskID);
    return found == m_dicTask.end() ? nullptr : found->second.get();
}

void CTaskPart::AcceptTask(int32_t nTaskID, bool bForce)
{
    if (CTask* pTask = GetTask(nTaskID))
        bForce ? pTask->AcceptTask() : pTask->ReqAcceptTask();
}

void CTaskPart::FinishTask(int32_t nTaskID, bool bForce)
{
    if (CTask* pTask = GetTask(nTaskID))
        bForce ? pTask->FinishTask() : pTask->ReqFinishTask();
}

bool CTaskPart::CanAcceptTask(int32_t nTaskID) const
{
    const CTask* pTask = GetTask(nTaskID);
    return pTask && pTask->CanAcceptTask();
}

bool CTaskPart::CanFinishTask(int32_t nTaskID) const
{
    const CTask* pTask = GetTask(nTaskID);
    return pTask && pTask->CanFinishTask();
}

bool CTaskPart::IsAcceptTask(int32_t nTaskID) const
{
    return Has(m_listAccept, nTaskID);
}

bool CTaskPart::IsFinishTask(int32_t nTaskID) const
{
    return Has(m_listFinish, nTaskID);
}

// Those that the table has lost stand last.
void CTaskPart::RecordAccept(int32_t nTaskID)
{
    if (IsAcceptTask(nTaskID))
        return;
    m_listAccept.push_back(nTaskID);
    // Sorted by the number of the task's type, and stable, so tasks of one type keep their order.
    // With types 0 and 1 in the list, a new task of type 0 moves to second place.
    std::ranges::stable_sort(m_listAccept, {}, [&](int32_t nID) {
        const CTask* pTask = GetTask(nID);
        return pTask ? int32_t(pTask->GetConfig().eType) : std::numeric_limits<int32_t>::max();
    });
}

void CTaskPart::RecordFinish(const CTask& task)
{
    const int32_t nTaskID = task.GetConfig().nID;
    // A loop task leaves the accepted list without entering the finished one. IsFinish stays false
    // for it, which is what lets it be accepted again.
    if (task.GetConfig().eType != sTaskConfig::eTaskType::Loop && !IsFinishTask(nTaskID))
        m_listFinish.push_back(nTaskID);
    std::erase(m_listAccept, nTaskID);
}

int32_t CTaskPart::GetSaveData(int32_t nSaveID) const
{
    const auto found = m_dicTriggerData.find(nSaveID);
    return found == m_dicTriggerData.end() ? 0 : found->second;
}

// --- Which one is followed

std::vector<int32_t> CTaskPart::GetTrackTaskList() const
{
    std::vector<int32_t> listTask;
    std::ranges::copy_if(m_listAccept, std::back_inserter(listTask), [&](int32_t nID) { return IsTaskTracking(nID); });
    return listTask;
}

bool CTaskPart::IsTaskTracking(int32_t nTaskID) const
{
    // Apart from main tasks this goes by group, so it is also true for a task of the followed
    // group that isn't accepted. Callers who need accepted ones go through m_listAccept.
    const CTask* pTask = GetTask(nTaskID);
    return pTask && (pTask->GetConfig().eType == sTaskConfig::eTaskType::Main ||
                     Has(m_listTracing, pTask->GetConfig().nGroupID));
}

bool CTaskPart::HaveTaskTracking() const
{
    return std::ranges::any_of(m_listAccept, [&](int32_t nID) {
        const CTask* pTask = GetTask(nID);
        return pTask && pTask->GetConfig().eType != sTaskConfig::eTaskType::Main && IsTaskTracking(nID);
    });
}

void CTaskPart::AddTrackTask(int32_t nTaskID)
{
    const CTask* pTask = GetTask(nTaskID);
    if (!pTask || pTask->IsFinish() || IsTaskTracking(nTaskID))
        return;
    // Replaces the whole list, so the group followed before is dropped, without a cancel event for
    // it.
    m_listTracing = {pTask->GetConfig().nGroupID};
    Fire<eMSG::Game_Director_TrackTask>({nTaskID, pTask->GetConfig().nGroupID});
}

void CTaskPart::RemoveTrackTask(int32_t nTaskID)
{
    const CTask* pTask = GetTask(nTaskID);
    // Takes away the group and with it all its tasks, except that main tasks stay followed.
    // Nothing is fired when the group wasn't in the list.
    if (pTask && std::erase(m_listTracing, pTask->GetConfig().nGroupID) > 0)
        Fire<eMSG::Game_Director_CancelTrackTask>({nTaskID, pTask->GetConfig().nGroupID});
}

// --- Saving

bool CTaskPart::OnSetDataFromDB(const sDBEntityBase& record)
{
    const auto& director = static_cast<const sDBDirector&>(record);
    // Ids are taken over as they stand, even if the table no longer has them. GetTask gives null
    // for those, so whoever walks these lists has to check.
    m_listAccept = director.listTaskAccept;
    m_listFinish = director.listTaskFinish;
    m_dicTriggerData = director.dicTaskTriggerData;
    m_listTracing = director.listTaskTrack;
    return true;
}

bool CTaskPart::OnExportDataToDB(sDBEntityBase& record)
{
    auto& director = static_cast<sDBDirector&>(record);
    director.listTaskAccept = m_listAccept;
    director.listTaskFinish = m_listFinish;
    director.dicTaskTriggerData = m_dicTriggerData;
    director.listTaskTrack = m_listTracing;
    return true;
}
