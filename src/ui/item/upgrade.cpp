#include "ui/item/upgrade.h"

#include "core/audio/audio_util.h"
#include "core/ui/ui_mgr.h"
#include "entity/entity_system.h"
#include "parts/crafting.h"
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
    const sMaterielConfig* pTarget = Craft::GetUpgraded(data.uUID);
    if (!pTarget)
        return false;
    GetNode<CUIConditionGroup>("Panel_Left")->Refresh(EntitySystem().GetEntity<CMateriel>(data.uUID)->GetConfig(), 0);
    auto& cost = *GetNode<CUIConditionGroup>("Panel_Upgrade");
    cost.Refresh(*pTarget, pTarget->nUpgradeCondition);
    GetNode("Panel_DoButton")->SetActive(cost.CheckDrawing(pTarget->nDrawingID));
    ShowPayOr(*this, "Bt_Confirm", "Panel_Tips", pTarget->nUpgradeCondition);
    return true;
}

void CUI_Game_Upgrade::OnClickUpgrade()
{
    std::string szReason;
    if (!Craft::CanUpgrade(m_pCurData->uUID, szReason))
        return ShowErrorTips(szReason);
    GetNode<CUIProgress>("Slider_Progress")->Begin(SECONDS, {*this, &CUI_Game_Upgrade::ExUpgrade});
    CAudioUtil::Instance().PlayUISound("sound_ui_create_weapon.mp3");
}

void CUI_Game_Upgrade::ExUpgrade()
{
    const sUpgradeData data = *m_pCurData;
    std::string szReason;
    const uint64_t uNewUID = Craft::Upgrade(data.uUID, szReason, data.onUpgradePre);
    if (uNewUID == 0)
        return ShowErrorTips(szReason);
    Hide();
    data.onUpgradeSucc(uNewUID);
    CAudioUtil::Instance().PlayUISound("sound_ui_create_finish.mp3");
}
