#include "core/ui/ui_mgr.h"
#include "data/table.h"
#include "entity/entity_system.h"
#include "entity/npc.h"
#include "parts/window_data.h"
#include "ui/item/container.h"
#include "ui/item/item_view.h"
#include "ui/people/panel_talk.h"

namespace {

enum eText : int32_t { NoRoom = 1083, NothingThere = 1122, TakeIt = 1201 };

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
        SetIcon(*m_pRootNode, "Img_Head", Table<CNpcConfigLoader>().GetConfig(pNPC->GetConfigID())->szIcon_HeadBody);
        auto* pTalk = GetNode<CUIPanelTalk>("Panel_Talk");
        pTalk->SetText(TextOf(TakeIt));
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
        GetNode("Bt_CollectAll")->SetActive(!pReward->GetAllMateriel().empty());
    }

    void OnClickDropNode(uint64_t uUID) { Take({uUID}); }

    // Drawings last.
    void OnClickCollectAll()
    {
        const CContainer* pReward = GetReward();
        if (!pReward)
            return;
        std::vector<uint64_t> listUID = pReward->GetAllMateriel();
        if (listUID.empty())
            return ShowErrorTips(TextOf(NothingThere));
        std::ranges::stable_partition(listUID, [](uint64_t uUID) {
            const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
            return pMateriel && pMateriel->GetConfig().eClass != sMaterielConfig::eMaterielClass::eDrawing;
        });
        Take(listUID);
    }

    void Take(const std::vector<uint64_t>& listUID)
    {
        CContainer* pReward = GetReward();
        if (!pReward)
            return;
        int32_t nMoved = 0;
        for (const uint64_t uUID : listUID)
            nMoved += GetDirectorPack()->Take(*pReward, uUID);
        if (nMoved == 0)
            ShowErrorTips(TextOf(NoRoom));
        pReward->GetAllMateriel().empty() ? Hide() : UpdateView();
    }
};
const CWndMaker<CUI_Game_TaskReward> s_maker("UI_Game_TaskReward");

} // namespace
