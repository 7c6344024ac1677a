#include "persistence/net/pack_save.h"

#include "core/platform/account_util.h"
#include "persistence/db_server.h"
#include "persistence/net/file_util.h"
#include "persistence/net/network_define.h"
#include "persistence/net/zip_util.h"

Server::Bytes Server::PackSave()
{
    const std::string& szFolder = CAccountUtil::GetDBPath();
    const struct sArchive {
        ~sArchive() { std::filesystem::remove(szPath, ignored); }
        std::string szPath;
        std::error_code ignored;
    } archive{fmt::format("{}{}.zip", szFolder, CAccountUtil::user_id())};
    CZipUtil::Zip({szFolder + CDBServer::szDBName_GameWorld}, archive.szPath, CNetWorkDefine::szPassword_ZIP);
    Bytes bytes = CFileUtil::File2Bytes(archive.szPath);
    if (bytes.empty())
        throw std::runtime_error("the save's archive can't be read");
    return bytes;
}
