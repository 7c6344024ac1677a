#include "engine/ui/text.h"
#include "entity/entity_system.h"
#include "parts/window_data.h"
#include "ui/item/container.h"
#include "ui/item/item_view.h"

namespace {

enum eText : int32_t { GoOn = 5101, TakeAll = 5216, GiveForIt = 5340, InHere = 5341 };
constexpr int32_t ALL = std::numeric_limits<int32_t>::max();

// Somebody else's things beside one's own: a tap takes them, and one button takes them all. When the bag is full, a tap there
// leaves something here, and what was tapped waits for that.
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
        GetNode<engine::Text>("Lb_DropTitle")->SetText(data.szDropTitle.empty() ? TextOf(InHere) : data.szDropTitle);
        if (!GetDrop())
            return false;
        Refresh();
        return true;
    }
    void OnHideEnd(const sLootData& data) override
    {
        m_uWanted = 0;
        data.onHideCallback();
    }

    // None when whoever had it is gone.
    CContainer* GetDrop() const
    {
        const auto* pOwner = m_pCurData ? EntitySystem().GetEntity(m_pCurData->uUID) : nullptr;
        const auto* pPack = pOwner ? pOwner->GetPart<CPackPart>() : nullptr;
        return pPack ? pPack->GetContainer(m_pCurData->eContainer) : nullptr;
    }
    void Move(uint64_t uUID, bool bTake)
    {
        CContainer* pDrop = GetDrop();
        if (!pDrop)
            return Hide();
        const sSide drop{*pDrop, "Panel_DropPack"}, pack{GetDirectorPack()->GetCurrentPack(), "Container_Pack"};
        ChangeSides(*this, uUID, ALL, bTake ? drop : pack, bTake ? pack : drop, [this] { Refresh(); });
    }
    // Where one can put nothing, no empty places show.
    virtual int32_t GetPlaces(const CContainer&) const { return 0; }
    // What a tap in the bag does while nothing waits; none: nothing.
    virtual engine::Callback<void(uint64_t)> GetPut()
    {
        if (GetDirectorPack()->GetCurrentPack().GetGridLeft() > 0)
            return {};
        return {*this, &CUI_Game_Collect_Undrop::Give};
    }
    void Give(uint64_t uUID);

private:
    void Refresh()
    {
        const CContainer* pDrop = GetDrop();
        if (!pDrop)
            return Hide();
        if (!pDrop->Has(m_uWanted))
            m_uWanted = 0;
        const engine::Callback<void(uint64_t)> give{*this, &CUI_Game_Collect_Undrop::Give};
        GetNode<CUIContainer>("Container_Pack")->SetNodeCallback(m_uWanted != 0 ? give : GetPut());
        ShowPack(*this);
        const int32_t nPlaces = GetPlaces(*pDrop);
        const bool bIsEmpty = pDrop->GetAllMateriel().empty();
        GetNode<CUIContainer>("Panel_DropPack")->Refresh(NodesOf(*pDrop, m_uWanted), nPlaces);
        GetNode("Lb_Nothing")->SetActive(bIsEmpty && nPlaces == 0);
        GetNode<engine::Text>("Bt_CollectAll")->SetText(TextOf(bIsEmpty ? GoOn : TakeAll));
    }
    void OnClickDropNode(uint64_t uUID);
    void OnClickCollectAll();

    uint64_t m_uWanted = 0;
};

void CUI_Game_Collect_Undrop::OnClickDropNode(uint64_t uUID)
{
    const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
    m_uWanted = 0;
    if (!pMateriel || GetDirectorPack()->GetCanAddNum(ePackType::Auto, pMateriel->GetConfigID()) > 0)
        return Move(uUID, true);
    if (CContainer* pDrop = GetDrop(); pDrop && GetDirectorPack()->Take(*pDrop, uUID) > 0)
        return Refresh();
    m_uWanted = uUID;
    Refresh();
    ShowErrorTips(TextOf(GiveForIt));
}

// What one can't throw away isn't left behind either.
void CUI_Game_Collect_Undrop::Give(uint64_t uUID)
{
    const auto* pGiven = EntitySystem().GetEntity<CMateriel>(uUID);
    CContainer* pDrop = GetDrop();
    if (!pGiven || !pDrop || !pGiven->GetConfig().bCanDrop)
        return ShowErrorTips(TextOf(GiveForIt));
    GetDirectorPack()->GetCurrentPack().MoveMateriel(uUID, ALL, *pDrop, true);
    if (m_uWanted != 0)
        return OnClickDropNode(m_uWanted);
    Refresh();
}

// Drawings first: they need no room.
void CUI_Game_Collect_Undrop::OnClickCollectAll()
{
    CContainer* pDrop = GetDrop();
    if (!pDrop)
        return Hide();
    std::vector<uint64_t> listUID = pDrop->GetAllMateriel();
    if (listUID.empty())
        return Hide();
    std::ranges::stable_partition(listUID, [](uint64_t uUID) {
        const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
        return pMateriel && pMateriel->GetConfig().eClass == sMaterielConfig::eMaterielClass::eDrawing;
    });
    int32_t nMoved = 0;
    for (const uint64_t uUID : listUID)
        nMoved += GetDirectorPack()->Take(*pDrop, uUID);
    if (nMoved == 0)
        return OnClickDropNode(listUID.front()); // which waits for a place
    if (pDrop->GetAllMateriel().empty())
        return Hide();
    Refresh();
}

// A cupboard, into which one can put things as well.
class CUI_Game_Collect_Drop : public CUI_Game_Collect_Undrop {
    engine::Callback<void(uint64_t)> GetPut() override { return {*this, &CUI_Game_Collect_Drop::OnClickCharacterNode}; }
    void OnClickCharacterNode(uint64_t uUID) { Move(uUID, false); }
    int32_t GetPlaces(const CContainer& drop) const override { return drop.GetGridSize(); }
};

using enum CUIDefine::eUIWnd;
const CWndMaker<CUI_Game_Collect_Undrop> s_undrop(UI_Game_Collect_Undrop, "UI_Game_Collect_Undrop");
const CWndMaker<CUI_Game_Collect_Undrop> s_undropHome(UI_Game_Collect_Undrop_home, "UI_Game_Collect_Undrop_home");
const CWndMaker<CUI_Game_Collect_Drop> s_drop(UI_Game_Collect_Drop, "UI_Game_Collect_Drop");
const CWndMaker<CUI_Game_Collect_Drop> s_dropHome(UI_Game_Collect_Drop_home, "UI_Game_Collect_Drop_home");

} // namespace
