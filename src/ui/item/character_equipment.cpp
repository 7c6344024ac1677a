#include "combat/fight_part.h"
#include "combat/life_part.h"
#include "core/audio/audio_util.h"
#include "core/game_config.h"
#include "core/ui/ui_img_prop.h"
#include "core/ui/ui_mgr.h"
#include "engine/ui/text.h"
#include "entity/entity_system.h"
#include "ui/item/change_ammo.h"
#include "ui/item/character_pages.h"
#include "ui/item/container.h"
#include "ui/item/item_view.h"

namespace {

constexpr int32_t TEXT_NO_ROOM = 1083;

sUIContainerNode NodeOf(const CEquipmentSlot& slot, uint64_t uSelected)
{
    const CMateriel* pMateriel = slot.GetMateriel();
    sUIContainerNode node = pMateriel ? sUIContainerNode(*pMateriel) : sUIContainerNode();
    node.bIsSelectedDefault = pMateriel && slot.GetUID() == uSelected;
    if (pMateriel && pMateriel->GetConfig().nCoverNum == 1)
        node.nNum = 0;
    return node;
}

} // namespace

using Page = CUI_Game_Character_OperateEquipment;

bool Page::OnLoadWidget()
{
    for (const std::string_view szGrid : {"Pack_Equipment", "Pack_Shortcut"})
        m_pWnd->GetNode<CUIContainer>(szGrid)->SetNodeCallback({*this, &Page::OnClickNode});
    m_pWnd->GetNode<CUIContainer>("Pack_Ammo")->SetNodeCallback({*this, &Page::OnClickAmmoNode});
    return true;
}

void Page::OnShow()
{
    SetIcon(*m_pWnd->GetRootNode(), "Img_Head", CUI_Game_Character::GetCharacter().GetConfig().szIcon_HeadBody);
    RefreshPropBar();
    RefreshEquipment();
    RefreshShortcut();
}

void Page::RefreshPropBar()
{
    const CCharacter& character = CUI_Game_Character::GetCharacter();
    const auto show = [this](std::string_view szPanel, int32_t nNow, int32_t nMost, int32_t nLow) {
        engine::Object& panel = *m_pWnd->GetNode(szPanel);
        const auto color =
            nNow <= nLow ? CUIDefine::sImgProp::propBarLowColor : CUIDefine::sImgProp::propBarNormalColor;
        ShowBar(panel, float(nNow) / float(std::max(nMost, 1)), color);
        panel.Find("Lb_Value")->Get<engine::Text>()->SetText(fmt::format("{}/{}", nNow, nMost));
    };
    if (const auto* pFight = character.GetPart<CFightPart>())
        show("Panel_HP", pFight->GetCurHP(), pFight->GetMaxHP(), DGameConfig::nHpLow);
    if (const auto* pLife = character.GetPart<CLifePart>())
        show("Panel_Hungry", pLife->GetCurHungry(), pLife->GetMaxHungry(), DGameConfig::nHungryLow);
}

void Page::RefreshEquipment()
{
    std::vector<sUIContainerNode> listNode;
    int32_t nDefence = 0;
    for (const CEquipmentSlot& slot : CUI_Game_Character::GetEquipment().GetEquipmentArray()) {
        listNode.push_back(NodeOf(slot, m_pWnd->GetCurReceiptID()));
        if (const CMateriel* pMateriel = slot.GetMateriel())
            nDefence += DefenceOf(*pMateriel);
    }
    m_pWnd->GetNode<CUIContainer>("Pack_Equipment")->Refresh(std::move(listNode));
    ShowDefence(nDefence);
}

void Page::RefreshShortcut()
{
    std::vector<sUIContainerNode> listShortcut, listAmmo;
    for (CEquipmentSlot_ShortCut& slot : CUI_Game_Character::GetEquipment().GetShortcutArray()) {
        const CMateriel* pWeapon = slot.GetMateriel();
        listShortcut.push_back(NodeOf(slot, m_pWnd->GetCurReceiptID()));
        sUIContainerNode& ammo = listAmmo.emplace_back(NodeOf(slot.GetAmmo(), m_pWnd->GetCurReceiptID()));
        ammo.nReceiptID = slot.GetUID(); // it may be empty, and is still asked for
        ammo.bIsLocked = !pWeapon || pWeapon->GetConfig().listEquipAmmo.empty();
    }
    m_pWnd->GetNode<CUIContainer>("Pack_Shortcut")->Refresh(std::move(listShortcut));
    m_pWnd->GetNode<CUIContainer>("Pack_Ammo")->Refresh(std::move(listAmmo));
}

// --- The number of the defence runs to where it belongs.

void Page::ShowDefence(int32_t nDefence)
{
    m_nDefence = nDefence;
    m_rolling = EachFrame(*this, &Page::RollDefence);
}

void Page::RollDefence(float fDt)
{
    constexpr float SPEED = 60; // points a second
    const float fLeft = float(m_nDefence) - m_fShownDefence;
    m_fShownDefence += std::clamp(fLeft, -SPEED * fDt, SPEED * fDt);
    m_pWnd->GetNode<engine::Text>("Lb_Defence")->SetText(std::to_string(int32_t(std::round(m_fShownDefence))));
    if (m_fShownDefence == float(m_nDefence))
        m_rolling.End();
}

// --- On and off

void Page::OnClickNode(uint64_t uUID)
{
    const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
    if (!pMateriel)
        return;
    sItemDetailData data{uUID};
    data.onClickUnEquip = {*this, &Page::OnClickOperationUnEquip};
    if (pMateriel->GetConfig().bCanRepair)
        data.onClickRepair = {*m_pWnd, &CUI_Game_Character::OnClickOperationRepair};
    m_pWnd->ShowDetail(std::move(data));
}

// A weapon takes its ammunition along.
bool Page::HasRoomFor(uint64_t uUID)
{
    int32_t nCells = 1;
    for (CEquipmentSlot_ShortCut& slot : CUI_Game_Character::GetEquipment().GetShortcutArray())
        nCells += slot.GetUID() == uUID && !slot.GetAmmo().IsEmpty();
    return GetDirectorPack()->GetCurrentPack().GetGridLeft() >= nCells;
}

void Page::OnClickOperationUnEquip()
{
    const uint64_t uUID = m_pWnd->GetCurReceiptID();
    if (!HasRoomFor(uUID))
        return ShowErrorTips(TextOf(TEXT_NO_ROOM));
    TakeOff(uUID);
}

// --- Ammunition

void Page::OnClickAmmoNode(uint64_t uWeaponUID)
{
    for (CEquipmentSlot_ShortCut& slot : CUI_Game_Character::GetEquipment().GetShortcutArray()) {
        if (slot.GetUID() != uWeaponUID)
            continue;
        m_nCurAmmoIndex = slot.GetIndex();
        if (slot.GetAmmo().IsEmpty())
            return OnClickOperationChangeAmmo();
        sItemDetailData data{slot.GetAmmo().GetUID()};
        data.onClickUnEquip = {*this, &Page::OnClickOperationUnEquipAmmo};
        data.onClickChange = {*this, &Page::OnClickOperationChangeAmmo};
        return m_pWnd->ShowDetail(std::move(data));
    }
}

void Page::OnClickOperationChangeAmmo()
{
    CEquipmentSlot_ShortCut& shortcut = *CUI_Game_Character::GetEquipment().GetShortcutNode(m_nCurAmmoIndex);
    const engine::Object& place = *m_pWnd->GetNode("Pack_Ammo")->Find(fmt::format("Place_{}", shortcut.GetIndex() + 1));
    const engine::Rect& rect = *place.GetRect();
    sChangeAmmoData data{shortcut.GetUID(),
                         place.WorldMatrix().Point(rect.Min() + rect.Size() / 2.0f).x,
                         {*this, &Page::OnClickEquipAmmo}};
    if (!shortcut.GetAmmo().IsEmpty())
        data.onClickUnEquipAmmo = {*this, &Page::OnClickOperationUnEquipAmmo};
    ShowWnd(data);
}

void Page::OnClickEquipAmmo(uint64_t uUID)
{
    CUI_Game_Character::GetEquipment().EquipAmmo(uUID, m_nCurAmmoIndex, GetDirectorPack()->GetCurrentPack());
}

void Page::OnClickOperationUnEquipAmmo()
{
    CEquipmentSlot_Ammo& slot = *CUI_Game_Character::GetEquipment().GetAmmoNode(m_nCurAmmoIndex);
    const CMateriel* pAmmo = slot.GetMateriel();
    CContainer& pack = GetDirectorPack()->GetCurrentPack();
    if (pAmmo && pack.GetCanAddNum(pAmmo->GetConfigID()) < pAmmo->GetNum())
        return ShowErrorTips(TextOf(TEXT_NO_ROOM));
    TakeOff(slot.GetUID());
}

void Page::TakeOff(uint64_t uUID)
{
    CUI_Game_Character::GetEquipment().UnEquip(uUID);
    GetDirectorPack()->GetCurrentPack().RefreshContainer();
    CAudioUtil::Instance().PlayUISound("sound_ui_equip.mp3");
    m_pWnd->Refresh();
}
