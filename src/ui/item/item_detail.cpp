#include "ui/item/item_detail.h"

#include "core/game_config.h"
#include "core/ui/ui_mgr.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "entity/entity_system.h"
#include "ui/item/item_view.h"

static const CWndMaker<CUI_Game_ItemDetail> s_maker("UI_Game_ItemDetail");

namespace {

enum eText : int32_t {
    YouHave = 5004,
    Use = 5210,
    PutOn = 5211,
    TakeOff = 5212,
    KeepAtHand = 5276,
    PutAway = 5277,
    Hits = 5287,
    Protects = 5288,
    Unload = 5298,
};

struct sAction {
    std::string_view szButton;
    engine::Callback<void()> sItemDetailData::*onClick;
    bool bIsUse = false; // what such things are for
};
constexpr sAction ACTIONS[] = {
    {"Bt_Equip", &sItemDetailData::onClickEquip, true},
    {"Bt_Use", &sItemDetailData::onClickUse, true},
    {"Bt_UnEquip", &sItemDetailData::onClickUnEquip, true},
    {"Bt_Change", &sItemDetailData::onClickChange},
    {"Bt_Repair", &sItemDetailData::onClickRepair},
    {"Bt_Upgrade", &sItemDetailData::onClickUpgrade},
    {"Bt_Drop", &sItemDetailData::onClickDrop},
};

} // namespace

bool CUI_Game_ItemDetail::OnLoadWidget()
{
    for (const sAction& action : ACTIONS) {
        OnButtonClick(GetNode<engine::Button>(action.szButton), {*this, [this, &action] {
                                                                     const auto onClick = (*m_pCurData).*action.onClick;
                                                                     onClick();
                                                                     Hide();
                                                                 }});
    }
    return true;
}

bool CUI_Game_ItemDetail::OnShowPre(const sItemDetailData& data)
{
    const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(data.uMaterielUID);
    if (!pMateriel)
        return false;
    RefreshContent(*pMateriel);
    RefreshButtons(*pMateriel);
    return true;
}

void CUI_Game_ItemDetail::RefreshContent(const CMateriel& materiel)
{
    const sMaterielConfig& config = materiel.GetConfig();
    SetIcon(*m_pRootNode, "Img_Icon", config.szIcon);
    GetNode<engine::Text>("Lb_Title")->SetText(config.szStringName);
    GetNode<engine::Text>("Lb_Desc")->SetText(DescriptionOf(config));
    GetNode<engine::Text>("Lb_Have")->SetText(
        TextOf(YouHave, GetDirectorPack()->GetOwnedNum(ePackType::BagAndWarehouse, config.nID)));
    const int32_t nDefence = DefenceOf(materiel);
    const std::string szValue = config.nAttackPowerMax > 0
                                    ? TextOf(Hits, config.nAttackPowerMin, config.nAttackPowerMax)
                                : nDefence > 0 ? TextOf(Protects, nDefence)
                                               : "";
    GetNode("Lb_Value")->SetActive(!szValue.empty());
    GetNode<engine::Text>("Lb_Value")->SetText(szValue);
    ShowCondition(*m_pRootNode, materiel);
    GetNode<engine::ScrollView>("SV_Content")->ScrollToTop();
}

// One of them is red: what mends a thing that is nearly gone, or else what it is for.
void CUI_Game_ItemDetail::RefreshButtons(const CMateriel& materiel)
{
    const bool bLow = float(materiel.GetEndurancePercent()) / 100 <= DGameConfig::fEnduraceLowPercent;
    std::string_view szMain = m_pCurData->onClickRepair && bLow ? "Bt_Repair" : "";
    for (const sAction& action : ACTIONS) {
        const bool bShown = bool((*m_pCurData).*action.onClick);
        GetNode(action.szButton)->SetActive(bShown);
        if (bShown && szMain.empty() && action.bIsUse)
            szMain = action.szButton;
    }
    for (const sAction& action : ACTIONS) {
        ShowAsMain(*GetNode(action.szButton), action.szButton == szMain);
    }
    const sMaterielConfig& config = materiel.GetConfig();
    const bool bForHand = config.eEquipLocate == sMaterielConfig::eEquipPart::ShortCut;
    GetNode<engine::Text>("Bt_Equip")->SetText(TextOf(bForHand ? KeepAtHand : PutOn));
    const bool bIsLoaded = config.eClass == sMaterielConfig::eMaterielClass::eAmmo;
    GetNode<engine::Text>("Bt_UnEquip")->SetText(TextOf(bForHand ? PutAway : bIsLoaded ? Unload : TakeOff));
    GetNode<engine::Text>("Bt_Use")->SetText(config.szStringUseTips.empty() ? TextOf(Use) : config.szStringUseTips);
}
