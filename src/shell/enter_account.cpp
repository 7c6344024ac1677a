#include "shell/enter_account.h"

#include "core/platform/account_util.h"
#include "engine/app/app.h"
#include "persistence/db_server.h"
#include "persistence/net/network_define.h"

void EnterAccount(int64_t nUserID)
{
    CAccountUtil::InitAccount(nUserID);
    CDBServer::Instance().SetSettings(
        {engine::outside::DataFolder(), CAccountUtil::GetDBPath(), nUserID, Server::CNetWorkDefine::szPassword_ZIP});
}
