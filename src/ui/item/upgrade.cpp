#include "ui/item/upgrade.h"

#include "core/audio/audio_util.h"
#include "core/ui/ui_mgr.h"
#include "data/table.h"
#include "entity/entity_system.h"
#include "script/condition_group.h"
#include "ui/item/condition_list.h"
#include "ui/item/item_view.h"
#include "ui/item/progress.h"

static const CWndMaker<CUI_Game_Upgrade> s_maker("UI_Game_Upgrade");

static constexpr float SECONDS = 3;

bool CUI_Game_Upgrade::OnLoadWidget()
{
    OnClick("Bt_Confirm", &CUI_Game_Upgrade::OnClickUpgrade);
    return true;
}

bool CUI_Game_Upgrade::OnShowPre(const sUpgradeData& data)
{
    const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(data.uUID);
    const sMaterielConfig* pTarget = GetTarget();
    if (!pTarget)
        return false;
    SetIcon(*m_pRootNode, "Img_Old", pMateriel->GetConfig().szIcon);
    auto& cost = *GetNode<CUIConditionGroup>("Panel_Upgrade");
    cost.Refresh(*pTarget, pTarget->nUpgradeCondition);
    GetNode("Bt_Confirm")->SetActive(cost.CheckDrawing(pTarget->nDrawingID));
    ShowAsMain(*GetNode("Bt_Confirm"), CConditionGroup::Judge(pTarget->nUpgradeCondition));
    return true;
}

const sMaterielConfig* CUI_Game_Upgrade::GetTarget() const
{
    const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(m_pCurData->uUID);
    return pMateriel ? Table<CMaterielConfigLoader>().GetConfig(pMateriel->GetConfig().nUpgradeCreateMaterielID)
                     : nullptr;
}

void CUI_Game_Upgrade::OnClickUpgrade()
{
    const sMaterielConfig* pTarget = GetTarget();
    if (!pTarget || !CanPay(pTarget->nDrawingID, pTarget->nUpgradeCondition))
        return;
    GetNode<CUIProgress>("Slider_Progress")->Begin(SECONDS, {*this, &CUI_Game_Upgrade::ExUpgrade});
    CAudioUtil::Instance().PlayUISound("sound_ui_create_weapon.mp3");
}

// The new one is as worn as the old one was.
void CUI_Game_Upgrade::ExUpgrade()
{
    const sMaterielConfig* pTarget = GetTarget();
    CPackPart_Director& pack = *GetDirectorPack();
    if (!pTarget || !CanPay(pTarget->nDrawingID, pTarget->nUpgradeCondition))
        return;
    CMateriel* pOld = pack.GetCurrentPack().TakeOut(m_pCurData->uUID, 1);
    if (!pOld)
        return;
    const int32_t nPercent = std::max(pOld->GetEndurancePercent(), pOld->IsBroken() ? 0 : 1);
    pOld->Release();
    CConditionGroup::Execute(pTarget->nUpgradeCondition);
    pack.AddMateriel(ePackType::Auto, pTarget->nID, 1, nPercent, true);
    const auto onSucc = m_pCurData->onUpgradeSucc;
    Hide();
    onSucc();
    CAudioUtil::Instance().PlayUISound("sound_ui_create_finish.mp3");
}
