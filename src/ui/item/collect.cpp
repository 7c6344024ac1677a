#include "engine/ui/text.h"
#include "entity/entity_system.h"
#include "parts/window_data.h"
#include "ui/item/container.h"
#include "ui/item/item_view.h"

namespace {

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
        constexpr int32_t IN_HERE = 5341;
        GetNode<engine::Text>("Lb_DropTitle")->SetText(data.szDropTitle.empty() ? TextOf(IN_HERE) : data.szDropTitle);
        if (!GetDrop())
            return false;
        Refresh();
        return true;
    }
    void OnHideEnd(const sLootData& data) override { data.onHideCallback(); }

    void Move(uint64_t uUID, bool bTake)
    {
        CContainer* pDrop = GetDrop();
        if (!pDrop)
            return Hide();
        const sSide drop{*pDrop, "Panel_DropPack"}, pack{GetDirectorPack()->GetCurrentPack(), "Container_Pack"};
        ChangeSides(*this, uUID, CContainer::ALL, bTake ? drop : pack, bTake ? pack : drop, [this] { Refresh(); });
    }
    // Where one can put nothing, no empty places show.
    virtual int32_t GetPlaces(const CContainer&) const { return 0; }
    virtual void OnAllTaken() { Hide(); }
    void Refresh()
    {
        const CContainer* pDrop = GetDrop();
        if (!pDrop)
            return Hide();
        ShowPack(*this);
        const int32_t nPlaces = GetPlaces(*pDrop);
        GetNode<CUIContainer>("Panel_DropPack")->Refresh(NodesOf(*pDrop), nPlaces);
        GetNode("Lb_Nothing")->SetActive(nPlaces == 0 && pDrop->GetAllMateriel().empty());
    }

private:
    // None when whoever had it is gone.
    CContainer* GetDrop() const
    {
        const auto* pOwner = m_pCurData ? EntitySystem().GetEntity(m_pCurData->uUID) : nullptr;
        const auto* pPack = pOwner ? pOwner->GetPart<CPackPart>() : nullptr;
        return pPack ? pPack->GetContainer(m_pCurData->eContainer) : nullptr;
    }
    void OnClickDropNode(uint64_t uUID) { Move(uUID, true); }
    void OnClickCollectAll();
};

// Drawings first: they need no room.
void CUI_Game_Collect_Undrop::OnClickCollectAll()
{
    CContainer* pDrop = GetDrop();
    if (!pDrop)
        return Hide();
    if (TakeAll(*pDrop, true))
        pDrop->GetAllMateriel().empty() ? OnAllTaken() : Refresh();
}

// A cupboard, into which one can put things as well.
class CUI_Game_Collect_Drop : public CUI_Game_Collect_Undrop {
    bool OnLoadWidget() override
    {
        GetNode<CUIContainer>("Container_Pack")->SetNodeCallback({*this, &CUI_Game_Collect_Drop::OnClickCharacterNode});
        return CUI_Game_Collect_Undrop::OnLoadWidget();
    }
    void OnClickCharacterNode(uint64_t uUID) { Move(uUID, false); }
    int32_t GetPlaces(const CContainer& drop) const override { return drop.GetGridSize(); }
    void OnAllTaken() override { Refresh(); }
};

using enum CUIDefine::eUIWnd;
const CWndMaker<CUI_Game_Collect_Undrop> s_undrop(UI_Game_Collect_Undrop, "UI_Game_Collect_Undrop");
const CWndMaker<CUI_Game_Collect_Undrop> s_undropHome(UI_Game_Collect_Undrop_home, "UI_Game_Collect_Undrop_home");
const CWndMaker<CUI_Game_Collect_Drop> s_drop(UI_Game_Collect_Drop, "UI_Game_Collect_Drop");
const CWndMaker<CUI_Game_Collect_Drop> s_dropHome(UI_Game_Collect_Drop_home, "UI_Game_Collect_Drop_home");

} // namespace
