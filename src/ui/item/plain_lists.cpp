#include "ui/item/plain_lists.h"

#include "core/ui/ui_base.h"
#include "core/ui/ui_parts.h"
#include "data/event_config.h"
#include "engine/object/register.h"
#include "engine/ui/button.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "ui/item/item_view.h"

void CUIConsoleGroup::Refresh(const std::vector<sConsoleNode>& listNode)
{
    if (!m_pGrid)
        return;
    const std::vector<engine::Object*> listLine = FillRows(*m_pGrid, "ui_console_item", listNode.size());
    for (size_t i = 0; i < listLine.size(); ++i) {
        auto& text = *listLine[i]->Get<engine::Text>();
        text.SetText(listNode[i].szText);
        text.SetColor(listNode[i].pColor);
    }
    engine::RebuildLayout(GetObject());
}

void Register(engine::ClassOf<CUIConsoleGroup>& c)
{
    c.Field("grid", &CUIConsoleGroup::m_pGrid);
}
static const engine::Registered<CUIConsoleGroup> s_console;

void CUIEventGroup::Refresh(const std::vector<sUIEventNode>& listNode)
{
    if (!m_pGrid)
        return;
    const std::vector<engine::Object*> listLine = FillRows(*m_pGrid, "ui_event_item", listNode.size());
    for (size_t i = 0; i < listLine.size(); ++i) {
        const sEventConfig* pConfig = listNode[i].pConfig;
        if (!pConfig)
            continue;
        listLine[i]->Find("Lb_Desc")->Get<engine::Text>()->SetText(pConfig->szStringDesc);
        SetIcon(*listLine[i], "Img_Icon", pConfig->szIcon);
        auto* pButton = listLine[i]->Get<engine::Button>();
        pButton->clicked.Clear();
        if (const auto& onClick = listNode[i].onClickCallback)
            OnButtonClick(pButton, {*this, [onClick, nID = pConfig->nID] { onClick(nID); }});
    }
    engine::RebuildLayout(GetObject());
}

void Register(engine::ClassOf<CUIEventGroup>& c)
{
    c.Field("grid", &CUIEventGroup::m_pGrid);
}
static const engine::Registered<CUIEventGroup> s_event;
