#include "shell/app_delegate.h"

#include "core/event/listen.h"
#include "core/platform/platform_util.h"
#include "core/ui/layout.h"
#include "engine/app/app.h"
#include "engine/app/log.h"
#include "engine/object/register.h"
#include "entity/entity_system.h"
#include "entity/game_world.h"
#include "entity/player.h"
#include "persistence/net/server_records.h"
#include "persistence/net/stream_util.h"
#include "persistence/world_save.h"
#include "shell/leaving.h"
#include "shell/menu/enter_world.h"
#include "shell/send_message_helper.h"
#include "ui/common/board.h"

namespace {

constexpr float BOARD_DELAY = 0.5f;
constexpr float WORTH_ASKING = 10; // seconds of play that would be lost

void CreatePlayer()
{
    CPlayer* pPlayer = CPlayer::create(sEntityBaseBuild(0));
    const auto pRecord = CAccountUtil::GetPlayerDBData();
    if (pPlayer && pRecord)
        pPlayer->OnSetDataFromDB(pRecord.get());
}

} // namespace

void AppDelegate::OnCreated()
{
    CEntitySystem::SetWorldSave(&CWorldSave::Instance());
    if (!CClientGlobal::CreateClientGlobal()) {
        if (Panel_StartError)
            Panel_StartError->SetActive(true);
        return;
    }
    CreatePlayer();
    Fire<eMSG::Player_Enter_UIMain>();
    CLayoutMgr::GetInstance().Open<CMainLayout>();
    engine::App::Closing().Add(*this, [] { SaveAtHome(); });
    engine::App::Crossed().Add(*this, &AppDelegate::OnCrossed);
    EnterWorld::OfferToCloseSecondGame();
    CallLater("RequestBoard", BOARD_DELAY);
}

// It asks as the Escape key does, unless hardly anything would be lost. Who is on the way to another place arrives first, and a
// save that is being written ends.
void AppDelegate::OnCrossed()
{
    const CUIMgr& windows = CUIMgr::GetInstance();
    const CGameWorld* pWorld = CGameWorld::Active();
    if (!pWorld || windows.IsVisable(CUIDefine::UI_Common_Final) || SaveAtHome())
        return engine::App::Quit();
    const bool bWaits = windows.IsVisable(CUIDefine::UI_Common_Loading) || pWorld->IsSaving();
    if (!bWaits && pWorld->GetUnsavedSeconds() < WORTH_ASKING)
        return engine::App::Quit();
    engine::App::ComeBack();
    if (bWaits)
        After(0.1f, *this, &AppDelegate::OnCrossed);
    else
        CSendMessageHelper::Instance()->OnRequestExitGameByGame();
}

void AppDelegate::RequestBoard()
{
    Server::sNetwork_RequestBoard_Req request;
    request.nChannel = CPlatformUtil::GetChannel();
    request.nVersion = CPlatformUtil::GetServerVersion();
    CNetworkHelper::Instance().SendUrlMessage(this, CAccountUtil::GetServerIP_Game(),
                                              Server::eNetworkCommand::RequestBoard,
                                              CStreamUtil::StructToBytes(request));
}

// News that come when the player is in a world already, or on the way there, are old.
void AppDelegate::OnHttpRequestSucc(Server::eNetworkCommand, const Server::Bytes& resStream, const Server::Bytes&)
{
    using Answer = Server::sNetwork_RequestBoard_Res;
    const CClientGlobal* pGlobal = CClientGlobal::Instance();
    if (!pGlobal || pGlobal->GetGameWorldSystem()->GetCurActiveWorld() ||
        CUIMgr::GetInstance().IsVisable(CUIDefine::UI_Common_Loading))
        return;
    const auto answer = CStreamUtil::BytesToStuct<Answer>(resStream);
    if (!answer || resStream.size() != Server::RecordSize<Answer>)
        return;
    if (answer->bExist)
        ShowWnd(sBoardData{answer->szMsg});
    else
        engine::log::Error("未成功检测到公告信息！");
}

void Register(engine::ClassOf<AppDelegate>& c)
{
    c.Field("Panel_StartError", &AppDelegate::Panel_StartError);
    c.Operation("RequestBoard", &AppDelegate::RequestBoard);
}
static const engine::Registered<AppDelegate> s_registered;
