#include "core/ui/ui_mgr.h"
#include "data/scene_config.h"
#include "data/table.h"
#include "engine/ui/text.h"
#include "entity/entity_system.h"
#include "entity/played.h"
#include "entity/travel.h"
#include "parts/equipment_part.h"
#include "sceneobj/scene_windows.h"
#include "ui/item/container.h"
#include "ui/item/item_view.h"
#include "ui/item/pick_number.h"

namespace {

enum eText : int32_t { NoRoom = 1083, StaysHome = 4030, BagTitle = 5007, NextStop = 5039, BareHands = 5041 };

// Before one leaves home: the store beside the bag. A tap takes one thing, a stack, or asks how many, as the thing says.
class CUI_Game_GoOutPack : public CUIWindow<sGoOutPackData, CUIBase_FullScreenWnd> {
    using ePickType = sMaterielConfig::ePickType;

    bool OnLoadWidget() override
    {
        GetNode<CUIContainer>("Panel_Warehouse")->SetNodeCallback({*this, &CUI_Game_GoOutPack::OnClickWarehouseNode});
        GetNode<CUIContainer>("Panel_Pack")->SetNodeCallback({*this, &CUI_Game_GoOutPack::OnClickPackNode});
        OnClick("Bt_GoOut", &CUI_Game_GoOutPack::OnClickGoOut);
        return true;
    }
    bool OnShowPre(const sGoOutPackData& data) override
    {
        const sSceneConfig* pPlace = Table<CSceneConfigLoader>().GetConfig(data.nSceneID);
        if (!GetDirectorPack() || !pPlace)
            return false;
        GetNode("Bt_GoOut")->Find("Lb_Text")->Get<engine::Text>()->SetText(TextOf(NextStop, pPlace->szStringName));
        TakeBackToWarehouse();
        UpdateView();
        for (const std::string_view szGrid : {"Panel_Warehouse", "Panel_Pack"})
            GetNode<CUIContainer>(szGrid)->ScrollToTop();
        if (!IsArmed())
            ShowErrorTips(TextOf(BareHands));
        return true;
    }
    static bool IsArmed()
    {
        const auto isWeapon = [](const CMateriel* pMateriel) {
            return pMateriel && pMateriel->GetConfig().eClass == sMaterielConfig::eMaterielClass::eWeapon;
        };
        return std::ranges::any_of(Played::CharacterPart<CEquipmentPart_Character>()->GetShortcutArray(), isWeapon,
                                   &CEquipmentSlot::GetMateriel) ||
               std::ranges::any_of(GetDirectorPack()->GetBag().GetAllMateriel(), isWeapon,
                                   [](uint64_t uUID) { return EntitySystem().GetEntity<CMateriel>(uUID); });
    }

    // Whoever carried more has left the team.
    static void TakeBackToWarehouse()
    {
        CContainer& bag = GetDirectorPack()->GetBag();
        for (int32_t nOver = -bag.GetGridLeft(); nOver > 0; --nOver)
            bag.MoveMateriel(bag.GetAllMateriel().back(), CContainer::ALL, GetDirectorPack()->GetWarehouse());
    }
    void UpdateView()
    {
        const CContainer& warehouse = GetDirectorPack()->GetWarehouse();
        GetNode<CUIContainer>("Panel_Warehouse")->Refresh(NodesOf(warehouse));
        GetNode("Lb_EmptyTips")->SetActive(warehouse.GetAllMateriel().empty());
        const CContainer& bag = GetDirectorPack()->GetBag();
        const int32_t nSize = std::max(bag.GetGridSize(), int32_t(bag.GetAllMateriel().size()));
        GetNode<CUIContainer>("Panel_Pack")->Refresh(NodesOf(bag), nSize);
        GetNode<engine::Text>("Lb_Title_Pack")->SetText(TextOf(BagTitle, bag.GetAllMateriel().size(), nSize));
    }

    void OnClickWarehouseNode(uint64_t uUID)
    {
        const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
        if (!pMateriel)
            return;
        if (pMateriel->GetConfig().eSubType == eConfigClassSubType::RenWu)
            return ShowErrorTips(TextOf(StaysHome));
        if (GetDirectorPack()->GetBag().GetCanAddNum(pMateriel->GetConfigID()) == 0)
            return ShowErrorTips(TextOf(NoRoom));
        Take(*pMateriel, pMateriel->GetConfig().nCoverNum, true);
    }
    void OnClickPackNode(uint64_t uUID)
    {
        if (const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID))
            Take(*pMateriel, CContainer::ALL, false);
    }

    void Take(const CMateriel& materiel, int32_t nGroup, bool bAlong)
    {
        const auto move = [this, uUID = materiel.GetUID(), bAlong](int32_t nNum) {
            const CPackPart_Director& pack = *GetDirectorPack();
            const sSide store{pack.GetWarehouse(), "Panel_Warehouse"}, bag{pack.GetBag(), "Panel_Pack"};
            ChangeSides(*this, uUID, nNum, bAlong ? store : bag, bAlong ? bag : store, [this] { UpdateView(); });
        };
        const sMaterielConfig& config = materiel.GetConfig();
        if (config.ePickType_GoOut != ePickType::Window || materiel.GetNum() == 1)
            return move(config.ePickType_GoOut == ePickType::Group ? nGroup : 1);
        ShowWnd(sPickNumberData{config.szIcon, config.szStringName, materiel.GetNum(), {*this, move}});
    }

    void OnClickGoOut() { TravelTo(m_pCurData->nSceneID, m_pCurData->nSpawnPointID); }
    void OnClickClose() override
    {
        const auto onClose = m_pCurData->onClickCloseCallback;
        Hide();
        onClose();
    }
};
const CWndMaker<CUI_Game_GoOutPack> s_maker("UI_Game_GoOutPack");

} // namespace
