/*
 * Drives two components of the login scene: one shows the start button and account line to a
 * signed-in player, the other leads from the login to the game. Enabling the first resets it
 * through OnLoginFailCallback, so a fresh visit and a failed try start from the same set of
 * panels. OnClickStart swaps that set for Panel_StartLogin, and HideRoad clears the step panels
 * again when the component is disabled. The second starts a fade of FADE_SECONDS and a routine
 * that waits equally long before it loads GameScene.
 */
#include "shell/login/start_panel.h"

#include "core/audio/audio_util.h"
#include "core/platform/platform_util.h"
#include "engine/object/register.h"
#include "engine/object/world.h"
#include "shell/login/account_panels.h"
#include "shell/login/texts.h"
#include "shell/nodes.h"

namespace {

// Shared by the audio fade and the wait in EnterGame, so the scene changes once the music has had
// its 1.5 seconds.
constexpr float FADE_SECONDS = 1.5f;

std::string AccountLine()
{
    if (!CPlatformUtil::IsBindedAccount())
        return TextOf(eLoginText::SignedInAsGuest);
    const std::string szName = CPlatformUtil::GetAccountName();
    // An empty name gives an empty line, so the prefix never stands alone.
    return szName.empty() ? szName : TextOf(eLoginText::SignedInAs) + szName;
}

} // namespace

void CLoginScene_Start::OnStart()
{
    // The line is built from table texts, so it has to be written again after a language change.
    CLanguageMgr::Instance().OnLanguageChange.Add(*this, [this](eSystemLanguage) { RefreshTips(); });
}

void CLoginScene_Start::OnEnabled()
{
    OnLoginFailCallback();
    RefreshTips();
}

void CLoginScene_Start::OnDisabled()
{
    HideRoad();
}

void CLoginScene_Start::OnClickStart()
{
    if (CPlatformUtil::IsChannel_Pavrin())
        CLoginScene_Permission::AskForPhoneState();
    Nodes::Show(Panel_StartButton, false);
    Nodes::Show(Panel_UserCenter, false);
    Nodes::Show(Panel_StartLogin, true);
    Nodes::Show(Panel_AccountTips, false);
}

void CLoginScene_Start::OnLoginFailCallback()
{
    // Clears whichever step the failed try had reached before the start panels come back.
    HideRoad();
    const bool bHasServers = !CAccountUtil::GetServerIP_Enter().empty(); // without them there are no accounts
    Nodes::Show(Panel_UserCenter, bHasServers && CPlatformUtil::CanShowUserCenter());
    Nodes::Show(Panel_StartButton, true);
    Nodes::Show(Panel_AccountTips, true);
}

void CLoginScene_Start::HideRoad()
{
    for (const auto& pPanel :
         {Panel_StartLogin, Panel_StartRequestPlayerData, Panel_RequestDownloadDB, Panel_StartSucc, Panel_ChangeDevice})
        Nodes::Show(pPanel, false);
}

void CLoginScene_Start::RefreshTips()
{
    // Does nothing when the panel isn't set or has no text below it.
    if (auto* pText = Panel_AccountTips ? Panel_AccountTips->GetBelow<engine::Text>() : nullptr)
        pText->SetText(AccountLine());
}

void CLoginScene_StartSucc::OnEnabled()
{
    CAudioUtil::Instance().FadeOutAudio(pAudioSource.Get(), FADE_SECONDS, 0, false);
    Nodes::Show(pPanel_EndMubu, true);
    StartRoutine(EnterGame());
}

// In time, when the player signs out at the last moment: then the music begins again.
void CLoginScene_StartSucc::OnDisabled()
{
    Nodes::Show(pPanel_EndMubu, false);
    if (pAudioSource) {
        pAudioSource->GetObject().SetActive(false);
        pAudioSource->GetObject().SetActive(true);
    }
}

engine::Routine CLoginScene_StartSucc::EnterGame()
{
    co_await engine::Seconds(FADE_SECONDS);
    engine::World::Get().LoadScene("GameScene");
}

void Register(engine::ClassOf<CLoginScene_Start>& c)
{
    c.Field("Panel_UserCenter", &CLoginScene_Start::Panel_UserCenter);
    c.Field("Panel_StartButton", &CLoginScene_Start::Panel_StartButton);
    c.Field("Panel_StartLogin", &CLoginScene_Start::Panel_StartLogin);
    c.Field("Panel_StartRequestPlayerData", &CLoginScene_Start::Panel_StartRequestPlayerData);
    c.Field("Panel_RequestDownloadDB", &CLoginScene_Start::Panel_RequestDownloadDB);
    c.Field("Panel_StartSucc", &CLoginScene_Start::Panel_StartSucc);
    c.Field("Panel_ChangeDevice", &CLoginScene_Start::Panel_ChangeDevice);
    c.Field("Panel_AccountTips", &CLoginScene_Start::Panel_AccountTips);
    c.Operation("OnClickStart", &CLoginScene_Start::OnClickStart);
}
void Register(engine::ClassOf<CLoginScene_StartSucc>& c)
{
    c.Field("pAudioSource", &CLoginScene_StartSucc::pAudioSource);
    c.Field("pPanel_EndMubu", &CLoginScene_StartSucc::pPanel_EndMubu);
}
static const engine::Registered<CLoginScene_Start> s_start;
static const engine::Registered<CLoginScene_StartSucc> s_startSucc;
