#include "engine/ui/text.h"
#include "entity/entity_system.h"
#include "parts/window_data.h"
#include "ui/item/container.h"
#include "ui/item/item_view.h"

namespace {

enum eText : int32_t { NoRoom = 1083, NothingThere = 1122 };

// Somebody else's things beside one's own: a tap takes them, and one button takes them all.
class CUI_Game_Collect_Undrop : public CUIWindow<sLootData, CUIBase_FullScreenWnd> {
protected:
    bool OnLoadWidget() override
    {
        GetNode<CUIContainer>("Panel_DropPack")->SetNodeCallback({*this, &CUI_Game_Collect_Undrop::OnClickDropNode});
        OnClick("Bt_CollectAll", &CUI_Game_Collect_Undrop::OnClickCollectAll);
        return true;
    }
    bool OnShowPre(const sLootData& data) override
    {
        GetNode<engine::Text>("Lb_DropTitle")->SetText(data.szDropTitle);
        if (!GetDrop())
            return false;
        Refresh();
        return true;
    }
    void OnHideEnd(const sLootData& data) override { data.onHideCallback(); }

    // None when whoever had it is gone.
    CContainer* GetDrop() const
    {
        const auto* pOwner = m_pCurData ? EntitySystem().GetEntity(m_pCurData->uUID) : nullptr;
        const auto* pPack = pOwner ? pOwner->GetPart<CPackPart>() : nullptr;
        return pPack ? pPack->GetContainer(m_pCurData->eContainer) : nullptr;
    }
    // As much of a stack as there is room for.
    void Move(uint64_t uUID, CContainer& from, CContainer& to, std::string_view szFrom, std::string_view szTo)
    {
        const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
        if (!pMateriel)
            return;
        const sMaterielConfig& config = pMateriel->GetConfig();
        const auto v2From = GetNode<CUIContainer>(szFrom)->FindPlace(uUID, config);
        const bool bMoved = from.MoveMateriel(uUID, std::numeric_limits<int32_t>::max(), to) > 0;
        Refresh();
        if (bMoved)
            ShowWay(*this, config, v2From, GetNode<CUIContainer>(szTo)->FindPlace(uUID, config));
        else
            ShowErrorTips(GetText(NoRoom));
    }
    // Where one can put nothing, no empty places show.
    virtual int32_t GetPlaces(const CContainer&) const { return 0; }
    virtual void OnCollected(const CContainer& drop)
    {
        if (drop.GetAllMateriel().empty())
            Hide();
    }

private:
    void Refresh()
    {
        const CContainer* pDrop = GetDrop();
        if (!pDrop)
            return Hide();
        ShowPack(*this);
        const int32_t nPlaces = GetPlaces(*pDrop);
        const bool bIsOver = nPlaces == 0 && pDrop->GetAllMateriel().empty();
        GetNode<CUIContainer>("Panel_DropPack")->Refresh(NodesOf(*pDrop), nPlaces);
        GetNode("Lb_Nothing")->SetActive(bIsOver);
        GetNode("Bt_CollectAll")->SetActive(!bIsOver);
    }
    void OnClickDropNode(uint64_t uUID)
    {
        CContainer* pDrop = GetDrop();
        if (!pDrop)
            return Hide();
        Move(uUID, *pDrop, GetDirectorPack()->GetCurrentPack(), "Panel_DropPack", "Container_Pack");
    }
    void OnClickCollectAll();
};

// Drawings first: they need no room.
void CUI_Game_Collect_Undrop::OnClickCollectAll()
{
    CContainer* pDrop = GetDrop();
    if (!pDrop)
        return Hide();
    std::vector<uint64_t> listUID = pDrop->GetAllMateriel();
    if (listUID.empty())
        return ShowErrorTips(GetText(NothingThere));
    std::ranges::stable_partition(listUID, [](uint64_t uUID) {
        const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
        return pMateriel && pMateriel->GetConfig().eClass == sMaterielConfig::eMaterielClass::eDrawing;
    });
    int32_t nMoved = 0;
    for (const uint64_t uUID : listUID)
        nMoved +=
            pDrop->MoveMateriel(uUID, std::numeric_limits<int32_t>::max(), GetDirectorPack()->GetCurrentPack()) > 0;
    if (nMoved == 0)
        return ShowErrorTips(GetText(NoRoom));
    Refresh();
    OnCollected(*pDrop);
}

// A cupboard, into which one can put things as well.
class CUI_Game_Collect_Drop : public CUI_Game_Collect_Undrop {
    bool OnLoadWidget() override
    {
        GetNode<CUIContainer>("Container_Pack")->SetNodeCallback({*this, &CUI_Game_Collect_Drop::OnClickCharacterNode});
        return CUI_Game_Collect_Undrop::OnLoadWidget();
    }
    void OnClickCharacterNode(uint64_t uUID)
    {
        CContainer* pDrop = GetDrop();
        if (!pDrop)
            return Hide();
        Move(uUID, GetDirectorPack()->GetCurrentPack(), *pDrop, "Container_Pack", "Panel_DropPack");
    }
    int32_t GetPlaces(const CContainer& drop) const override { return drop.GetGridSize(); }
    void OnCollected(const CContainer&) override {} // there may be something to put in
};

using enum CUIDefine::eUIWnd;
const CWndMaker<CUI_Game_Collect_Undrop> s_undrop(UI_Game_Collect_Undrop, "UI_Game_Collect_Undrop");
const CWndMaker<CUI_Game_Collect_Undrop> s_undropHome(UI_Game_Collect_Undrop_home, "UI_Game_Collect_Undrop_home");
const CWndMaker<CUI_Game_Collect_Drop> s_drop(UI_Game_Collect_Drop, "UI_Game_Collect_Drop");
const CWndMaker<CUI_Game_Collect_Drop> s_dropHome(UI_Game_Collect_Drop_home, "UI_Game_Collect_Drop_home");

} // namespace
