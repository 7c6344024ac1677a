/*
 * Shows the handbook page as a list of topics and the content of the chosen one. m_nCurSurvivalID
 * links the two: a click stores the topic's id, and RefreshSurvivalPanel rebuilds the list with
 * that topic marked and refreshes the content. Opening the page takes the same path, with the
 * first topic standing in when none is chosen.
 */
#include "shell/menu/book_page.h"

#include "core/audio/audio_util.h"
#include "core/client_global.h"
#include "data/survival_book_config.h"
#include "data/table.h"
#include "engine/ui/scroll_view.h"

bool CUIOperate_Setting_SurvivalBook::OnLoadWidget()
{
    m_pSurvivalGroup = Nodes::Find<CUISurvivalGroup>(GetPanel(), "Panel_Survival_Left");
    m_pSurvivalContent = Nodes::Find<CUISurvivalContent>(GetPanel(), "Panel_Survival_Right");
    if (m_pSurvivalGroup)
        m_pSurvivalGroup->SetOnClickCallback({*this, &CUIOperate_Setting_SurvivalBook::OnClickSurvivalItem});
    return true;
}

void CUIOperate_Setting_SurvivalBook::OnShow()
{
    CSettingPage::OnShow();
    RefreshSurvivalPanel();
}

void CUIOperate_Setting_SurvivalBook::OnHide()
{
    CSettingPage::OnHide();
    // Makes the next refresh fall back to the first topic.
    m_nCurSurvivalID = 0;
}

void CUIOperate_Setting_SurvivalBook::RefreshSurvivalPanel()
{
    std::vector<CUISurvivalGroup::sSurvivalNode> listNode;
    for (const sSurvivalBookConfig* pConfig : Table<CSurvivalBookConfigLoader>().GetAllConfig()) {
        // With ids 7 and 9 and nothing chosen, 7 is taken here and marked; with 9 chosen by a
        // click, only 9 is.
        if (m_nCurSurvivalID == 0)
            m_nCurSurvivalID = pConfig->nID;
        listNode.push_back(
            {int32_t(listNode.size()) + 1, pConfig->nID, pConfig->szStringTitle, pConfig->nID == m_nCurSurvivalID});
    }
    if (m_pSurvivalGroup && !listNode.empty())
        m_pSurvivalGroup->Refresh(listNode);
    if (!m_pSurvivalContent)
        return;
    m_pSurvivalContent->Refresh(m_nCurSurvivalID);
    if (auto* pScroll = m_pSurvivalContent->GetObject().GetBelow<engine::ScrollView>())
        pScroll->ScrollToTop();
}

void CUIOperate_Setting_SurvivalBook::OnClickSurvivalItem(int32_t nConfigID)
{
    CAudioUtil::Instance().PlayClickSound();
    m_nCurSurvivalID = nConfigID;
    RefreshSurvivalPanel();
}
