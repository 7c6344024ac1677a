#include "core/event/listen.h"
#include "core/text/language_mgr.h"
#include "core/ui/ui_base.h"
#include "core/ui/ui_parts.h"
#include "engine/object/register.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "parts/task_part.h"
#include "ui/people/task_list.h"

// On the game screen: what the player is working on. The arrow folds it; folded it doesn't follow.
class CUITaskPanel : public engine::Component {
public:
    void OnCreated() override
    {
        OnAny<eMSG::Game_Director_Active, eMSG::Game_Director_AcceptTask, eMSG::Game_Director_FinishTask,
              eMSG::Game_Director_TrackTask, eMSG::Game_Director_CancelTrackTask, eMSG::Game_Director_RefreshTask>(
            *this, &CUITaskPanel::Refresh);
        CLanguageMgr::Instance().OnLanguageChange.Add(*this, [this](eSystemLanguage) { Refresh(); });
        Every(LOOK_SECONDS, *this, &CUITaskPanel::Look);
        OnButtonClick(GetObject().Find("Bt_Fold")->Get<engine::Button>(), {*this, &CUITaskPanel::OnClickButton});
        View().scrolled.Add(*this, &CUITaskPanel::ShowWhetherMore);
    }
    void OnStart() override { Refresh(); }

private:
    static constexpr float AROUND = 20;        // above and below the list
    static constexpr float EDGES = 8;          // of these, what the list doesn't scroll into
    static constexpr float LIMIT_HEIGHT = 220; // more than that scrolls
    static constexpr float FOLD_SECONDS = 0.25f;
    static constexpr float LOOK_SECONDS = 0.3f;
    static constexpr glm::vec2 FOLDED{72, 72};

    // What was looked for may have been found meanwhile, or the way turned out to be another.
    void Look()
    {
        const ptrdiff_t nHadDone = std::exchange(m_nDone, CountDone());
        if (nHadDone != m_nDone)
            Refresh();
    }
    static ptrdiff_t CountDone()
    {
        const CTaskPart* pTasks = GetTasks();
        return !pTasks ? 0 : std::ranges::count_if(pTasks->GetTrackTaskList(), [&](int32_t nTaskID) {
            const CTask& task = *pTasks->GetTask(nTaskID);
            return WhoTakesBack(task) || task.KnowsBetter();
        });
    }

    engine::ScrollView& View() const { return *GetObject().Find("SV_Task")->Get<engine::ScrollView>(); }
    engine::Object& Content() const { return *View().Content(); }

    void Refresh()
    {
        if (!m_bIsShow)
            return;
        Fill();
        Fit(0);
    }
    void Fill()
    {
        const CTaskPart* pTasks = GetTasks();
        if (!pTasks)
            return;
        const std::vector<int32_t> listTask = pTasks->GetTrackTaskList();
        GetObject().SetActive(!listTask.empty());
        const std::vector<engine::Object*> listRow = FillRows(Content(), "ui_task_item", listTask.size());
        for (size_t i = 0; i < listRow.size(); ++i)
            ShowTask(*listRow[i], *pTasks->GetTask(listTask[i]));
        engine::RebuildLayout(Content());
    }
    static void ShowTask(engine::Object& row, const CTask& task)
    {
        SetTaskIcon(row, "Img_Icon", "new_ui_caozuo_renwu_zhuizhong", task.GetConfig());
        row.Find("Lb_Title")->Get<engine::Text>()->SetText(task.GetConfig().szStringTitle);
        row.Find("Lb_Desc")->Get<engine::Text>()->SetText(task.GetShortDesc());
        ShowGoals(*row.Find("Goals"), "ui_task_triggeritem", task, true);
    }

    void OnClickButton()
    {
        m_bIsShow = !m_bIsShow;
        if (m_bIsShow) {
            Fill();
            View().ScrollToTop();
        }
        Fit(FOLD_SECONDS);
        GetObject().Find("Bt_Fold")->Find("Img_Arrow")->SetLocalRotation(m_bIsShow ? 180.0f : 0.0f);
        Fade("SV_Task", m_bIsShow);
        Fade("Img_Folded", !m_bIsShow);
    }
    void Fade(std::string_view szNode, bool bShow)
    {
        engine::Object& node = *GetObject().Find(szNode);
        engine::KillTweens(node);
        engine::TweenTo(node, engine::TweenKind::Alpha, bShow ? 1.0f : 0.0f, FOLD_SECONDS);
        node.Get<engine::CanvasGroup>()->SetTakesHits(bShow);
    }
    void Fit(float fSeconds)
    {
        engine::Object& ground = *GetObject().Find("Img_BG_Down");
        const glm::vec2 v2Size = m_bIsShow ? glm::vec2(GetObject().GetRect()->Width(), Height()) : FOLDED;
        engine::KillTweens(ground);
        if (fSeconds > 0)
            engine::TweenTo(ground, engine::TweenKind::Size, v2Size, fSeconds);
        else
            ground.GetRect()->SetSize(v2Size);
        ShowWhetherMore();
    }
    // It ends below the last text that is to be seen whole.
    float Height() const
    {
        const float fTop = Content().GetRect()->Corners()[2].y;
        float fWhole = 0;
        for (const engine::Text* pText : Content().GetAllBelow<engine::Text>()) {
            const float fEnd = fTop - pText->GetObject().GetRect()->Corners()[0].y;
            if (fEnd + EDGES > LIMIT_HEIGHT)
                return fWhole + EDGES;
            fWhole = fEnd;
        }
        return std::min(Content().GetRect()->Height() + AROUND, LIMIT_HEIGHT);
    }
    void ShowWhetherMore()
    {
        const bool bFits = Content().GetRect()->Height() + EDGES <= LIMIT_HEIGHT;
        GetObject().Find("Img_More")->SetActive(m_bIsShow && !bFits && View().Position().y > 0.01f);
    }

    bool m_bIsShow = true;
    ptrdiff_t m_nDone = 0; // of those that are followed
};
static const engine::Registered<CUITaskPanel> s_panel;
