#include "core/text/string_format.h"
#include "core/ui/ui_parts.h"
#include "engine/ui/text.h"
#include "entity/played.h"
#include "parts/achieve_part.h"
#include "ui/item/character_pages.h"
#include "ui/item/item_view.h"

namespace {

using eLevel = sAchieveConfig::eAchieveLevel;

void ShowAchieve(engine::Object& row, const CAchieveNode& node)
{
    const eLevel eReached = node.GetAchieveLevel();
    SetIcon(row, "Img_Icon", node.GetConfig().szIcon);
    row.Find("Lb_Name")->Get<engine::Text>()->SetText(node.GetConfig().szStringName);
    row.Find("Lb_Name")->Get<engine::Text>()->SetAlpha(eReached == eLevel::Null ? 0.5f : 1);
    row.Find("Lb_Title")
        ->Get<engine::Text>()
        ->SetText(CStringFormat::Fill("({0}/{1})", node.GetCount(), node.GetTargetCount()));
    row.Find("Panel_Normal")->SetActive(eReached == eLevel::Null);
    row.Find("Panel_Sliver")->SetActive(eReached == eLevel::Silver);
    row.Find("Panel_Gold")->SetActive(eReached == eLevel::Gold);
}

} // namespace

void CUI_Game_Character_OperateAchieve::OnShow()
{
    const auto& dicAchieve = Played::DirectorPart<CAchievePart>()->GetAllAchieve();
    const auto listRow =
        FillRows(*m_pWnd->GetNode("SV_Achieve")->Find("Content"), "ui_achieve_node", dicAchieve.size());
    for (auto row = listRow.begin(); const auto& [nID, node] : dicAchieve)
        ShowAchieve(**row++, node);
}
