#include "ui/item/change_ammo.h"

#include "core/audio/audio_util.h"
#include "core/ui/ui_mgr.h"
#include "engine/ui/text.h"
#include "entity/entity_system.h"
#include "ui/item/container.h"
#include "ui/item/item_view.h"

static const CWndMaker<CUI_Game_ChangeAmmo> s_maker("UI_Game_ChangeAmmo_new");

bool CUI_Game_ChangeAmmo::OnLoadWidget()
{
    GetNode<CUIContainer>("SV_ChangeAmmo")->SetNodeCallback({*this, &CUI_Game_ChangeAmmo::OnClickChangeAmmo});
    OnClick("Bt_UnEquip", &CUI_Game_ChangeAmmo::OnClickUnEquipAmmo);
    return true;
}

bool CUI_Game_ChangeAmmo::OnShowPre(const sChangeAmmoData& data)
{
    const auto* pWeapon = EntitySystem().GetEntity<CMateriel>(data.uCurWeapon);
    if (!pWeapon)
        return false;
    const std::vector<int32_t>& listAmmo = pWeapon->GetConfig().listEquipAmmo;
    std::vector<sUIContainerNode> listNode = NodesOf(GetDirectorPack()->GetCurrentPack());
    std::erase_if(listNode,
                  [&](const auto& node) { return std::ranges::find(listAmmo, node.pConfig->nID) == listAmmo.end(); });
    GetNode("Lb_EmptyTips")->SetActive(listNode.empty());
    GetNode("Bt_UnEquip")->SetActive(bool(data.onClickUnEquipAmmo));
    GetNode<CUIContainer>("SV_ChangeAmmo")->Refresh(std::move(listNode));
    return true;
}

void CUI_Game_ChangeAmmo::OnClickChangeAmmo(uint64_t uUID)
{
    const auto onClick = m_pCurData->onClickChangeAmmo;
    Hide();
    onClick(uUID);
    CAudioUtil::Instance().PlayUISound("sound_ui_changeammo.mp3");
}

void CUI_Game_ChangeAmmo::OnClickUnEquipAmmo()
{
    const auto onClick = m_pCurData->onClickUnEquipAmmo;
    Hide();
    onClick();
}
