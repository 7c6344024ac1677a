#include "ui/item/repair.h"

#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "core/ui/ui_mgr.h"
#include "entity/entity_system.h"
#include "script/condition_group.h"
#include "ui/item/condition_list.h"
#include "ui/item/item_view.h"
#include "ui/item/progress.h"

static const CWndMaker<CUI_Game_Repair> s_maker("UI_Game_Repair");

namespace {

constexpr float SECONDS = 3;
enum eText : int32_t { Repaired = 1085, NothingToRepair = 1086 };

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
    GetNode("Bt_Confirm")->SetActive(cost.CheckDrawing(pMateriel->GetConfig().nDrawingID));
    ShowAsMain(*GetNode("Bt_Confirm"), CConditionGroup::Judge(pMateriel->GetConfig().nRepairCondition));
    return true;
}

void CUI_Game_Repair::OnClickRepair()
{
    const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(m_pCurData->uUID);
    if (!pMateriel)
        return Hide();
    const sMaterielConfig& config = pMateriel->GetConfig();
    if (pMateriel->GetEndurancePercent() >= 100)
        return ShowErrorTips(TextOf(NothingToRepair));
    if (!CanPay(config.nDrawingID, config.nRepairCondition))
        return;
    GetNode<CUIProgress>("Slider_Progress")->Begin(SECONDS, {*this, &CUI_Game_Repair::ExRepair});
    CAudioUtil::Instance().PlayUISound("sound_ui_create_weapon.mp3");
}

// Of a stack one piece is mended.
void CUI_Game_Repair::ExRepair()
{
    auto* pMateriel = EntitySystem().GetEntity<CMateriel>(m_pCurData->uUID);
    if (!pMateriel || !CanPay(0, pMateriel->GetConfig().nRepairCondition))
        return;
    const sMaterielConfig& config = pMateriel->GetConfig();
    CConditionGroup::Execute(config.nRepairCondition);
    CContainer& pack = GetDirectorPack()->GetCurrentPack();
    CMateriel* pTaken = pack.TakeOut(m_pCurData->uUID, 1);
    (pTaken ? pTaken : pMateriel)->SetPropNum(CPropValue::Original, MaterielField_Endurance, config.nEndurance);
    if (pTaken)
        pack.AddMateriel(pTaken->GetUID());
    ShowDoneTips(TextOf(Repaired));
    m_pCurData->onRepairSucc();
    Fire<eMSG::Game_Character_EquipmentChange>();
    Fire<eMSG::Game_Character_RepairMateriel>({config.nID});
    Hide();
    CAudioUtil::Instance().PlayUISound("sound_ui_create_finish.mp3");
}
