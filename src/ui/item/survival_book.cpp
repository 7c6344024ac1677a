#include "ui/item/survival_book.h"

#include "core/files/asset_mgr.h"
#include "core/ui/ui_parts.h"
#include "data/survival_book_config.h"
#include "data/table.h"
#include "engine/app/log.h"
#include "engine/object/register.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"

// --- The topics

void CUISurvivalGroup::Refresh(const std::vector<sSurvivalNode>& listNode)
{
    if (!m_pGrid)
        return;
    const std::vector<engine::Object*> listItem = FillRows(*m_pGrid, "ui_survival_item", listNode.size());
    for (size_t i = 0; i < listItem.size(); ++i) {
        auto& item = listItem[i]->GetOrAdd<CUISurvivalItem>();
        item.SetDetailCallback(m_onClickDetail);
        item.Refresh(listNode[i]);
    }
    engine::RebuildLayout(GetObject());
}

void CUISurvivalItem::Refresh(const CUISurvivalGroup::sSurvivalNode& node)
{
    m_nConfigID = node.nConfigID;
    engine::Object& line = GetObject();
    if (auto* pText = line.Find("Lb_Text")->Get<engine::Text>())
        pText->SetText(fmt::format("{}. {}", node.nIndex, node.szTitle));
    line.Find("Img_Arrow")->Get<engine::Image>()->SetAlpha(node.bSelected ? 1 : 0.5f);
    line.Find("Img_Selected")->SetActive(node.bSelected);
    line.Find("Bt_Intro")->Get<engine::Button>()->SetEnabled(!node.bSelected);
}

void Register(engine::ClassOf<CUISurvivalGroup>& c)
{
    c.Field("grid", &CUISurvivalGroup::m_pGrid);
}
static const engine::Registered<CUISurvivalGroup> s_group;

void Register(engine::ClassOf<CUISurvivalItem>& c)
{
    c.Operation("OnClickDetail", &CUISurvivalItem::OnClickDetail);
}
static const engine::Registered<CUISurvivalItem> s_item;

// --- A page

void CUISurvivalContent::Refresh(int32_t nConfigID)
{
    if (!m_pGrid)
        return;
    for (engine::Object& block : m_pGrid->Children())
        block.Destroy();
    const auto* pConfig = Table<CSurvivalBookConfigLoader>().GetConfig(nConfigID);
    if (!pConfig)
        return;
    GetObject().Find("Lb_HeadText")->Get<engine::Text>()->SetText(pConfig->szStringTitle);
    for (const std::string& szCell : pConfig->listParam) {
        if (!AddBlock(szCell)) {
            engine::log::Error("生存手册配置错误，id = {}", nConfigID);
            break;
        }
    }
    engine::RebuildLayout(*m_pGrid);
}

// "kind=value". False when it can't be read; other kinds than these are passed over.
bool CUISurvivalContent::AddBlock(std::string_view szCell)
{
    using enum sSurvivalBookConfig::eContentType;
    const size_t nEqual = szCell.find('=');
    int32_t nType = 0;
    if (!engine::ReadValue(szCell.substr(0, nEqual), nType))
        return false;
    const auto eType = sSurvivalBookConfig::eContentType(nType);
    if (eType != Title && eType != Text && eType != Template)
        return true;
    if (nEqual == std::string_view::npos)
        return false;
    const std::string_view szValue = szCell.substr(nEqual + 1);
    if (eType == Template) {
        AddTemplate(szValue);
        return true;
    }
    int32_t nText = 0;
    if (!engine::ReadValue(szValue, nText))
        return false;
    if (engine::Object* pBlock = AddTemplate(eType == Title ? "ui_survivalbook_title" : "ui_survivalbook_desc"))
        pBlock->Find("Lb_Text")->Get<engine::Text>()->SetTextId(nText);
    return true;
}

engine::Object* CUISurvivalContent::AddTemplate(std::string_view szTemplate)
{
    auto* pBlock = CAssetMgr::Load<engine::Object>(szTemplate);
    if (pBlock)
        pBlock->SetParent(m_pGrid.Get());
    return pBlock;
}

void Register(engine::ClassOf<CUISurvivalContent>& c)
{
    c.Field("grid", &CUISurvivalContent::m_pGrid);
}
static const engine::Registered<CUISurvivalContent> s_content;
