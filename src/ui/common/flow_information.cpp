#include "ui/common/flow_information.h"

#include "core/event/listen.h"
#include "core/ui/ui_mgr.h"
#include "engine/object/rect.h"
#include "engine/ui/text.h"

void CUI_Common_FlowInformation::OnShowEnd()
{
    GetNode("Panel_Title")->NeedBelow<engine::Text>()->SetText(m_pCurData->szTitle);
    GetNode("Panel_Content")->NeedBelow<engine::Text>()->SetText(m_pCurData->szContent);
    engine::RebuildLayout(*GetNode("Panel_Infomation"));
    m_follow = EachFrame(*this, &CUI_Common_FlowInformation::Follow);
    Follow();
}

void CUI_Common_FlowInformation::Follow()
{
    const engine::Object* pNode = m_pCurData->pNodeRect.Get();
    if (pNode && pNode->GetRect() && pNode->IsActiveInTree())
        UpdatePos(*pNode);
    else
        Hide();
}

// Beside the node and above its upper edge, but never beyond the screen.
void CUI_Common_FlowInformation::UpdatePos(const engine::Object& node)
{
    engine::Rect& panel = *GetNode("Panel_Infomation")->GetRect();
    const engine::Rect& place = *node.GetRect();
    const glm::vec2 v2Node = place.Size() * node.LocalScale();
    const float fAside = (v2Node.x + panel.Width()) / 2;
    const glm::vec2 v2Room = (m_pRootNode->GetRect()->Size() - glm::vec2(panel.Width(), 0)) / 2.0f;

    panel.GetObject().SetPosition(node.WorldMatrix().Point(place.Min() + place.Size() / 2.0f));
    glm::vec2 v2Pos = panel.AnchoredPosition();
    v2Pos.x += m_pCurData->eAnchor == sShowData::Right ? -fAside : fAside;
    v2Pos.x = std::clamp(v2Pos.x, -v2Room.x, v2Room.x);
    v2Pos.y = std::min(v2Pos.y + v2Node.y / 2, v2Room.y - panel.Height());
    panel.SetAnchoredPosition(v2Pos);
}

static const CWndMaker<CUI_Common_FlowInformation> s_maker("UI_Common_FlowInformation");
