#include "ui/item/container.h"

#include "core/ui/ui_parts.h"
#include "data/materiel_config.h"
#include "data/table.h"
#include "engine/object/register.h"
#include "engine/tween/tween_to.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"

void CUIContainer::Refresh(std::vector<sUIContainerNode> listNode, int32_t nUseSize)
{
    std::erase_if(listNode, [&](const auto& node) { return !node.pConfig && !m_szSection.empty(); });
    if (!m_szSection.empty())
        std::ranges::stable_sort(listNode, {}, [](const sUIContainerNode& node) {
            return std::tuple(node.pConfig->eSubType, !node.bIsHighlight, node.pConfig->nSubPriority);
        });
    m_listNode = std::move(listNode);
    m_nUseSize = size_t(std::max(nUseSize, 0));
    InitPages();
    for (CUIContainerPage* pPage : m_arrayPage)
        pPage->SetNum(size_t(std::ranges::count_if(m_listNode, [&](const auto& node) { return pPage->Shows(node); })));
    if (m_pCurPage && !m_pCurPage->GetObject().IsActive()) {
        const auto shown =
            std::ranges::find_if(m_arrayPage, [](const auto* pPage) { return pPage->GetObject().IsActive(); });
        if (shown != m_arrayPage.end())
            return (*shown)->GetObject().Get<engine::Toggle>()->SetOn(true);
    }
    UpdateView();
}

// --- Pictures

void CUIContainer::InsertAsyncRequest(CUIContainerNode& node)
{
    if (std::ranges::find(m_listAsyncRequest, &node, [](const auto& waiting) { return waiting.Get(); }) ==
        m_listAsyncRequest.end())
        m_listAsyncRequest.emplace_back(&node);
}

void CUIContainer::OnLate()
{
    if (m_listAsyncRequest.empty())
        return;
    if (CUIContainerNode* pNode = m_listAsyncRequest.front().Get())
        pNode->RequestIcon();
    m_listAsyncRequest.erase(m_listAsyncRequest.begin());
}

// --- Pages

void CUIContainer::InitPages()
{
    if (std::exchange(m_bInitPage, true))
        return;
    m_arrayPage = GetObject().GetAllBelow<CUIContainerPage>();
    for (CUIContainerPage* pPage : m_arrayPage) {
        auto* pToggle = pPage->GetObject().Get<engine::Toggle>();
        if (pToggle->IsOn())
            m_pCurPage = pPage;
        pToggle->changed.Add(*this, [this, pPage](bool bOn) {
            if (bOn)
                SetActivePage(*pPage);
        });
    }
}

void CUIContainer::SetActivePage(CUIContainerPage& page)
{
    auto* pScroll = GetObject().GetBelow<engine::ScrollView>();
    m_pCurPage->m_fScrollPercent = std::clamp(pScroll->Position().y, 0.0f, 1.0f);
    m_pCurPage = &page;
    UpdateView();
    pScroll->SetPosition({0, page.m_fScrollPercent});
}

std::vector<const sUIContainerNode*> CUIContainer::GetPageNodes() const
{
    std::vector<const sUIContainerNode*> listShown;
    for (const sUIContainerNode& node : m_listNode) {
        if (!m_pCurPage || m_pCurPage->Shows(node))
            listShown.push_back(&node);
    }
    return listShown;
}

bool CUIContainerPage::Shows(const sUIContainerNode& node) const
{
    return node.pConfig && std::ranges::find(m_eClassType, node.pConfig->eType) != m_eClassType.end();
}

void CUIContainerPage::SetNum(size_t nNum)
{
    constexpr float SMALL = 0.6f, GROW_SECONDS = 0.1f;
    const bool bComesUp = nNum > 0 && !GetObject().IsActive();
    GetObject().SetActive(nNum > 0);
    if (engine::Object* pIcon = bComesUp ? GetObject().Find("Img_Icon", engine::Need::Optional) : nullptr) {
        pIcon->SetLocalScale(glm::vec2(SMALL));
        engine::TweenTo(*pIcon, engine::TweenKind::Scale, 1, GROW_SECONDS);
    }
    if (const engine::Object* pNum = GetObject().Find("Lb_Num", engine::Need::Optional))
        pNum->Get<engine::Text>()->SetText(std::to_string(nNum));
}

// --- What shows

void CUIContainer::UpdateView()
{
    const std::vector<const sUIContainerNode*> listNode = GetPageNodes();
    if (!m_szSection.empty()) {
        UpdateSections(listNode);
    } else {
        const size_t nUse = std::max(m_nUseSize, listNode.size());
        size_t nAll = nUse;
        if (const auto* pCells = m_pGrid->Get<engine::GridGroup>(); pCells && m_nUseSize > 0) {
            const glm::ivec2 v2Shown =
                pCells->CellsIn(GetObject().GetBelow<engine::ScrollView>()->GetObject().GetRect()->Size());
            const size_t nColumns = size_t(v2Shown.x);
            nAll = std::max((nUse + nColumns - 1) / nColumns, size_t(v2Shown.y)) * nColumns;
        }
        FillGrid(*m_pGrid, listNode, nUse, nAll);
    }
    engine::RebuildLayout(GetObject());
}

void CUIContainer::FillGrid(engine::Object& grid, NodeList listNode, size_t nUse, size_t nAll) const
{
    const std::vector<engine::Object*> listSlot = FillRows(grid, m_szSlot, nAll);
    for (size_t i = 0; i < listSlot.size(); ++i) {
        auto& slot = *listSlot[i]->Get<CUIContainerNode>();
        if (i < nUse)
            slot.UpdateView(i < listNode.size() ? *listNode[i] : sUIContainerNode());
        else
            slot.Block();
    }
}

void CUIContainer::UpdateSections(NodeList listNode)
{
    std::vector<NodeList> listSection;
    for (size_t i = 0, nFrom = 0; i < listNode.size(); ++i) {
        if (i + 1 < listNode.size() && listNode[i + 1]->pConfig->eSubType == listNode[i]->pConfig->eSubType)
            continue;
        listSection.push_back(listNode.subspan(nFrom, i + 1 - nFrom));
        nFrom = i + 1;
    }
    const std::vector<engine::Object*> listItem = FillRows(*m_pGrid, m_szSection, listSection.size());
    for (size_t i = 0; i < listItem.size(); ++i)
        listItem[i]->Get<CUIContainerItem>()->Refresh(*this, listSection[i]);
}

void CUIContainerItem::Refresh(const CUIContainer& container, CUIContainer::NodeList listNode)
{
    m_eMaterielSubType = listNode[0]->pConfig->eSubType;
    const bool bHide = container.IsItemHide(m_eMaterielSubType);
    engine::Object& section = GetObject();
    section.Find("Lb_Title")
        ->Get<engine::Text>()
        ->SetText(Table<CMaterielConfigLoader>().GetSubTypeDesc(m_eMaterielSubType));
    section.Find("Lb_Num")->Get<engine::Text>()->SetText(std::to_string(listNode.size()));
    section.Find("Img_Arrow")->SetLocalRotation(bHide ? 0.0f : -90.0f);
    engine::Object& grid = *section.Find("Grid");
    grid.SetActive(!bHide);
    constexpr size_t IN_ONE_ROW = 3;
    grid.Get<engine::GridGroup>()->SetColumns(listNode.size() <= IN_ONE_ROW ? int(listNode.size()) : 0);
    if (!bHide)
        container.FillGrid(grid, listNode, listNode.size(), listNode.size());
}

void CUIContainerItem::OnClickTitle()
{
    auto* pContainer = GetObject().GetAbove<CUIContainer>();
    pContainer->SetItemIsHide(m_eMaterielSubType, !pContainer->IsItemHide(m_eMaterielSubType));
}

void CUIContainer::SetItemIsHide(eConfigClassSubType eType, bool bHide)
{
    if (bHide)
        m_setHide.insert(eType);
    else
        m_setHide.erase(eType);
    UpdateView();
}

uint64_t CUIContainer::OpenFirst()
{
    const std::vector<const sUIContainerNode*> listNode = GetPageNodes();
    if (listNode.empty())
        return 0;
    if (listNode[0]->pConfig)
        SetItemIsHide(listNode[0]->pConfig->eSubType, false);
    return listNode[0]->nReceiptID;
}

void CUIContainer::ScrollToTop()
{
    if (auto* pScroll = GetObject().GetBelow<engine::ScrollView>())
        pScroll->ScrollToTop();
}

std::optional<glm::vec2> CUIContainer::FindPlace(uint64_t nReceiptID, const sConfigBase& config) const
{
    const CUIContainerNode* pFound = nullptr;
    for (const auto* pNode : GetObject().GetAllBelow<CUIContainerNode>(engine::Search::ActiveOnly)) {
        if (pNode->GetConfig() != &config)
            continue;
        pFound = pNode;
        if (pNode->GetReceiptID() == nReceiptID)
            break;
    }
    if (!pFound)
        return {};
    const auto middleOf = [](const engine::Object& object) {
        return object.WorldMatrix().Point(object.GetRect()->Min() + object.GetRect()->Size() / 2.0f);
    };
    const glm::vec2 v2View = middleOf(GetObject()), v2Half = GetObject().GetRect()->Size() / 2.0f;
    return glm::clamp(middleOf(pFound->GetObject()), v2View - v2Half, v2View + v2Half);
}

// --- For templates

static auto Words(eConfigClassType)
{
    return engine::WordsOf<eConfigClassType>({{"weapon", eConfigClassType::Wuqi},
                                              {"equipment", eConfigClassType::ZhuangBei},
                                              {"food", eConfigClassType::Shiwu},
                                              {"material", eConfigClassType::Cailiao},
                                              {"trade", eConfigClassType::Jiaoyi},
                                              {"task", eConfigClassType::Renwuwupin}});
}

void Register(engine::ClassOf<CUIContainer>& c)
{
    c.Field("slot", &CUIContainer::m_szSlot);
    c.Field("section", &CUIContainer::m_szSection);
    c.Field("grid", &CUIContainer::m_pGrid);
}
static const engine::Registered<CUIContainer> s_container;

static const engine::Registered<CUIContainerItem> s_section;
void Register(engine::ClassOf<CUIContainerItem>& c)
{
    c.Operation("OnClickTitle", &CUIContainerItem::OnClickTitle);
}

void Register(engine::ClassOf<CUIContainerPage>& c)
{
    c.Field("classes", &CUIContainerPage::m_eClassType);
}
static const engine::Registered<CUIContainerPage> s_page;
