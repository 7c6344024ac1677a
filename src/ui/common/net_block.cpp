#include "ui/common/net_block.h"

#include "core/ui/ui_mgr.h"
#include "engine/ui/text.h"

bool CUIBlockWnd::OnLoadWidget()
{
    m_pMask = GetNode("Panel_Mask");
    UpdateMask();
    return true;
}

void CUIBlockWnd::AddLock()
{
    ++m_nLock;
    UpdateMask();
}

void CUIBlockWnd::SubLock()
{
    m_nLock = std::max(m_nLock - 1, 0);
    UpdateMask();
}

void CUIBlockWnd::UpdateMask()
{
    if (m_pMask)
        m_pMask->SetActive(IsLocked());
}

bool CUI_Common_NetBlock::OnLoadWidget()
{
    ClearText();
    return CUIBlockWnd::OnLoadWidget();
}

void CUI_Common_NetBlock::AddLock()
{
    CUIBlockWnd::AddLock();
    ClearText(); // what was told of the last one
}

void CUI_Common_NetBlock::SetText(std::string_view szText)
{
    if (auto* pText = GetNode<engine::Text>("Lb_Text"))
        pText->SetText(szText);
}

static const CWndMaker<CUI_Common_NetBlock> s_net(CUIDefine::UI_Common_NetBlock, "UI_Common_NetBlock");
static const CWndMaker<CUI_Game_Block> s_game(CUIDefine::UI_Game_Block, "UI_Game_Block");
