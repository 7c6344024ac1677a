#include "shell/app_delegate.h"

#include "core/client_global.h"
#include "core/layout.h"
#include "core/platform/platform_util.h"
#include "engine/app/app.h"
#include "engine/app/log.h"
#include "engine/object/register.h"
#include "entity/entity_system.h"
#include "entity/game_world_system.h"
#include "entity/player.h"
#include "persistence/db_server.h"
#include "persistence/net/stream_util.h"
#include "persistence/net/server_records.h"
//BOARD#include "ui/common/board.h"

namespace {

constexpr float BOARD_DELAY = 0.5f;

// What entities ask of the save file.
struct CWorldSave : IWorldSave {
    int32_t GetDBID() override { return int32_t(CDBServer::Instance().GetDBID()); }
    bool IsDBExist() override { return CDBServer::Instance().IsDBExist(CDBServer::szDBName_GameWorld); }
    std::optional<int32_t> GetUsedDiamondInGameFromDB() override
    {
        return CDBServer::Instance().GetUsedDiamondInGameFromDB();
    }
};

void OpenSaves()
{
    static CWorldSave worldSave;
    CDBServer::Instance().SetSettings(
        {engine::outside::DataFolder(), CAccountUtil::GetDBPath(), CAccountUtil::user_id()});
    CEntitySystem::SetWorldSave(&worldSave);
}

} // namespace

void AppDelegate::OnCreated()
{
    OpenSaves();
    CClientGlobal* pGlobal = CClientGlobal::Instance();
    if (!pGlobal)
        return; // the log says why
    CPlayer* pPlayer = CPlayer::create(sEntityBaseBuild(0));
    if (const auto pRecord = CAccountUtil::GetPlayerDBData(); pPlayer && pRecord)
        pPlayer->OnSetDataFromDB(pRecord.get());
    pGlobal->GetEventSystem().FireExecoute(eMSG::Player_Enter_UIMain, 0);
    CLayoutMgr::GetInstance().Open<CMainLayout>();
    CallLater("RequestBoard", BOARD_DELAY);
}

void AppDelegate::RequestBoard()
{
    Server::sNetwork_RequestBoard_Req request;
    request.nChannel = CPlatformUtil::GetChannel();
    request.nVersion = CPlatformUtil::GetServerVersion();
    CNetworkHelper::Instance().SendUrlMessage(this, CAccountUtil::GetServerIP_Game(),
                                              Server::eNetworkCommand::RequestBoard, CStreamUtil::StructToBytes(request));
}

void AppDelegate::OnHttpRequestSucc(Server::eNetworkCommand, const Server::Bytes& resStream, const Server::Bytes&)
{
    using Answer = Server::sNetwork_RequestBoard_Res;
    const CGameWorldSystem* pWorlds = CClientGlobal::Instance()->GetGameWorldSystem();
    if (pWorlds->GetCurActiveWorld() || resStream.size() != Server::RecordSize<Answer>)
        return;
    const auto answer = CStreamUtil::BytesToStuct<Answer>(resStream);
    if (false)
        ;//BOARD
    else
        engine::log::Info("未成功检测到公告信息！");
}

void Register(engine::ClassOf<AppDelegate>& c)
{
    c.Operation("RequestBoard", &AppDelegate::RequestBoard);
}
static const engine::Registered<AppDelegate> s_registered;
