#include "shell/menu/start_confirm.h"

#include "core/event/listen.h"
#include "core/platform/account_util.h"
#include "core/text/language_mgr.h"
#include "core/ui/tips_system.h"
#include "core/ui/ui_mgr.h"
#include "entity/entity_system.h"
#include "entity/player.h"
#include "shell/nodes.h"

namespace {

const CWndMaker<CUI_Main_StartConfirm> s_maker("UI_Main_StartConfirm");

constexpr int32_t m_nTargetTimeCount = 10;
enum eText : int32_t { DeletionFailed = 4211, StartOver = 4215 };

// The game has no servers: there is no copy that could stay behind.
bool IsLocalMode()
{
    return CAccountUtil::GetServerIP_Enter().empty();
}

} // namespace

bool CUI_Main_StartConfirm::OnLoadWidget()
{
    OnClick("Bt_Confirm", &CUI_Main_StartConfirm::OnClickConfirm);
    return true;
}

bool CUI_Main_StartConfirm::OnShowPre(const sStartConfirmData&)
{
    ShowDiamonds();
    m_nCurTimeCount = m_nTargetTimeCount;
    m_counting = Every(1, *this, &CUI_Main_StartConfirm::CountDown, m_nTargetTimeCount);
    UpdateButton();
    return true;
}

// What was spent in the old world comes back.
void CUI_Main_StartConfirm::ShowDiamonds()
{
    CPlayer* pPlayer = EntitySystem().GetPlayer();
    const int32_t nUsed = pPlayer ? pPlayer->GetUsedDiamondNumInGame() : 0;
    Nodes::Show(GetRootNode(), "Panel_Back", nUsed != 0);
    Nodes::Show(GetRootNode(), "Lb_BackTips", nUsed != 0);
    Nodes::SetText(GetRootNode(), "Lb_Num", fmt::format("x{}", nUsed));
}

void CUI_Main_StartConfirm::CountDown()
{
    --m_nCurTimeCount;
    UpdateButton();
}

void CUI_Main_StartConfirm::UpdateButton()
{
    const bool bReady = m_nCurTimeCount < 1;
    const engine::Color color{1, 1, 1, bReady ? 1 : 0.5f};
    Nodes::SetText(GetRootNode(), "Bt_Confirm", bReady ? TextOf(StartOver) : std::to_string(m_nCurTimeCount));
    Nodes::SetColor<engine::Text>(GetRootNode(), "Bt_Confirm", color);
    Nodes::SetColor<engine::Image>(GetRootNode(), "Bt_Confirm", color);
    if (auto* pButton = Nodes::Find<engine::Button>(GetRootNode(), "Bt_Confirm"))
        pButton->SetEnabled(bReady);
    if (auto* pClock = Nodes::Find<engine::Image>(GetRootNode(), "Img_Countdown"))
        pClock->SetFill(float(m_nCurTimeCount) / m_nTargetTimeCount);
}

void CUI_Main_StartConfirm::OnClickConfirm()
{
    if (IsLocalMode())
        return OnServerDeleted();
    Server::sNetwork_RequestDeleteDB_Req request;
    request.nUserID = CAccountUtil::user_id();
    m_request.Send(CAccountUtil::GetServerIP_DB(), Server::eNetworkCommand::RequestDeleteDB,
                   Server::CNetUtil::Pack(request), {*this, [this](const Server::Bytes&) { OnServerDeleted(); }},
                   {*this, [this](std::optional<uint32_t>, const std::string& szMsg) {
                        CClientGlobal::Instance()->GetTipsSystem().ShowWndTips(eTipsUrgentType::Error,
                                                                               TextOf(DeletionFailed), szMsg);
                        Hide();
                    }});
}

void CUI_Main_StartConfirm::OnServerDeleted()
{
    if (m_pCurData)
        m_pCurData->onConfirmCallback();
    Hide();
}
