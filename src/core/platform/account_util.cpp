#include "core/platform/account_util.h"

#include "engine/app/app.h"
#include "engine/app/log.h"

namespace fs = std::filesystem;

void CAccountUtil::InitAccount(int64_t id)
{
    InitAccount(id, engine::outside::DataFolder());
}

void CAccountUtil::InitAccount(int64_t id, const fs::path& data)
{
    _user_id = id;
    m_szDBPath.clear();
    m_szOssDBPath.clear();

    if (data.empty())
        return engine::log::Error("CAccountUtil InitAccount error : there is no data folder");
    const auto folder = data / fmt::format("db_{}", id);
    std::error_code error;
    fs::create_directories(folder / "oss", error);
    if (!fs::is_directory(folder, error))
        return engine::log::Error("CAccountUtil InitAccount error : can't make {}", folder.string());
    fs::permissions(folder, fs::perms::owner_all, error); // a disk that can't be written can still be read
    m_szDBPath = folder.generic_string() + "/";
    m_szOssDBPath = m_szDBPath + "oss/";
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
