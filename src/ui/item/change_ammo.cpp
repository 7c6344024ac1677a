#include "ui/item/change_ammo.h"

#include "core/audio/audio_util.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_parts.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "entity/played.h"
#include "parts/equipment_part.h"
#include "ui/item/item_view.h"

namespace {

// Lists the stacks at hand that fit a weapon, in a window's "SV_ChangeAmmo".
void ShowAmmo(const CUIBase& wnd, const CMateriel& weapon, const engine::Callback<void(uint64_t)>& onClick)
{
    std::vector<const CMateriel*> listAmmo;
    for (const uint64_t uUID : GetDirectorPack()->GetCurrentPack().GetAllMateriel()) {
        const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
        if (pMateriel && std::ranges::count(weapon.GetConfig().listEquipAmmo, pMateriel->GetConfigID()))
            listAmmo.push_back(pMateriel);
    }
    engine::Object& list = *wnd.GetNode("SV_ChangeAmmo");
    const auto listRow = FillRows(*list.Find("Content"), "ui_changeammo_item", listAmmo.size());
    for (size_t i = 0; i < listRow.size(); ++i) {
        const sMaterielConfig& config = listAmmo[i]->GetConfig();
        SetIcon(*listRow[i], "Img_Icon", config.szIcon);
        listRow[i]->Find("Lb_Name")->Get<engine::Text>()->SetText(config.szStringName);
        listRow[i]->Find("Lb_Desc")->Get<engine::Text>()->SetText(config.szStringDesc_Short);
        listRow[i]->Find("Lb_Num")->Get<engine::Text>()->SetText(std::to_string(listAmmo[i]->GetNum()));
        auto* pButton = listRow[i]->Find("Bt_Equip")->Get<engine::Button>();
        pButton->clicked.Clear();
        OnButtonClick(pButton, {*listRow[i], [onClick, uUID = listAmmo[i]->GetUID()] { onClick(uUID); }});
    }
    list.Get<engine::ScrollView>()->ScrollToTop();
    wnd.GetNode("Lb_Empty")->SetActive(listAmmo.empty());
}

void PlayLoadSound()
{
    CAudioUtil::Instance().PlayUISound("sound_ui_changeammo.mp3");
}

// What is a weapon of the bag's window to be loaded with? Its opener does it.
class CUI_Game_ChangeAmmo : public CUIWindow<sChangeAmmoData, CUIBase_SecondWnd> {
    bool OnLoadWidget() override
    {
        OnClick("Bt_UnEquip", &CUI_Game_ChangeAmmo::OnClickUnEquipAmmo);
        return true;
    }
    bool OnShowPre(const sChangeAmmoData& data) override
    {
        const auto* pWeapon = EntitySystem().GetEntity<CMateriel>(data.uCurWeapon);
        if (!pWeapon)
            return false;
        ShowAmmo(*this, *pWeapon, {*this, &CUI_Game_ChangeAmmo::OnClickChangeAmmo});
        GetNode("Bt_UnEquip")->SetActive(bool(data.onClickUnEquipAmmo));
        engine::Object& arrow = *GetNode("Img_Arrow");
        arrow.SetPosition({data.fPlace, arrow.Position().y});
        return true;
    }
    void OnClickChangeAmmo(uint64_t uUID)
    {
        const auto onClick = m_pCurData->onClickChangeAmmo;
        Hide();
        onClick(uUID);
        PlayLoadSound();
    }
    void OnClickUnEquipAmmo()
    {
        const auto onClick = m_pCurData->onClickUnEquipAmmo;
        Hide();
        onClick();
    }
};
const CWndMaker<CUI_Game_ChangeAmmo> s_maker("UI_Game_ChangeAmmo_new");

// The same in play, for the weapon in the hand.
class CUI_Game_Input_ChangeAmmo : public CUIBase_Scroll {
    bool OnShowPre() override
    {
        const auto* pEquipment = Played::CharacterPart<IEquipmentPart>();
        const CMateriel* pInHand = pEquipment ? pEquipment->GetInHand() : nullptr;
        if (!pInHand)
            return false;
        ShowAmmo(*this, *pInHand, {*this, &CUI_Game_Input_ChangeAmmo::OnClickChangeAmmo});
        return true;
    }
    void OnClickChangeAmmo(uint64_t uUID)
    {
        Hide();
        auto* pEquipment = Played::CharacterPart<CEquipmentPart_Character>();
        const CEquipmentSlot_ShortCut* pInHand = pEquipment ? pEquipment->GetCurrentShortcut() : nullptr;
        if (!pInHand)
            return;
        pEquipment->EquipAmmo(uUID, pInHand->GetIndex(), GetDirectorPack()->GetCurrentPack());
        PlayLoadSound();
    }
};
const CWndMaker<CUI_Game_Input_ChangeAmmo> s_inputMaker(CUIDefine::UI_Game_Input_ChangeAmmo,
                                                        "UI_Game_Input_ChangeAmmo");

} // namespace
