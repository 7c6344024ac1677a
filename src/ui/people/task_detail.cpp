#include "core/event/listen.h"
#include "core/text/language_mgr.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_parts.h"
#include "engine/ui/text.h"
#include "entity/played.h"
#include "parts/promise_part.h"
#include "parts/task_part.h"
#include "parts/window_data.h"
#include "ui/people/task_list.h"

namespace {

using ePanelType = sTaskDetailData::ePanelType;

// What is to be done, and what was promised.
class CUI_Game_TaskDetail : public CUIWindow<sTaskDetailData, CUIBase_FullScreenWnd> {
public:
    bool Show() override { return CUIWindow::Show(sTaskDetailData{}); }

private:
    bool OnLoadWidget() override;
    bool OnShowPre(const sTaskDetailData& data) override;
    void OnShowAgain(const sTaskDetailData& data) override;
    void OnHideEnd(const sTaskDetailData& data) override;
    void ShowPanel(ePanelType ePanel, int32_t nPromiseID = 0);

    void ChooseTask(int32_t nTaskID);
    void OnClickTrace();

    void RefreshPromises();
    void OnClickAccept(int32_t nPromiseID);

    int32_t m_nTaskID = 0;
    int32_t m_nPromiseID = 0;
};
const CWndMaker<CUI_Game_TaskDetail> s_maker("UI_Game_TaskDetail");

enum eText : int32_t { Promised = 5283, Kept = 5306 };
constexpr int32_t PROMISES = 3; // the window has a page for each, by its id

engine::Object& PromiseOf(const engine::Object* pPanel, int32_t nPromiseID)
{
    return *const_cast<engine::Object*>(pPanel)->Find(fmt::format("Promise_{}", nPromiseID));
}

} // namespace

bool CUI_Game_TaskDetail::OnLoadWidget()
{
    OnButtonClick(GetNode<engine::Button>("Bt_Task"), {*this, [this] { ShowPanel(ePanelType::Task); }});
    OnButtonClick(GetNode<engine::Button>("Bt_Promise"), {*this, [this] { ShowPanel(ePanelType::Promise); }});
    GetNode<CUITaskDetailGroup>("Panel_TaskList")->SetCallback({*this, &CUI_Game_TaskDetail::ChooseTask});
    OnClick("Bt_Trace", &CUI_Game_TaskDetail::OnClickTrace);
    for (int32_t nID = 1; nID <= PROMISES; ++nID) {
        OnButtonClick(PromiseOf(GetNode("Panel_PromiseList"), nID).GetBelow<engine::Button>(), {*this, [this, nID] {
                                                                                                    m_nPromiseID = nID;
                                                                                                    RefreshPromises();
                                                                                                }});
        OnButtonClick(GetNode<engine::Button>(fmt::format("Bt_Accept_{}", nID)),
                      {*this, [this, nID] { OnClickAccept(nID); }});
    }
    return true;
}

bool CUI_Game_TaskDetail::OnShowPre(const sTaskDetailData& data)
{
    if (!GetTasks())
        return false;
    ShowPanel(data.ePanel, data.nID);
    if (data.nID != 0) // a promise just given shows by itself: nobody strikes behind it
        Fire<eMSG::Game_Fight_Pause>();
    return true;
}

// She may be reading what is to be done when somebody comes out and is promised something.
void CUI_Game_TaskDetail::OnShowAgain(const sTaskDetailData& data)
{
    if (data.nID != 0 && OnShowPre(data))
        m_pCurData = data;
}

void CUI_Game_TaskDetail::OnHideEnd(const sTaskDetailData& data)
{
    if (data.nID != 0)
        Fire<eMSG::Game_Fight_Resume>();
}

void CUI_Game_TaskDetail::ShowPanel(ePanelType ePanel, int32_t nPromiseID)
{
    const bool bTask = ePanel == ePanelType::Task;
    SelectTab(*GetNode("Bt_Task"), bTask);
    SelectTab(*GetNode("Bt_Promise"), !bTask);
    GetNode("Panel_Task")->SetActive(bTask);
    GetNode("Panel_Promise")->SetActive(!bTask);
    if (bTask) {
        const std::vector<int32_t>& listTask = GetTasks()->GetAcceptTaskList();
        ChooseTask(listTask.empty() ? 0 : listTask.front());
    } else {
        m_nPromiseID = nPromiseID;
        RefreshPromises();
    }
}

// --- Tasks

void CUI_Game_TaskDetail::ChooseTask(int32_t nTaskID)
{
    m_nTaskID = nTaskID;
    const CTaskPart& tasks = *GetTasks();
    const CTask* pTask = tasks.GetTask(nTaskID);
    engine::Object& page = *GetNode("Panel_Task");
    page.Find("Content")->SetActive(pTask);
    page.Find("Panel_Empty")->SetActive(!pTask);
    if (!pTask)
        return;
    GetNode<CUITaskDetailGroup>("Panel_TaskList")->Refresh(tasks.GetAcceptTaskList(), nTaskID, true);
    GetNode<CUITaskDetailPanel>("Panel_TaskDetail")->Refresh(*pTask);
    engine::Object& trace = *GetNode("Bt_Trace");
    trace.SetActive(pTask->GetConfig().eType != sTaskConfig::eTaskType::Main);
    trace.GetBelow<engine::Text>()->SetText(TextOf(tasks.IsTaskTracking(nTaskID) ? 3913 : 3912));
}

void CUI_Game_TaskDetail::OnClickTrace()
{
    CTaskPart& tasks = *GetTasks();
    if (tasks.IsTaskTracking(m_nTaskID))
        tasks.RemoveTrackTask(m_nTaskID);
    else
        tasks.AddTrackTask(m_nTaskID);
    ChooseTask(m_nTaskID);
}

// --- Promises: those that were made, and the one that is asked for now

void CUI_Game_TaskDetail::RefreshPromises()
{
    const auto& promises = *Played::DirectorPart<CPromisePart>();
    if (!promises.IsPromiseAccept(m_nPromiseID) && !promises.IsPromiseCanShow(m_nPromiseID))
        m_nPromiseID = 0;
    for (int32_t nID = 1; nID <= PROMISES; ++nID) {
        if (m_nPromiseID == 0 && promises.IsPromiseAccept(nID))
            m_nPromiseID = nID;
    }
    engine::Object& page = *GetNode("Panel_Promise");
    page.Find("Content")->SetActive(m_nPromiseID != 0);
    page.Find("Panel_Empty")->SetActive(m_nPromiseID == 0);
    for (int32_t nID = 1; nID <= PROMISES; ++nID) {
        const bool bAccepted = promises.IsPromiseAccept(nID);
        engine::Object& entry = PromiseOf(GetNode("Panel_PromiseList"), nID);
        entry.SetActive(bAccepted);
        entry.Find("Img_Selected")->SetActive(nID == m_nPromiseID);
        entry.GetBelow<engine::Button>()->SetEnabled(nID != m_nPromiseID);
        engine::Object& detail = PromiseOf(GetNode("Panel_PromiseDetail"), nID);
        detail.SetActive(nID == m_nPromiseID);
        detail.Find(fmt::format("Bt_Accept_{}", nID))->SetActive(!bAccepted);
        detail.Find("Panel_Finger")->SetActive(bAccepted);
        detail.Find("Lb_State")->Get<engine::Text>()->SetText(TextOf(promises.IsPromiseFinish(nID) ? Kept : Promised));
    }
}

void CUI_Game_TaskDetail::OnClickAccept(int32_t nPromiseID)
{
    Played::DirectorPart<CPromisePart>()->AcceptPromise(nPromiseID);
    RefreshPromises();
}
