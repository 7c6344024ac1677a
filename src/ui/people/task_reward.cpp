#include "core/ui/ui_mgr.h"
#include "data/table.h"
#include "entity/entity_system.h"
#include "entity/npc.h"
#include "parts/window_data.h"
#include "ui/item/container.h"
#include "ui/item/item_view.h"
#include "ui/people/panel_talk.h"

namespace {

// What somebody keeps for the player, who takes of it what there is room for. The rest waits.
class CUI_Game_TaskReward : public CUIWindow<sTaskRewardData, CUIBase_FullScreenWnd> {
    bool OnLoadWidget() override
    {
        GetNode<CUIContainer>("Panel_DropPack")->SetNodeCallback({*this, &CUI_Game_TaskReward::OnClickDropNode});
        OnClick("Bt_CollectAll", &CUI_Game_TaskReward::OnClickCollectAll);
        return true;
    }
    bool OnShowPre(const sTaskRewardData& data) override
    {
        const auto* pNPC = EntitySystem().GetEntity<CNPC>(data.uUID);
        if (!pNPC || !GetReward() || !GetDirectorPack())
            return false;
        constexpr int32_t TAKE_IT = 1201;
        SetIcon(*m_pRootNode, "Img_Head", Table<CNpcConfigLoader>().GetConfig(pNPC->GetConfigID())->szIcon_HeadBody);
        auto* pTalk = GetNode<CUIPanelTalk>("Panel_Talk");
        pTalk->SetText(TextOf(TAKE_IT));
        pTalk->Show();
        UpdateView();
        return true;
    }

    // None when whoever had it is gone.
    CContainer* GetReward() const
    {
        const auto* pNPC = m_pCurData ? EntitySystem().GetEntity<CNPC>(m_pCurData->uUID) : nullptr;
        const auto* pPack = pNPC ? pNPC->GetPart<CPackPart>() : nullptr;
        return pPack ? pPack->GetContainer(eContainerType::Reward) : nullptr;
    }
    void UpdateView()
    {
        const CContainer* pReward = GetReward();
        if (!pReward)
            return Hide();
        ShowPack(*this);
        GetNode("Lb_PackSize")->SetActive(!IsAtHome()); // the store has no end
        GetNode<CUIContainer>("Panel_DropPack")->Refresh(NodesOf(*pReward), int32_t(pReward->GetAllMateriel().size()));
    }

    void OnClickDropNode(uint64_t uUID)
    {
        if (CContainer* pReward = GetReward())
            ChangeSides(*this, uUID, CContainer::ALL, {*pReward, "Panel_DropPack"},
                        {GetDirectorPack()->GetCurrentPack(), "Container_Pack"}, [this] { UpdateView(); });
    }
    void OnClickCollectAll()
    {
        CContainer* pReward = GetReward();
        if (pReward && TakeAll(*pReward, false))
            UpdateView();
    }
};
const CWndMaker<CUI_Game_TaskReward> s_maker("UI_Game_TaskReward");

} // namespace
