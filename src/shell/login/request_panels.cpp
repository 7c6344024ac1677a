#include "shell/login/request_panels.h"

#include "core/game_config.h"
#include "core/platform/platform_util.h"
#include "core/platform/real_time_util.h"
#include "data/save_records.h"
#include "engine/app/log.h"
#include "engine/object/register.h"
#include "persistence/db_server.h"
#include "persistence/net/file_util.h"
#include "persistence/net/net_util.h"
#include "persistence/net/server_records.h"
#include "persistence/net/zip_util.h"
#include "shell/enter_account.h"
#include "shell/login/account_panels.h"
#include "shell/login/message_panels.h"
#include "shell/login/start_panel.h"
#include "shell/login/texts.h"
#include "shell/nodes.h"

using namespace Server;

namespace {

// As the login server knows them.
constexpr auto PLATFORM =
#if defined(__ANDROID__)
    sNetwork_Login_Req::Android;
#elif defined(__APPLE__)
    sNetwork_Login_Req::iOS;
#else
    sNetwork_Login_Req::Unknown;
#endif

constexpr int64_t TICKS_A_SECOND = 10'000'000;
constexpr int32_t LOCAL_DIAMONDS = 100;

void KeepPlayer(uint32_t nDiamonds)
{
    auto pPlayer = std::make_shared<sDBPlayer>();
    pPlayer->PropTable["PlayerField_Diamond"] = int32_t(nDiamonds);
    CAccountUtil::SetPlayerDBData(std::move(pPlayer));
}

// False when it doesn't open.
bool Import(const Bytes& zipped)
{
    const std::string szName = CDBServer::szDBName_GameWorld;
    Bytes file;
    try {
        file = CZipUtil::UnZipOnly(zipped, szName, CNetWorkDefine::szPassword_ZIP);
    } catch (const std::exception& error) {
        engine::log::Error("CLoginScene_Panel_RequestDownloadDB error : {}", error.what());
        return false;
    }
    return CDBServer::Instance().ImportDB(szName, {file.begin(), file.end()});
}

template <class Record>
sMessage<Record> Read(const Bytes& answer)
{
    auto message = CNetUtil::Unpack<Record>(answer);
    if (!message)
        throw std::runtime_error("the answer is too short, or its signature doesn't hold");
    return std::move(*message);
}

} // namespace

// --- A request and its panel

struct CLoginRequestPanel::sRequest final : INetworkHandler {
    explicit sRequest(CLoginRequestPanel& asker) : panel(asker) {}

    void OnHttpRequestSucc(eNetworkCommand, const Bytes& resStream, const Bytes&) override
    {
        const auto pThis = End();
        try {
            panel.OnSucc(resStream);
        } catch (const std::exception& error) {
            engine::log::Error("{} error : {}", panel.GetClass().Name(), error.what());
            panel.OnFail("");
        }
    }
    void OnHttpRequestFail(eNetworkCommand, uint32_t nErrorCode, const std::string& szMsg, const Bytes&) override
    {
        const auto pThis = End();
        panel.OnRefused(nErrorCode, szMsg);
    }
    void OnHttpRequestError(eNetworkCommand, eNetworkClientError, const std::string& szMsg, const Bytes&) override
    {
        const auto pThis = End();
        panel.OnFail(szMsg);
    }

    // The panel may hide itself or ask again meanwhile.
    std::unique_ptr<sRequest> End() const { return std::move(panel.m_pRequest); }

    CLoginRequestPanel& panel;
};

CLoginRequestPanel::CLoginRequestPanel() = default;
CLoginRequestPanel::~CLoginRequestPanel() = default;

void CLoginRequestPanel::OnDisabled()
{
    m_pRequest.reset();
}

void CLoginRequestPanel::Send(const std::string& szURL, eNetworkCommand eCommand, Bytes reqStream)
{
    m_pRequest = std::make_unique<sRequest>(*this);
    CNetworkHelper::Instance().SendUrlMessage(m_pRequest.get(), szURL, eCommand, std::move(reqStream));
}

void CLoginRequestPanel::GoOnTo(const engine::Ref<engine::Object>& pPanel)
{
    GetObject().SetActive(false);
    Nodes::Show(pPanel, true);
}

// --- The switches

bool CLoginScene_Panel_RequestDataAfterLaunch::IsForThisPlatform()
{
    return PLATFORM != sNetwork_Login_Req::Android;
}

void CLoginScene_Panel_RequestDataAfterLaunch::OnEnabled()
{
    for (const auto eSwitch :
         {eNetworkSwitch::ForceAccountLogin, eNetworkSwitch::AllowComment, eNetworkSwitch::ShowMapCloud})
        CAccountUtil::SetSwitchState(uint8_t(eSwitch), false);
    sNetwork_RequestDataAfterLaunch_Req request;
    request.nChannel = CPlatformUtil::GetChannel();
    request.nVersion = CPlatformUtil::GetServerVersion();
    Send(CAccountUtil::GetServerIP_Enter(), eNetworkCommand::RequestDataAfterLaunch, CNetUtil::Pack(request));
}

void CLoginScene_Panel_RequestDataAfterLaunch::OnSucc(const Bytes& answer)
{
    const auto [head, pairs] = Read<sNetwork_RequestDataAfterLaunch_SwitchHead>(answer);
    const size_t nEnd = std::min<size_t>(pairs.size(), 2 * head.nSwitchNum);
    for (size_t i = 0; i + 1 < nEnd; i += 2) // a switch and its state
        CAccountUtil::SetSwitchState(pairs[i], pairs[i + 1] == 1);
    GoOnTo(Panel_Login);
}

// --- The road

void CLoginRoadPanel::OnFail(const std::string& szMsg)
{
    if (pLoginScene_Start)
        pLoginScene_Start->OnLoginFailCallback();
    if (pLoginScene_Panel_StartError)
        pLoginScene_Panel_StartError->Show(TextOf(eLoginText::CouldNotStart), szMsg);
}

void CLoginScene_Panel_StartLogin::OnEnabled()
{
    sNetwork_Login_v2_Req request;
    request.szToken = CAccountUtil::GetLoginToken();
    request.nVersion = DGameConfig::nVersion;
    request.szIMEI = CPlatformUtil::GetIMEI();
    request.ePlatform = PLATFORM;
    request.nChannel = CAccountUtil::GetChannel();
    request.bConformChangeDevice = std::exchange(m_bConfirmChangeDevice, false);
    const std::string szSDKData = CPlatformUtil::GetSDKCheckLoginData();
    Send(CAccountUtil::GetServerIP_Login(), eNetworkCommand::Login_v2,
         CNetUtil::Pack(request, Bytes(szSDKData.begin(), szSDKData.end())));
}

void CLoginScene_Panel_StartLogin::OnSucc(const Bytes& answer)
{
    const auto [login, sdkText] = Read<sNetwork_Login_Res>(answer);
    EnterAccount(login.nUserID);
    if (CAccountUtil::GetDBPath().empty())
        throw std::runtime_error("there is no folder for the account");
    CAccountUtil::SetServerIP_Game(login.szLogicUrl);
    CAccountUtil::SetServerIP_DB(login.szDBUrl);
    CAccountUtil::SetIsTester(login.bTester);
    CRealTimeUtil::Instance().SetLoginTime(CNetWorkDefine::timeStart + int64_t(login.nDataTime / TICKS_A_SECOND));
    if (CPlatformUtil::IsHWPackage())
        CPlatformUtil::AD_Init(std::to_string(login.nUserID));
    if (!sdkText.empty())
        CPlatformUtil::OnServerLoginCallback({sdkText.begin(), sdkText.end()});
    GoOnTo(Panel_StartRequestPlayerData);
}

void CLoginScene_Panel_StartLogin::OnRefused(uint32_t nErrorCode, const std::string& szMsg)
{
    if (nErrorCode != sNetwork_Login_Res::ConfirmChangeIMEI || !Panel_ChangeDevice)
        return OnFail(szMsg);
    if (pLoginScene_Start)
        pLoginScene_Start->OnLoginFailCallback();
    Panel_ChangeDevice->Show(szMsg);
}

void CLoginScene_Panel_StartLogin::OnFail(const std::string& szMsg)
{
    if (CAccountUtil::GetServerIP_Login().empty())
        EnterLocally();
    else
        CLoginRoadPanel::OnFail(szMsg);
}

void CLoginScene_Panel_StartLogin::EnterLocally()
{
    engine::log::Info("服务器连接失败，通过本地模式进去游戏");
    KeepPlayer(LOCAL_DIAMONDS);
    GoOnTo(Panel_StartSucc);
}

void CLoginScene_Panel_StartRequestPlayerData::OnEnabled()
{
    const sNetwork_RequestPlayerData_Req request{CAccountUtil::user_id()};
    Send(CAccountUtil::GetServerIP_Game(), eNetworkCommand::RequestPlayerData, CNetUtil::Pack(request));
}

void CLoginScene_Panel_StartRequestPlayerData::OnSucc(const Bytes& answer)
{
    const auto [player, bought] = Read<sNetwork_RequestPlayerData_Res>(answer);
    if (bought.size() / sizeof(uint32_t) < player.nBuyNum)
        throw std::runtime_error("the answer announces more than it holds");
    KeepPlayer(player.nDiamondNum);
    GoOnTo(Panel_StartRequestDownloadDB);
}

void CLoginScene_Panel_RequestDownloadDB::OnEnabled()
{
    CPlatformUtil::AskForStorage();
    if (CDBServer::Instance().IsDBExist(CDBServer::szDBName_GameWorld))
        return GoOnTo(Panel_StartSucc);
    const sNetwork_RequestDownLoadDB_Req request{CAccountUtil::user_id()};
    Send(CAccountUtil::GetServerIP_DB(), eNetworkCommand::RequestDownLoadDB, CNetUtil::Pack(request));
}

void CLoginScene_Panel_RequestDownloadDB::OnSucc(const Bytes& answer)
{
    const auto [save, zipped] = Read<sNetwork_RequestDownLoadDB_Res>(answer);
    const std::string szMD5 = CStreamUtil::GetMD5Hash(zipped);
    if (!save.bExist || szMD5 == m_szForeign)
        return GoOnTo(Panel_StartSucc);
    // What comes twice in the same state wasn't damaged on its way.
    if (szMD5 != save.szMD5 && szMD5 != std::exchange(m_szDamaged, szMD5))
        return OnFail(TextOf(eLoginText::DamagedSave));
    Open(zipped, szMD5);
}

void CLoginScene_Panel_RequestDownloadDB::Open(const Bytes& zipped, const std::string& szMD5)
{
    if (Import(zipped))
        return GoOnTo(Panel_StartSucc);
    CFileUtil::Bytes2File(fmt::format("{}cloud_{}.zip", CAccountUtil::GetDBPath(), szMD5), zipped);
    m_szForeign = szMD5;
    OnFail(TextOf(eLoginText::ForeignSave));
}

void Register(engine::ClassOf<CLoginScene_Panel_RequestDataAfterLaunch>& c)
{
    c.Field("Panel_Login", &CLoginScene_Panel_RequestDataAfterLaunch::Panel_Login);
}
void Register(engine::ClassOf<CLoginRoadPanel>& c)
{
    c.Field("pLoginScene_Start", &CLoginRoadPanel::pLoginScene_Start);
    c.Field("pLoginScene_Panel_StartError", &CLoginRoadPanel::pLoginScene_Panel_StartError);
}
void Register(engine::ClassOf<CLoginScene_Panel_StartLogin>& c)
{
    c.Inherits<CLoginRoadPanel>();
    c.Field("Panel_StartRequestPlayerData", &CLoginScene_Panel_StartLogin::Panel_StartRequestPlayerData);
    c.Field("Panel_StartSucc", &CLoginScene_Panel_StartLogin::Panel_StartSucc);
    c.Field("Panel_ChangeDevice", &CLoginScene_Panel_StartLogin::Panel_ChangeDevice);
}
void Register(engine::ClassOf<CLoginScene_Panel_StartRequestPlayerData>& c)
{
    c.Inherits<CLoginRoadPanel>();
    c.Field("Panel_StartRequestDownloadDB", &CLoginScene_Panel_StartRequestPlayerData::Panel_StartRequestDownloadDB);
}
void Register(engine::ClassOf<CLoginScene_Panel_RequestDownloadDB>& c)
{
    c.Inherits<CLoginRoadPanel>();
    c.Field("Panel_StartSucc", &CLoginScene_Panel_RequestDownloadDB::Panel_StartSucc);
}
static const engine::Registered<CLoginScene_Panel_RequestDataAfterLaunch> s_requestDataAfterLaunch;
static const engine::Registered<CLoginScene_Panel_StartLogin> s_startLogin;
static const engine::Registered<CLoginScene_Panel_StartRequestPlayerData> s_startRequestPlayerData;
static const engine::Registered<CLoginScene_Panel_RequestDownloadDB> s_requestDownloadDB;
