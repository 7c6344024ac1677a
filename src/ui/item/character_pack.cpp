#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "core/ui/ui_mgr.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "entity/entity_system.h"
#include "ui/item/character_pages.h"
#include "ui/item/container.h"
#include "ui/item/item_detail.h"
#include "ui/item/item_view.h"
#include "ui/item/upgrade.h"

namespace {

enum eText : int32_t { DropTitle = 1052, DropQuestion = 1087, Broken = 1351, NotForThis = 1352, NoShortcut = 1353 };
constexpr engine::Color HAS_ROOM = engine::Rgb(0xD9C59C), FULL = engine::Rgb(0xF25537); // on the dark of the window

} // namespace

bool CUI_Game_Character_OperateWarehouse::OnLoadWidget()
{
    for (const std::string_view szGrid : {"Panel_Warehouse", "Panel_Pack"})
        m_pWnd->GetNode<CUIContainer>(szGrid)->SetNodeCallback(
            {*this, &CUI_Game_Character_OperateWarehouse::OnClickNode});
    m_pWnd->GetNode<engine::Toggle>("Bt_Bag_Task")->changed.Add(*this, [this](bool bOn) {
        if (std::exchange(m_bTask, bOn) == bOn) // it goes back to the bag by itself as the window closes
            return;
        CAudioUtil::Instance().PlayClickSound();
        OnShow();
    });
    return true;
}

void CUI_Game_Character_OperateWarehouse::OnHide()
{
    m_bTask = false;
    m_pWnd->GetNode<engine::Toggle>("Bt_Bag_Pack")->SetOn(true);
}

CContainer& CUI_Game_Character_OperateWarehouse::GetContainer() const
{
    return m_bTask ? GetDirectorPack()->GetWarehouse() : GetDirectorPack()->GetCurrentPack();
}

void CUI_Game_Character_OperateWarehouse::OnShow()
{
    const CPackPart_Director& pack = *GetDirectorPack();
    const bool bHome = pack.GetCurrentPackType() == ePackType::Warehouse;
    m_pWnd->GetNode("Panel_Store")->SetActive(bHome);
    m_pWnd->GetNode("Panel_Bag")->SetActive(!bHome);

    const uint64_t uSelected = m_pWnd->GetCurReceiptID();
    std::vector<sUIContainerNode> listTask = NodesOf(pack.GetWarehouse(), uSelected);
    std::erase_if(listTask, [](const auto& node) { return node.pConfig->eSubType != eConfigClassSubType::RenWu; });
    std::vector<sUIContainerNode> listPack = NodesOf(pack.GetCurrentPack(), uSelected);
    const int32_t nSize = pack.GetBag().GetGridSize();
    const auto setText = [&](std::string_view szLabel, const std::string& szText) {
        m_pWnd->GetNode<engine::Text>(szLabel)->SetText(szText);
    };
    setText("Lb_Num_Pack", std::to_string(listPack.size()));
    setText("Lb_Num_Task", std::to_string(listTask.size()));
    setText("Lb_PackSize", fmt::format("( {} / {} )", listPack.size(), nSize));
    m_pWnd->GetNode<engine::Text>("Lb_PackSize")->SetColor(int32_t(listPack.size()) < nSize ? HAS_ROOM : FULL);
    m_pWnd->GetNode("Lb_EmptyTips")->SetActive(listPack.empty());
    auto* pGrid = m_pWnd->GetNode<CUIContainer>(bHome ? "Panel_Warehouse" : "Panel_Pack");
    pGrid->Refresh(std::move(m_bTask ? listTask : listPack), m_bTask ? 0 : nSize);
}

void CUI_Game_Character_OperateWarehouse::OnClickNode(uint64_t uUID)
{
    const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
    if (!pMateriel)
        return;
    using Page = CUI_Game_Character_OperateWarehouse;
    using eClass = sMaterielConfig::eMaterielClass;
    const sMaterielConfig& config = pMateriel->GetConfig();
    sItemDetailData data{uUID};
    if (config.eEquipLocate != sMaterielConfig::eEquipPart::Null)
        data.onClickEquip = {*this, &Page::OnClickOperationEquip};
    if (config.eClass == eClass::eMedicament || config.eClass == eClass::eDrawing)
        data.onClickUse = {*this, &Page::OnClickOperationUse};
    if (config.bCanRepair)
        data.onClickRepair = {*m_pWnd, &CUI_Game_Character::OnClickOperationRepair};
    if (config.nUpgradeCreateMaterielID != 0)
        data.onClickUpgrade = {*this, [this, uUID] { ShowWnd(sUpgradeData{uUID, {}, {*this, &Page::OnUpgraded}}); }};
    if (config.bCanDrop)
        data.onClickDrop = {*this, &Page::OnClickOperationDrop};
    m_pWnd->ShowDetail(std::move(data));
}

void CUI_Game_Character_OperateWarehouse::OnUpgraded(uint64_t)
{
    GetContainer().RefreshContainer();
    m_pWnd->Refresh();
}

void CUI_Game_Character_OperateWarehouse::OnClickOperationEquip()
{
    const uint64_t uUID = m_pWnd->GetCurReceiptID();
    const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
    CEquipmentPart_Character& equipment = CUI_Game_Character::GetEquipment();
    if (!pMateriel)
        return;
    const sMaterielConfig& config = pMateriel->GetConfig();
    if (pMateriel->IsBroken() && !config.bKeepWhenBroke)
        return ShowErrorTips(TextOf(Broken));
    if (!equipment.CanEquip(config.nID))
        return ShowErrorTips(TextOf(NotForThis));
    const bool bForHand = config.eEquipLocate == sMaterielConfig::eEquipPart::ShortCut;
    if (bForHand && std::ranges::none_of(equipment.GetShortcutArray(), &CEquipmentSlot::IsEmpty))
        return ShowErrorTips(TextOf(NoShortcut));
    if (const CMateriel* pTaken = GetContainer().TakeOut(uUID, bForHand ? config.nCoverNum : 1))
        equipment.Equip(pTaken->GetUID());
    CAudioUtil::Instance().PlayUISound("sound_ui_equip.mp3");
}

void CUI_Game_Character_OperateWarehouse::OnClickOperationUse()
{
    auto* pMateriel = EntitySystem().GetEntity<CMateriel>(m_pWnd->GetCurReceiptID());
    if (pMateriel)
        pMateriel->OnUse(CUI_Game_Character::GetCharacter().GetUID());
}

void CUI_Game_Character_OperateWarehouse::OnClickOperationDrop()
{
    const uint64_t uUID = m_pWnd->GetCurReceiptID();
    CClientGlobal::Instance()->GetTipsSystem().ShowWndTips(
        eTipsUrgentType::Warning, TextOf(DropTitle), TextOf(DropQuestion), {*this, [this, uUID] { ExDrop(uUID); }});
}

// All of them. Nothing is left lying about.
void CUI_Game_Character_OperateWarehouse::ExDrop(uint64_t uUID)
{
    auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
    if (!pMateriel || !GetContainer().RemoveMateriel(uUID))
        return;
    Fire<eMSG::Game_Chatacter_DropMateriel>({pMateriel->GetConfigID(), pMateriel->GetNum()});
    pMateriel->Release();
    m_pWnd->Refresh();
}
