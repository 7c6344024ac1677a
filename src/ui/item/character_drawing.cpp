#include "data/table.h"
#include "entity/played.h"
#include "parts/drawing_part.h"
#include "ui/item/character_pages.h"
#include "ui/item/condition_list.h"
#include "ui/item/container.h"

bool CUI_Game_Character_OperateDrawing::OnLoadWidget()
{
    m_pWnd->GetNode<CUIContainer>("Panel_Drawing_Left")->SetNodeCallback({*this, [this](uint64_t nReceiptID) {
                                                                              m_nReceiptID = nReceiptID;
                                                                              OnShow();
                                                                          }});
    return true;
}

void CUI_Game_Character_OperateDrawing::OnShow()
{
    const auto* pDrawing = Played::DirectorPart<CDrawingPart>();
    std::vector<sUIContainerNode> listNode;
    for (const sMaterielConfig* pConfig : Table<CMaterielConfigLoader>().GetAllDrawingAndBlueprint()) {
        sUIContainerNode& node = listNode.emplace_back(uint64_t(pConfig->nID), pConfig);
        node.bIsHighlight = node.bIsOwn = pDrawing->HasDrawing(pConfig->nID);
        node.bIsSelectedDefault = node.nReceiptID == m_nReceiptID;
    }
    auto* pGrid = m_pWnd->GetNode<CUIContainer>("Panel_Drawing_Left");
    pGrid->Refresh(std::move(listNode));
    if (m_nReceiptID == 0) {
        m_nReceiptID = pGrid->OpenFirst();
        if (m_nReceiptID != 0)
            return OnShow();
    }
    if (const sMaterielConfig* pConfig = Table<CMaterielConfigLoader>().GetConfig(int32_t(m_nReceiptID)))
        m_pWnd->GetNode<CUIConditionGroup>("Panel_Drawing_Right")->Refresh(*pConfig, pConfig->nCreateCondition);
}
