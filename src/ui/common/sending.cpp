#include "ui/common/sending.h"

#include "core/client_global.h"
#include "core/platform/account_util.h"
#include "core/text/language_mgr.h"
#include "core/text/string_format.h"
#include "core/ui/ui_base.h"
#include "engine/ui/graphic.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"

namespace {

enum eText { Sent = 5204, NotSent = 5205, NoServer = 5208 };

// In the units that the server counts: rare letters take two.
int32_t LengthOf(std::string_view szText)
{
    int32_t nLength = 0;
    for (const char c : szText)
        nLength += (uint8_t(c) & 0xC0) == 0x80 ? 0 : uint8_t(c) >= 0xF0 ? 2 : 1;
    return nLength;
}

void Tell(int32_t nTitleID, const std::string& szText)
{
    CClientGlobal::Instance()->GetTipsSystem().ShowWndTips(eTipsUrgentType::Normal, TextOf(nTitleID), szText);
}

} // namespace

void ShowTextCount(const CUIBase& wnd, const engine::InputField& input, int32_t nLimit, std::string_view szButton)
{
    const int32_t nLength = LengthOf(input.Content());
    const bool bSendable = nLength > 0 && nLength <= nLimit;
    const std::string szFormat = CStringFormat::GetStringAfterReplace(bSendable ? "{0}/{1}" : "<CR>{0}<CEND>/{1}");
    wnd.GetNode<engine::Text>("Lb_TextCount")->SetText(CStringFormat::Fill(szFormat, nLength, nLimit));

    const engine::Object* pButton = wnd.GetNode(szButton);
    pButton->Get<engine::Button>()->SetEnabled(bSendable);
    for (engine::Graphic* pGraphic : pButton->GetAllBelow<engine::Graphic>())
        pGraphic->SetAlpha(bSendable ? 1 : 0.5f);
}

bool CanSend(int32_t nTitleID)
{
    const bool bCan = !CAccountUtil::GetServerIP_DB().empty();
    if (!bCan)
        TellNotSent(nTitleID, {}, {});
    return bCan;
}

void TellSent(int32_t nTitleID)
{
    Tell(nTitleID, TextOf(Sent));
}

void TellNotSent(int32_t nTitleID, std::optional<uint32_t> nErrorCode, const std::string& szMsg)
{
    const bool bNoServer = !nErrorCode && szMsg.empty();
    Tell(nTitleID, bNoServer ? TextOf(NoServer) : TextOf(NotSent) + szMsg);
}
