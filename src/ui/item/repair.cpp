#include "ui/item/repair.h"

#include "core/audio/audio_util.h"
#include "core/ui/ui_mgr.h"
#include "entity/entity_system.h"
#include "parts/crafting.h"
#include "ui/item/condition_list.h"
#include "ui/item/item_view.h"
#include "ui/item/progress.h"

static const CWndMaker<CUI_Game_Repair> s_maker("UI_Game_Repair");

namespace {

constexpr float SECONDS = 3;
constexpr int32_t TEXT_REPAIRED = 1085;

} // namespace

bool CUI_Game_Repair::OnLoadWidget()
{
    OnClick("Bt_Confirm", &CUI_Game_Repair::OnClickRepair);
    return true;
}

bool CUI_Game_Repair::OnShowPre(const sRepairData& data)
{
    const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(data.uUID);
    if (!pMateriel)
        return false;
    ShowCondition(*m_pRootNode, *pMateriel);
    auto& cost = *GetNode<CUIConditionGroup>("Panel_Repair");
    cost.Refresh(pMateriel->GetConfig(), pMateriel->GetConfig().nRepairCondition);
    GetNode("Panel_DoButton")->SetActive(cost.CheckDrawing(pMateriel->GetConfig().nDrawingID));
    ShowPayOr(*this, "Bt_Confirm", "Panel_Tips", pMateriel->GetConfig().nRepairCondition);
    return true;
}

void CUI_Game_Repair::OnClickRepair()
{
    std::string szReason;
    if (!Craft::CanRepair(m_pCurData->uUID, szReason))
        return ShowErrorTips(szReason);
    GetNode<CUIProgress>("Slider_Progress")->Begin(SECONDS, {*this, &CUI_Game_Repair::ExRepair});
    CAudioUtil::Instance().PlayUISound("sound_ui_create_weapon.mp3");
}

void CUI_Game_Repair::ExRepair()
{
    std::string szReason;
    if (!Craft::Repair(m_pCurData->uUID, szReason, m_pCurData->onRepairSucc))
        return ShowErrorTips(szReason);
    ShowDoneTips(TextOf(TEXT_REPAIRED));
    Hide();
    CAudioUtil::Instance().PlayUISound("sound_ui_create_finish.mp3");
}
