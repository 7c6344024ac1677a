#include "ui/game/shortcut_bar.h"

#include "character/character_states.h"
#include "core/audio/audio_util.h"
#include "core/game_config.h"
#include "core/ui/ui_base.h"
#include "core/ui/ui_img_prop.h"
#include "data/fields/materiel.h"
#include "engine/object/register.h"
#include "engine/ui/text.h"
#include "entity/played.h"
#include "parts/equipment_part.h"
#include "ui/item/item_view.h"

static const engine::Registered<CUIShortcutGroup> s_registered;

namespace {

void ShowItem(engine::Object& item, const CMateriel& materiel, bool bIsInHand)
{
    const sMaterielConfig& config = materiel.GetConfig();
    SetIcon(item, "Img_WeaponIcon", config.szIconShortcut);
    SetIcon(item, "Img_Bottom",
            bIsInHand ? "new_ui_caozuo_kuaijielan_xuanzhong.png" : "new_ui_caozuo_kuaijielan_zhengchang.png");
    const bool bWears = config.eOperate == sMaterielConfig::eOperateMode::AttackNear ||
                        config.eOperate == sMaterielConfig::eOperateMode::AttackFar;
    item.Find("Panel_Endurance")->SetActive(bWears);
    item.Find("Panel_Number")->SetActive(!bWears);
    item.Find("Lb_Num")->Get<engine::Text>()->SetText(
        std::to_string(materiel.GetPropNum(CPropValue::AfterCul, MaterielField_Num)));
    const float fLeft = float(materiel.GetEndurancePercent()) / 100;
    const bool bIsLow = fLeft <= DGameConfig::fEnduraceLowPercent;
    ShowBar(*item.Find("Slider_Endurance"), fLeft,
            bIsLow ? CUIDefine::sImgProp::enduranceSliderLow : engine::Color::White);
}

} // namespace

void CUIShortcutGroup::OnCreated()
{
    for (int32_t i = 0; i < GetObject().ChildCount(); ++i)
        OnButtonClick(GetObject().Child(i)->NeedBelow<engine::Button>(), {*this, [this, i] { OnClickShortcut(i); }});
}

void CUIShortcutGroup::Refresh()
{
    auto* pEquipment = Played::CharacterPart<CEquipmentPart_Character>();
    if (!pEquipment)
        return;
    for (int32_t i = 0; i < GetObject().ChildCount(); ++i) {
        const CEquipmentSlot_ShortCut* pSlot = pEquipment->GetShortcutNode(i);
        const CMateriel* pMateriel = pSlot ? pSlot->GetMateriel() : nullptr;
        GetObject().Child(i)->SetActive(pMateriel);
        if (pMateriel)
            ShowItem(*GetObject().Child(i), *pMateriel, pSlot == pEquipment->GetCurrentShortcut());
    }
}

// Whoever is busy has no hand free.
void CUIShortcutGroup::OnClickShortcut(int32_t nIndex)
{
    using enum eCharacterState;
    auto* pEquipment = Played::CharacterPart<CEquipmentPart_Character>();
    const auto* pStates = Played::CharacterPart<CCharacterStates>();
    const auto eState = pStates ? pStates->GetCurState() : std::nullopt;
    if (!pEquipment || (eState && eState != Idle && eState != Run && eState != Talk))
        return;
    const CEquipmentSlot_ShortCut* pCurrent = pEquipment->GetCurrentShortcut();
    if (pCurrent && pCurrent->GetIndex() == nIndex)
        pEquipment->ChangeToDefaultShortcut();
    else
        pEquipment->SetCurrentShortcut(nIndex);
    CAudioUtil::Instance().PlayUISound("sound_ui_equip.mp3");
}
