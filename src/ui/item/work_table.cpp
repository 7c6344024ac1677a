#include "core/audio/audio_util.h"
#include "core/ui/ui_parts.h"
#include "data/produce_config.h"
#include "data/table.h"
#include "engine/ui/text.h"
#include "entity/furniture.h"
#include "entity/played.h"
#include "parts/crafting.h"
#include "parts/drawing_part.h"
#include "parts/window_data.h"
#include "script/condition_group.h"
#include "ui/item/condition_list.h"
#include "ui/item/container.h"
#include "ui/item/item_view.h"
#include "ui/item/progress.h"

namespace {

constexpr float SECONDS = 3; // whatever is made, and however many
enum eText : int32_t {
    NeedsPart = 5001,
    Made = 5005,
    CanBeRepaired = 5026,
    Make = 5027,
    MakeForActivity = 5038,
    MadeAt = 5040,
};

const sMaterielConfig* Row(uint64_t nID)
{
    return Table<CMaterielConfigLoader>().GetConfig(int32_t(nID));
}

// On a line of its own; empty for what can only be found.
std::string WhereMade(const sMaterielConfig& part)
{
    for (const sFurnitureConfig* pFurniture : Table<CFurnitureConfigLoader>().GetAllConfig()) {
        if (Table<CProduceConfigLoader>().GetConfig(pFurniture->nID, part.nID))
            return "\n" + TextOf(MadeAt, part.szStringName, pFurniture->szStringName);
    }
    return {};
}

// A table at which things are made, and parts that can be fitted to it: with them it makes more.
class CUI_Game_WorkTable : public CUIWindow<sWorkTableData, CUIBase_FullScreenWnd> {
    enum ePanelType : int32_t { Create = 0, Upgrade = 1 };

    bool OnLoadWidget() override;
    bool OnShowPre(const sWorkTableData& data) override;

    void OpenTab(ePanelType eType);
    void Select(uint64_t nReceiptID);
    void Refresh();

    void RefreshProduceList();
    void RefreshRecipe();
    bool IsFitted(int32_t nPartID) const { return Craft::IsFitted(*m_pFurniture, nPartID); }
    bool CanBeFitted(int32_t nPartID) const
    {
        return !IsFitted(nPartID) && GetDirectorPack()->GetMaterielNum(ePackType::Auto, nPartID) > 0;
    }
    const sProduceConfig* GetProduce() const;
    void SetCount(int32_t nCount);
    void OnClickMake();
    void OnExCreate();
    void OnClickGotoUpgrade();

    void RefreshParts();
    void RefreshPart();
    void OnClickExUpgrade();
    void ExEquipUpgradeItem();

    engine::Ref<CFurniture> m_pFurniture;
    ePanelType m_ePanelType = Create;
    uint64_t m_CurReceiptID = 0; // the row of what is selected: a product, or a part
    int32_t m_nCurCount = 1;
};

using enum CUIDefine::eUIWnd;
const CWndMaker<CUI_Game_WorkTable> s_workTable("UI_Game_WorkTable_new");
const CWndMaker<CUI_Game_WorkTable> s_kitchen(UI_Game_Kitchen, "UI_Game_WorkTable_new");
const CWndMaker<CUI_Game_WorkTable> s_activityTable(UI_Game_ActivityTable, "UI_Game_ActivityTable");

bool CUI_Game_WorkTable::OnLoadWidget()
{
    using Wnd = CUI_Game_WorkTable;
    for (const std::string_view szGrid : {"Create_Container", "Container_Parts"})
        GetNode<CUIContainer>(szGrid)->SetNodeCallback({*this, &Wnd::Select});
    OnButtonClick(GetNode<engine::Button>("Bt_Create"), {*this, [this] { OpenTab(Create); }});
    OnButtonClick(GetNode<engine::Button>("Bt_Upgrade"), {*this, [this] { OpenTab(Upgrade); }});
    OnButtonClick(GetNode<engine::Button>("Bt_ReduceCount"), {*this, [this] { SetCount(m_nCurCount - 1); }});
    OnButtonClick(GetNode<engine::Button>("Bt_AddCount"), {*this, [this] { SetCount(m_nCurCount + 1); }});
    OnClick("Bt_Make", &Wnd::OnClickMake);
    OnClick("Bt_GotoUpgrade", &Wnd::OnClickGotoUpgrade);
    OnClick("Bt_ExUpgrade", &Wnd::OnClickExUpgrade);
    return true;
}

bool CUI_Game_WorkTable::OnShowPre(const sWorkTableData& data)
{
    m_pFurniture = EntitySystem().FindFirst<CFurniture>(CEntitySystem::Furniture, data.nFurnitureID);
    if (!m_pFurniture)
        return false;
    GetNode<engine::Text>("Lb_Title")->SetText(m_pFurniture->GetConfig().szStringName);
    SetIcon(*m_pRootNode, "Img_Title", m_pFurniture->GetConfig().szIcon);
    GetNode("Bt_Upgrade")->SetActive(!m_pFurniture->GetConfig().listUpgradeItem.empty());
    OpenTab(Create);
    GetNode<CUIContainer>("Create_Container")->ScrollToTop();
    return true;
}

void CUI_Game_WorkTable::OpenTab(ePanelType eType)
{
    m_ePanelType = eType;
    SelectTab(*GetNode("Bt_Create"), eType == Create);
    SelectTab(*GetNode("Bt_Upgrade"), eType == Upgrade);
    GetNode("Panel_Create")->SetActive(eType == Create);
    GetNode("Panel_Upgrade")->SetActive(eType == Upgrade);
    Select(0);
}

void CUI_Game_WorkTable::Select(uint64_t nReceiptID)
{
    m_CurReceiptID = nReceiptID;
    m_nCurCount = 1;
    Refresh();
}

void CUI_Game_WorkTable::Refresh()
{
    if (m_ePanelType == Create)
        RefreshProduceList();
    else
        RefreshParts();
    GetNode("Img_RedDot")
        ->SetActive(std::ranges::any_of(m_pFurniture->GetConfig().listUpgradeItem,
                                        [this](int32_t nPartID) { return CanBeFitted(nPartID); }));
}

// --- Making

const sProduceConfig* CUI_Game_WorkTable::GetProduce() const
{
    return Table<CProduceConfigLoader>().GetConfig(m_pFurniture->GetConfigID(), int32_t(m_CurReceiptID));
}

// What one has no drawing of isn't even listed.
void CUI_Game_WorkTable::RefreshProduceList()
{
    const auto* pDrawing = Played::DirectorPart<CDrawingPart>();
    std::vector<sUIContainerNode> listNode;
    for (const sProduceConfig* pProduce : Table<CProduceConfigLoader>().GetProduceList(m_pFurniture->GetConfigID())) {
        const sMaterielConfig* pProduct = Row(uint64_t(pProduce->nProductID));
        if (!pProduct || (pProduct->nDrawingID != 0 && !pDrawing->HasDrawing(pProduct->nDrawingID)))
            continue;
        sUIContainerNode& node = listNode.emplace_back(uint64_t(pProduct->nID), pProduct);
        node.nNum = pProduce->nProductNum;
        node.bIsSelectedDefault = node.nReceiptID == m_CurReceiptID;
        node.bLacksThings = IsFitted(pProduce->nUnlockMateriel);
        node.bIsHighlight = node.bLacksThings && CConditionGroup::Judge(pProduct->nCreateCondition);
        node.bIsLocked = !node.bIsHighlight;
    }
    auto* pGrid = GetNode<CUIContainer>("Create_Container");
    pGrid->Refresh(std::move(listNode));
    if (m_CurReceiptID == 0) {
        m_CurReceiptID = pGrid->OpenFirst();
        if (m_CurReceiptID != 0)
            return RefreshProduceList();
    }
    RefreshRecipe();
}

void CUI_Game_WorkTable::RefreshRecipe()
{
    const sProduceConfig* pProduce = GetProduce();
    GetNode("Panel_Create_Right")->SetActive(pProduce);
    if (!pProduce)
        return;
    const sMaterielConfig& product = *Row(m_CurReceiptID);
    const bool bFitted = IsFitted(pProduce->nUnlockMateriel);
    auto& cost = *GetNode<CUIConditionGroup>("Panel_Create_Right");
    cost.Refresh(product, product.nCreateCondition, float(m_nCurCount));
    if (product.bCanRepair)
        GetNode("Panel_Create_Right")
            ->Find("Lb_Name")
            ->Get<engine::Text>()
            ->SetText(TextOf(CanBeRepaired, product.szStringName));
    GetNode("Panel_Make")->SetActive(bFitted);
    GetNode("Bt_GotoUpgrade")->SetActive(!bFitted);
    GetNode("Panel_Create_Right")->Find("Lines")->SetActive(bFitted); // what it takes doesn't matter yet
    const sMaterielConfig* pPart = bFitted ? nullptr : Row(uint64_t(pProduce->nUnlockMateriel));
    cost.ShowMissing(pPart, pPart ? TextOf(NeedsPart, pPart->szStringName) + WhereMade(*pPart) : "");

    const int32_t nText = GetWndID() == UI_Game_ActivityTable ? MakeForActivity : Make;
    std::string szReason;
    GetNode<engine::Text>("Bt_Make")->SetText(TextOf(nText, m_nCurCount));
    ShowAsMain(*GetNode("Bt_Make"), CConditionGroup::Judge(product.nCreateCondition, szReason, float(m_nCurCount)));
    GetNode<engine::Button>("Bt_ReduceCount")->SetInteractable(m_nCurCount > 1);
    GetNode<engine::Button>("Bt_AddCount")
        ->SetInteractable(CConditionGroup::Judge(product.nCreateCondition, szReason, float(m_nCurCount + 1)));
}

void CUI_Game_WorkTable::SetCount(int32_t nCount)
{
    m_nCurCount = std::max(nCount, 1);
    RefreshRecipe();
}

void CUI_Game_WorkTable::OnClickMake()
{
    const sProduceConfig* pProduce = GetProduce();
    std::string szReason;
    if (!pProduce || !Craft::CanMake(*pProduce, m_nCurCount, szReason))
        return ShowErrorTips(szReason);
    GetNode<CUIProgress>("Slider_Create")->Begin(SECONDS, {*this, &CUI_Game_WorkTable::OnExCreate});
    const std::string& szSound = Row(m_CurReceiptID)->szSound_Create;
    if (!szSound.empty())
        CAudioUtil::Instance().PlayUISound(szSound);
}

void CUI_Game_WorkTable::OnExCreate()
{
    const sProduceConfig* pProduce = GetProduce();
    std::string szReason;
    if (!pProduce || !Craft::Make(*pProduce, m_nCurCount, szReason))
        return ShowErrorTips(szReason);
    ShowDoneTips(TextOf(Made, Row(m_CurReceiptID)->szStringName, m_nCurCount * pProduce->nProductNum));
    m_nCurCount = 1;
    Refresh();
    CAudioUtil::Instance().PlayUISound("sound_ui_create_finish.mp3");
}

void CUI_Game_WorkTable::OnClickGotoUpgrade()
{
    const sProduceConfig* pProduce = GetProduce();
    OpenTab(Upgrade);
    if (pProduce)
        Select(uint64_t(pProduce->nUnlockMateriel));
}

// --- Parts

void CUI_Game_WorkTable::RefreshParts()
{
    const std::vector<int32_t>& listPart = m_pFurniture->GetConfig().listUpgradeItem;
    if (m_CurReceiptID == 0 && !listPart.empty())
        m_CurReceiptID = uint64_t(listPart[0]);
    std::vector<sUIContainerNode> listNode;
    for (const int32_t nPartID : listPart) {
        sUIContainerNode& node = listNode.emplace_back(uint64_t(nPartID), Row(uint64_t(nPartID)));
        node.bIsSelectedDefault = node.nReceiptID == m_CurReceiptID;
        node.bIsOwn = IsFitted(nPartID);
        if (!node.bIsOwn && node.pConfig)
            node.szIcon = node.pConfig->szIconSlot;
        node.bIsHighlight = node.bIsOwn || CanBeFitted(nPartID);
    }
    GetNode<CUIContainer>("Container_Parts")->Refresh(std::move(listNode));
    RefreshPart();
}

void CUI_Game_WorkTable::RefreshPart()
{
    const sMaterielConfig* pPart = Row(m_CurReceiptID);
    GetNode("Panel_Upgrade_Right")->SetActive(pPart);
    if (!pPart)
        return;
    std::vector<sUIContainerNode> listUnlocked;
    for (const sProduceConfig* pProduce : Table<CProduceConfigLoader>().GetProduceList(m_pFurniture->GetConfigID())) {
        if (pProduce->nUnlockMateriel == pPart->nID)
            listUnlocked.emplace_back(uint64_t(pProduce->nProductID), Row(uint64_t(pProduce->nProductID)));
    }
    GetNode<CUIConditionGroup>("Panel_Upgrade_Right")->Refresh(*pPart, 0);
    GetNode<CUIContainer>("Panel_Items")->Refresh(std::move(listUnlocked));
    GetNode("Bt_ExUpgrade")->SetActive(CanBeFitted(pPart->nID));
    GetNode("Panel_UpgradeTips")->SetActive(!CanBeFitted(pPart->nID) && !IsFitted(pPart->nID));
}

// It is fitted at once. That it shows takes its time.
void CUI_Game_WorkTable::OnClickExUpgrade()
{
    std::string szReason;
    if (!Craft::CanFit(*m_pFurniture, int32_t(m_CurReceiptID), szReason))
        return ShowErrorTips(szReason);
    Craft::Fit(*m_pFurniture, int32_t(m_CurReceiptID));
    GetNode<CUIProgress>("Slider_Upgrade")->Begin(SECONDS, {*this, &CUI_Game_WorkTable::ExEquipUpgradeItem});
    CAudioUtil::Instance().PlayUISound("sound_ui_build_upgrade.mp3");
}

void CUI_Game_WorkTable::ExEquipUpgradeItem()
{
    Refresh();
    CAudioUtil::Instance().PlayUISound("sound_ui_create_finish.mp3");
}

} // namespace
