#include "ui/people/task_list.h"

#include "core/audio/audio_util.h"
#include "core/text/string_format.h"
#include "core/ui/ui_parts.h"
#include "data/monster_config.h"
#include "data/table.h"
#include "engine/object/register.h"
#include "engine/ui/button.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "entity/played.h"
#include "parts/task_part.h"
#include "ui/item/item_view.h"

static constexpr int32_t TEXT_GO_BACK_TO = 3911;

CTaskPart* GetTasks()
{
    return Played::DirectorPart<CTaskPart>();
}

void SetTaskIcon(engine::Object& root, std::string_view szImage, std::string_view szPrefix, const sTaskConfig& config)
{
    if (config.eType != sTaskConfig::eTaskType::Null)
        SetIcon(root, szImage,
                fmt::format("{}{}", szPrefix, config.eType == sTaskConfig::eTaskType::Main ? ".png" : "hui.png"));
}

const sMonsterConfig* WhoTakesBack(const CTask& task)
{
    const auto& listFinish = task.GetConfig().listFinishData;
    const bool bIsSomebody = !listFinish.empty() && listFinish.front().eObjType == sTaskConfig::eTaskObj::NPC;
    return bIsSomebody && task.CanFinishTask() ? Table<CNpcConfigLoader>().GetConfig(listFinish.front().nID) : nullptr;
}

void ShowGoals(engine::Object& parent, std::string_view szTemplate, const CTask& task, bool bOnScreen)
{
    struct sLine {
        std::string szText;
        bool bReached = false;
    };
    std::vector<sLine> listLine;
    for (const auto& pTrigger : task.GetTriggerList()) {
        const std::string szDesc = pTrigger->GetDesc();
        if (!szDesc.empty())
            listLine.push_back({szDesc, pTrigger->IsReach()});
    }
    if (const sMonsterConfig* pWho = WhoTakesBack(task))
        listLine.push_back({TextOf(TEXT_GO_BACK_TO, pWho->szStringName)});
    if (listLine.empty() && !bOnScreen) // there it stands above
        listLine.push_back({task.GetShortDesc()});
    const std::vector<engine::Object*> listRow = FillRows(parent, szTemplate, listLine.size());
    for (size_t i = 0; i < listRow.size(); ++i) {
        const auto& [szText, bReached] = listLine[i];
        listRow[i]->GetBelow<engine::Text>()->SetText(
            bOnScreen && bReached ? CStringFormat::GetStringChangeColorOnBlackPanel(
                                        CStringFormat::GetStringAfterReplace("<CG>" + szText + "<CEND>"))
                                  : szText);
        if (!bOnScreen) {
            listRow[i]->Find("Img_Open")->SetActive(!bReached);
            listRow[i]->Find("Img_Done")->SetActive(bReached);
        }
    }
}

// --- A list of them

namespace {

class CUITaskDetailItem : public engine::Component {
public:
    void OnCreated() override
    {
        GetObject().NeedBelow<engine::Button>()->clicked.Add(*this, [this] {
            CAudioUtil::Instance().PlayClickSound();
            GetObject().GetAbove<CUITaskDetailGroup>()->Choose(m_nTaskID);
        });
    }
    void Refresh(const sTaskConfig& config, bool bChosen, bool bShowTrace)
    {
        m_nTaskID = config.nID;
        engine::Object& row = GetObject();
        row.Find("Lb_Name")->Get<engine::Text>()->SetText(config.szStringTitle);
        row.Find("Img_Trace")->SetActive(bShowTrace);
        SetTaskIcon(row, "Img_Trace", "new_ui_xiaoditu_renwu_zhuizhong", config);
        row.Find("Img_Selected")->SetActive(bChosen);
        row.NeedBelow<engine::Button>()->SetEnabled(!bChosen);
    }

private:
    int32_t m_nTaskID = 0;
};
const engine::Registered<CUITaskDetailItem> s_item;

} // namespace

void CUITaskDetailGroup::Refresh(const std::vector<int32_t>& listTask, int32_t nChosen, bool bShowTrace)
{
    const CTaskPart& tasks = *GetTasks();
    std::vector<const CTask*> listKnown;
    for (const int32_t nTaskID : listTask) {
        if (const CTask* pTask = tasks.GetTask(nTaskID))
            listKnown.push_back(pTask);
    }
    const std::vector<engine::Object*> listRow = FillRows(*m_pGrid, m_szTemplate, listKnown.size());
    for (size_t i = 0; i < listRow.size(); ++i) {
        const sTaskConfig& config = listKnown[i]->GetConfig();
        listRow[i]->Get<CUITaskDetailItem>()->Refresh(config, config.nID == nChosen,
                                                      bShowTrace && tasks.IsTaskTracking(config.nID));
    }
    engine::RebuildLayout(GetObject());
}

void Register(engine::ClassOf<CUITaskDetailGroup>& c)
{
    c.Field("template", &CUITaskDetailGroup::m_szTemplate);
    c.Field("grid", &CUITaskDetailGroup::m_pGrid);
}
static const engine::Registered<CUITaskDetailGroup> s_group;

// --- One of them

void CUITaskDetailPanel::Refresh(const CTask& task)
{
    GetObject().Find("Lb_Title")->Get<engine::Text>()->SetText(task.GetConfig().szStringTitle);
    GetObject().Find("Lb_Desc")->Get<engine::Text>()->SetText(task.GetConfig().szStringDesc);
    ShowGoals(*m_pGrid, m_szTemplate, task);
    engine::RebuildLayout(GetObject());
    GetObject().GetBelow<engine::ScrollView>()->ScrollToTop();
}

void Register(engine::ClassOf<CUITaskDetailPanel>& c)
{
    c.Field("template", &CUITaskDetailPanel::m_szTemplate);
    c.Field("grid", &CUITaskDetailPanel::m_pGrid);
}
static const engine::Registered<CUITaskDetailPanel> s_panel;
