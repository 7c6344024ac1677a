#include "core/platform/account_util.h"

#include "engine/app/log.h"

#include <filesystem>

namespace fs = std::filesystem;

void CAccountUtil::InitAccount(int64_t id)
{
    _user_id = id;
    m_szDBPath.clear();
    m_szOssDBPath.clear();
    if (m_szDataPath.empty())
        return engine::log::Error("CAccountUtil InitAccount error : there is no data folder");

    std::string szPath = m_szDataPath + "/db_" + std::to_string(id) + "/";
    std::replace(szPath.begin(), szPath.end(), '\\', '/');
    std::error_code error;
    fs::create_directories(szPath + "oss", error);
    fs::permissions(szPath, fs::perms::owner_all, error);
    if (!fs::is_directory(szPath + "oss", error))
        return engine::log::Error("CAccountUtil InitAccount error : can't make {}", szPath);
    m_szDBPath = szPath;
    m_szOssDBPath = szPath + "oss/";
}

void CAccountUtil::ForgetLogin()
{
    m_szToken.clear();
    login_type.clear();
    login_name.clear();
}

bool CAccountUtil::GetSwitchState(uint8_t nSwitch)
{
    const auto found = m_dicSwitch.find(nSwitch);
    return found != m_dicSwitch.end() && found->second;
}
