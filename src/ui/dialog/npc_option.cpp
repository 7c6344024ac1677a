#include "core/text/language_mgr.h"
#include "core/ui/head_talk.h"
#include "core/ui/ui_mgr.h"
#include "data/table.h"
#include "engine/ui/text.h"
#include "entity/npc.h"
#include "entity/played.h"
#include "parts/pack_part.h"
#include "parts/task_part.h"
#include "parts/task_query_part.h"
#include "parts/window_data.h"
#include "ui/dialog/talk_option.h"

namespace {

// What one can do with somebody whom one meets. What can be handed in is handed in at once, without asking.
class CUI_Game_NPCOption : public CUIWindow<sNPCOptionData, CUIBase_SecondWnd> {
    enum eText : int32_t { Trade = 5300, Collect = 5301, Nothing = 5302 };
    static constexpr size_t MOST_TASKS = 5; // the others wait until one of them is gone

    bool OnShowPre(const sNPCOptionData& data) override
    {
        const auto* pNPC = EntitySystem().GetEntity<CNPC>(data.uUID);
        if (!pNPC || FinishTask(*pNPC))
            return false;
        const sNpcConfig* pConfig = Table<CNpcConfigLoader>().GetConfig(pNPC->GetConfigID());
        ShowMeeting(*this, pConfig ? pConfig->szIcon_HeadBody : "", OptionsOf(*pNPC));
        GetNode<engine::Text>("Lb_Empty")->SetText(TextOf(pConfig ? SmallTalk(*pNPC, *pConfig) : Nothing));
        return true;
    }

    // Something that he says anyway, but not once more what he has just said.
    static int32_t SmallTalk(const CNPC& npc, const sNpcConfig& config)
    {
        const auto& listTalk = config.listTalk_Talk.empty() ? config.listTalk_Walk : config.listTalk_Talk;
        return listTalk.empty() ? Nothing : PickTalk(listTalk, npc.GetHeadTalk());
    }

    // One that is followed first.
    static bool FinishTask(const CNPC& npc)
    {
        auto* pTasks = Played::DirectorPart<CTaskPart>();
        const auto listTask = npc.GetPart<CTaskQueryPart>()->GetCanFinishList();
        if (!pTasks || listTask.empty())
            return false;
        const auto followed = std::ranges::find_if(listTask, [&](int32_t nID) { return pTasks->IsTaskTracking(nID); });
        pTasks->FinishTask(followed != listTask.end() ? *followed : listTask.front());
        return true;
    }

    std::vector<CUITalkOptionGroup::sOptionNode> OptionsOf(const CNPC& npc)
    {
        std::vector<CUITalkOptionGroup::sOptionNode> listOption;
        if (!npc.GetExchangeList().empty())
            listOption.push_back({TextOf(Trade), {*this, &CUI_Game_NPCOption::OnClickExchange}});
        const CContainer* pReward = npc.GetPart<CPackPart>()->GetContainer(eContainerType::Reward);
        if (pReward && !pReward->GetAllMateriel().empty())
            listOption.push_back({TextOf(Collect), {*this, &CUI_Game_NPCOption::OnClickReward}});

        const auto& query = *npc.GetPart<CTaskQueryPart>();
        std::vector<int32_t> listTask = query.GetAcceptTaskList();
        std::ranges::copy(query.GetCanAcceptList(), std::back_inserter(listTask));
        listTask.resize(std::min(listTask.size(), MOST_TASKS));
        for (const int32_t nTaskID : listTask)
            listOption.push_back({Table<CTaskConfigLoader>().GetConfig(nTaskID)->szStringTitle,
                                  {*this, &CUI_Game_NPCOption::OnClickTask},
                                  nTaskID});
        return listOption;
    }

    void OnClickExchange(int32_t)
    {
        const uint64_t uUID = m_pCurData->uUID;
        Hide();
        ShowWnd(sExchangeData{uUID});
    }
    void OnClickReward(int32_t)
    {
        const uint64_t uUID = m_pCurData->uUID;
        Hide();
        ShowWnd(sTaskRewardData{uUID});
    }
    void OnClickTask(int32_t nTaskID)
    {
        const bool bIsThere = EntitySystem().GetEntity<CNPC>(m_pCurData->uUID);
        Hide();
        if (auto* pTasks = Played::DirectorPart<CTaskPart>(); bIsThere && pTasks)
            pTasks->IsAcceptTask(nTaskID) ? pTasks->FinishTask(nTaskID) : pTasks->AcceptTask(nTaskID);
    }
};
const CWndMaker<CUI_Game_NPCOption> s_maker("UI_Game_NPCOption");

} // namespace
