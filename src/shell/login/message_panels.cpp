#include "shell/login/message_panels.h"

#include "core/text/string_format.h"
#include "engine/app/app.h"
#include "engine/object/register.h"
#include "shell/login/request_panels.h"
#include "shell/login/start_panel.h"
#include "shell/nodes.h"

namespace {

// The sheet grows with its text.
void ShowMessage(engine::Object& panel, std::string_view szText)
{
    Nodes::SetText(&panel, "Lb_Text", szText);
    panel.SetActive(true);
    engine::RebuildLayout(panel);
}

} // namespace

void CLoginScene_Panel_StartError::Show(std::string_view szTitle, std::string_view szText)
{
    Nodes::SetText(&GetObject(), "Lb_Title", szTitle);
    ShowMessage(GetObject(), CStringFormat::GetStringAfterReplace(szText));
}

void CLoginScene_Panel_Board::Show(std::string_view szMsg)
{
    ShowMessage(GetObject(), CStringFormat::GetStringAfterReplace(szMsg));
}

void CLoginScene_Panel_ChangeDevice::Show(std::string_view szMsg)
{
    ShowMessage(GetObject(), szMsg);
}

void CLoginScene_Panel_ChangeDevice::OnClickConfirm()
{
    GetObject().SetActive(false);
    if (pLoginScene_Panel_StartLogin)
        pLoginScene_Panel_StartLogin->SetConfirmChangeDevice(true);
    if (LoginScene_Start)
        LoginScene_Start->OnClickStart();
}

void CLoginScene_Panel_ExitGame::ExitGame()
{
    engine::App::Quit();
}

void Register(engine::ClassOf<CLoginScene_Panel_StartError>&) {}
void Register(engine::ClassOf<CLoginScene_Panel_Board>&) {}
void Register(engine::ClassOf<CLoginScene_Panel_ChangeDevice>& c)
{
    c.Field("pLoginScene_Panel_StartLogin", &CLoginScene_Panel_ChangeDevice::pLoginScene_Panel_StartLogin);
    c.Field("LoginScene_Start", &CLoginScene_Panel_ChangeDevice::LoginScene_Start);
    c.Operation("OnClickConfirm", &CLoginScene_Panel_ChangeDevice::OnClickConfirm);
}
void Register(engine::ClassOf<CLoginScene_Panel_ExitGame>& c)
{
    c.Operation("ExitGame", &CLoginScene_Panel_ExitGame::ExitGame);
}
static const engine::Registered<CLoginScene_Panel_StartError> s_startError;
static const engine::Registered<CLoginScene_Panel_Board> s_board;
static const engine::Registered<CLoginScene_Panel_ChangeDevice> s_changeDevice;
static const engine::Registered<CLoginScene_Panel_ExitGame> s_exitGame;
