#include "ui/common/board.h"

#include "core/text/string_format.h"
#include "core/ui/ui_mgr.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"

bool CUI_Common_Board::OnShowPre(const sBoardData& data)
{
    GetNode<engine::Text>("Lb_Content")->SetText(CStringFormat::GetStringAfterReplace(data.szText));
    m_pRootNode->NeedBelow<engine::ScrollView>()->ScrollToTop();
    return true;
}

static const CWndMaker<CUI_Common_Board> s_maker("UI_Common_Board");
