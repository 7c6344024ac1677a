#include "core/ui/ui_mgr.h"
#include "parts/task_part.h"
#include "sceneobj/scene_windows.h"
#include "ui/people/task_list.h"

namespace {

// What a notice board asks for. One takes on what one likes, and it is gone from the board.
class CUI_Game_TaskBoard : public CUIWindow<sTaskBoardData, CUIBase_FullScreenWnd> {
    bool OnLoadWidget() override
    {
        GetNode<CUITaskDetailGroup>("Panel_TaskList")->SetCallback({*this, &CUI_Game_TaskBoard::Choose});
        OnClick("Bt_Accept", &CUI_Game_TaskBoard::OnClickAccept);
        return true;
    }
    bool OnShowPre(const sTaskBoardData& data) override
    {
        if (!GetTasks() || data.listTask.empty())
            return false;
        Choose(data.listTask.front());
        return true;
    }

    void Choose(int32_t nTaskID)
    {
        m_nTaskID = nTaskID;
        GetNode<CUITaskDetailGroup>("Panel_TaskList")->Refresh(m_pCurData->listTask, nTaskID, false);
        if (const CTask* pTask = GetTasks()->GetTask(nTaskID))
            GetNode<CUITaskDetailPanel>("Panel_TaskDetail")->Refresh(*pTask);
    }

    // The window is done with the task before a talk about it may begin.
    void OnClickAccept()
    {
        const int32_t nTaskID = m_nTaskID;
        std::vector<int32_t>& listTask = m_pCurData->listTask;
        std::erase(listTask, nTaskID);
        if (listTask.empty())
            Hide();
        else
            Choose(listTask.front());
        if (CTaskPart* pTasks = GetTasks())
            pTasks->AcceptTask(nTaskID);
    }

    int32_t m_nTaskID = 0;
};
const CWndMaker<CUI_Game_TaskBoard> s_maker("UI_Game_TaskBoard");

} // namespace
