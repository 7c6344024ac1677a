#include "ui/common/board.h"

#include "core/audio/audio_util.h"
#include "core/text/string_format.h"
#include "core/ui/ui_mgr.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"

bool CUI_Common_Board::OnLoadWidget()
{
    OnClick("Bt_Close", &CUI_Common_Board::Hide);
    return true;
}

void CUI_Common_Board::OnShowPre(const std::any& pData)
{
    const auto* pShowData = std::any_cast<sShowData>(&pData);
    if (!pShowData)
        return;
    GetNode<engine::Text>("Lb_Content")->SetText(CStringFormat::GetStringAfterReplace(pShowData->szText));
    m_pRootNode->NeedBelow<engine::ScrollView>()->ScrollToTop();
}

void CUI_Common_Board::OnEscape()
{
    CAudioUtil::Instance().PlayClickSound();
    Hide();
}

static const CWndMaker<CUI_Common_Board> s_maker(CUIDefine::UI_Common_Board, "UI_Common_Board");
