#include "ui/item/upgrade_list.h"

#include "core/ui/ui_parts.h"
#include "engine/object/register.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "ui/item/item_view.h"

void CUIUpgradeGroup::Refresh(const std::vector<sUIUpgradeNode>& listNode)
{
    if (!m_pGrid)
        return;
    const std::vector<engine::Object*> listLine = FillRows(*m_pGrid, "ui_furniture_upgrade", listNode.size());
    for (size_t i = 0; i < listLine.size(); ++i) {
        auto& item = *listLine[i]->Get<CUIUpgradeItem>();
        item.SetDetailCallback(m_callback);
        item.Refresh(listNode[i]);
    }
    engine::RebuildLayout(GetObject());
}

void CUIUpgradeItem::Refresh(const CUIUpgradeGroup::sUIUpgradeNode& node)
{
    if (!node.pConfig)
        return;
    m_nModelID = node.pConfig->nID;
    engine::Object& line = GetObject();
    SetIcon(line, "Img_Icon", node.bIsEquip ? node.pConfig->szIcon : node.szIconSlot);
    line.Find("Lb_Name")->Get<engine::Text>()->SetText(node.pConfig->szStringName);
    line.Find("Lb_Desc")->Get<engine::Text>()->SetText(node.pConfig->szStringDesc_Short);
    line.Find("Panel_Black")->SetActive(node.bShowBlockBG);
}

void Register(engine::ClassOf<CUIUpgradeGroup>& c)
{
    c.Field("grid", &CUIUpgradeGroup::m_pGrid);
}
static const engine::Registered<CUIUpgradeGroup> s_group;

void Register(engine::ClassOf<CUIUpgradeItem>& c)
{
    c.Operation("OnClickIntro", &CUIUpgradeItem::OnClickIntro);
}
static const engine::Registered<CUIUpgradeItem> s_item;
